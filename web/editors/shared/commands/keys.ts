import { Directive, inject } from '@angular/core';
import { ProjectSession } from '../project-session';
import type { Command } from './command';

/**
 * The pressed keys, such as "Ctrl+Shift+Z". Letters are identified by the character that they type, not by their
 * position on the keyboard.
 */
function pressed({ key, ctrlKey, metaKey, altKey, shiftKey }: KeyboardEvent): string {
  const name = key.length === 1 ? key.toUpperCase() : key;
  return [ctrlKey && 'Ctrl', metaKey && 'Meta', altKey && 'Alt', shiftKey && 'Shift', name].filter(Boolean).join('+');
}

/** The command for a key press. */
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

/** Dialogs and the enlarged preview hide the page, and an editor that is being left doesn't show one. */
const isPageHidden = (): boolean => !!document.querySelector('.modal-open, main[inert], app-product-preview .is-big');

/**
 * Whether a key press belongs to something other than the page: a text field, a dialog over the page, an open menu, the
 * product preview, or a focused button.
 */
export function isInUseElsewhere({
  target,
  key,
  ctrlKey,
  metaKey,
}: Pick<Event, 'target'> & Partial<Pick<KeyboardEvent, 'key' | 'ctrlKey' | 'metaKey'>>): boolean {
  if (isField(target) || isPageHidden()) return true;
  // Menus, the product preview and buttons only use keys without Ctrl or Meta. Shortcuts such as undo always apply to
  // the page.
  if (!key || ctrlKey || metaKey) return false;
  const menu = document.querySelector('.dropdown-menu.show');
  // A menu with a list of choices needs keys for navigation. A panel that stays open, such as the layers, only needs
  // Escape.
  if (menu && (key === 'Escape' || menu.querySelector('.dropdown-item'))) return true;
  const at = target instanceof Element ? target : document.body;
  return !!at.closest('app-product-preview') || ([' ', 'Enter'].includes(key) && !!at.closest('button, a, summary'));
}

/** Runs the editor's commands from the keyboard. */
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
    const stage = this.session.view.stage();
    const isTyping = !!stage?.typingPlace() && !isPageHidden();
    const isElsewhere = isInUseElsewhere(event);
    const command = commandFor(this.session.kind.commands, event);
    const isInText = isTyping || (event.target instanceof Element && !!event.target.closest('app-text-field'));
    const isMeant = command?.everywhere || (isInText && command?.whileTyping);
    // Returns the keyboard to the text that is being typed. Otherwise the command would delete or move the whole text.
    if (isTyping && !isElsewhere && writes(event)) return stage!.resumeTyping();
    if (!command || this.session.state() !== 'open') return;
    if ((isElsewhere && !isMeant) || !command.applies(this.session)) return;
    event.preventDefault();
    void command.run(this.session, { press: this.press });
  }

  /**
   * Pastes what was copied last, here or in another program. If the clipboard's text has no place in the editor, pastes
   * what was copied here.
   */
  protected paste(event: ClipboardEvent): void {
    const { session } = this;
    if (session.state() !== 'open' || session.view.mode() !== 'page' || isInUseElsewhere(event)) return;
    const words = session.clipboard.pastedWords(event);
    if (words && session.kind.takeWords(session, words)) return;
    const command = session.kind.commands.find(({ id }) => id === 'paste');
    if (command?.applies(session)) void command.run(session, {});
  }

  /** Keeps the focus in the text that is being typed while the customer clicks the tools above it. */
  protected keepTyping(event: MouseEvent): void {
    const isTool = event.target instanceof Element && event.target.closest('.objbar, .ed-top');
    if (isTool && !isField(event.target) && this.session.view.stage()?.typingPlace()) event.preventDefault();
  }
}
