import { Directive, inject } from '@angular/core';
import { ProjectSession } from '../project-session';
import type { Command } from './command';

/** "Mod+Shift+Z" for what is pressed; letters are told apart by what they write, wherever they lie on the keyboard. */
function pressed({ key, ctrlKey, metaKey, altKey, shiftKey }: KeyboardEvent): string {
  const name = key.length === 1 ? key.toUpperCase() : key;
  return [ctrlKey && 'Ctrl', metaKey && 'Meta', altKey && 'Alt', shiftKey && 'Shift', name].filter(Boolean).join('+');
}

/** The command that a key stands for. */
export function commandFor(commands: readonly Command[], event: KeyboardEvent): Command | undefined {
  const keys = pressed(event);
  const isMeant = (key: string) => [key, key.replace('Mod', 'Ctrl'), key.replace('Mod', 'Meta')].includes(keys);
  return commands.find((command) => command.keys?.some(isMeant));
}

export const isField = (target: EventTarget | null): boolean =>
  target instanceof HTMLElement &&
  (target.isContentEditable || ['INPUT', 'TEXTAREA', 'SELECT'].includes(target.tagName));

const writes = ({ key, ctrlKey, metaKey }: KeyboardEvent): boolean =>
  !ctrlKey && !metaKey && /^(.|Backspace|Delete|Enter|Home|End|Arrow.+)$/.test(key);

/** Dialogs and the enlarged preview hide the page, and an editor that is being left has none. */
const isPageHidden = (): boolean => !!document.querySelector('.modal-open, main[inert], app-product-preview .is-big');

/**
 * Whether somebody else gets a key press: the field in which the customer writes, what covers the page, an open menu,
 * the product's model, the button that it would press. The page has what none of these wants.
 */
export function isInUseElsewhere({
  target,
  key,
  ctrlKey,
  metaKey,
}: Pick<Event, 'target'> & Partial<Pick<KeyboardEvent, 'key' | 'ctrlKey' | 'metaKey'>>): boolean {
  if (isField(target) || isPageHidden()) return true;
  // Menus, the model and buttons have the keys by which one moves about; undo and its like mean the page everywhere.
  if (!key || ctrlKey || metaKey) return false;
  const menu = document.querySelector('.dropdown-menu.show');
  // One moves about in a list of choices; a panel that stays open, such as that of the layers, is only closed by a key.
  if (menu && (key === 'Escape' || menu.querySelector('.dropdown-item'))) return true;
  const at = target instanceof Element ? target : document.body;
  return !!at.closest('app-product-preview') || ([' ', 'Enter'].includes(key) && !!at.closest('button, a, summary'));
}

/** Gives the editor its keys. */
@Directive({
  selector: '[appCommandKeys]',
  host: {
    '(document:keydown)': 'down($event)',
    '(document:keyup)': 'press = {}',
    '(document:paste)': 'paste($event)',
    '(document:mousedown)': 'keepTyping($event)',
  },
})
export class CommandKeys {
  private readonly session = inject(ProjectSession);
  /** A token that is the same for as long as a key is held. */
  protected press: object = {};

  protected down(event: KeyboardEvent): void {
    const stage = this.session.stage();
    const isTyping = !!stage?.typingPlace() && !isPageHidden();
    const isElsewhere = isInUseElsewhere(event);
    const command = commandFor(this.session.kind.commands, event);
    const isMeant = command?.everywhere || (isTyping && command?.whileTyping);
    // The words that are being written would be deleted or moved as a whole.
    if (isTyping && !isElsewhere && writes(event)) return stage!.goOnTyping();
    if (!command || this.session.state() !== 'open') return;
    if ((isElsewhere && !isMeant) || !command.applies(this.session)) return;
    event.preventDefault();
    void command.run(this.session, { press: this.press });
  }

  /** The key for pasting brings what was copied last, here or in another program; where words have no place, what was here. */
  protected paste(event: ClipboardEvent): void {
    const { session } = this;
    if (session.state() !== 'open' || session.view() !== 'page' || isInUseElsewhere(event)) return;
    const words = session.clipboard.pastedWords(event);
    if (words && session.kind.takeWords(session, words)) return;
    const command = session.kind.commands.find(({ id }) => id === 'paste');
    if (command?.applies(session)) void command.run(session, {});
  }

  /** The text that is being typed keeps the keyboard while the mouse uses the tools above it. */
  protected keepTyping(event: MouseEvent): void {
    const isTool = event.target instanceof Element && event.target.closest('.objbar, .ed-top');
    if (isTool && !isField(event.target) && this.session.stage()?.typingPlace()) event.preventDefault();
  }
}
