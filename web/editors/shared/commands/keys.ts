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

/**
 * Fields and dialogs have the keys for themselves, and an open menu is closed before anything else. An editor that is being
 * left has none.
 */
export function isInUseElsewhere({ target, key }: Event & { readonly key?: string }): boolean {
  if (key === 'Escape' && document.querySelector('.dropdown-menu.show')) return true;
  const isField =
    target instanceof HTMLElement &&
    (target.isContentEditable || ['INPUT', 'TEXTAREA', 'SELECT'].includes(target.tagName));
  return isField || document.body.classList.contains('modal-open') || !!document.querySelector('main[inert]');
}

/** Gives the editor its keys. */
@Directive({
  selector: '[appCommandKeys]',
  host: { '(document:keydown)': 'down($event)', '(document:keyup)': 'press = {}' },
})
export class CommandKeys {
  private readonly session = inject(ProjectSession);
  /** The same for as long as a key is held. */
  protected press: object = {};

  protected down(event: KeyboardEvent): void {
    const command = commandFor(this.session.kind.commands, event);
    if (!command || this.session.state() !== 'open') return;
    const isTyping = !!this.session.stage()?.typingPlace() && !document.body.classList.contains('modal-open');
    const isMeant = command.everywhere || (isTyping && command.whileTyping?.(this.session));
    if ((isInUseElsewhere(event) && !isMeant) || !command.applies(this.session)) return;
    event.preventDefault();
    void command.run(this.session, { press: this.press });
  }
}
