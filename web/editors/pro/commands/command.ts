import type { ProSession } from '../pro-session';

/** Something the customer can do. Buttons, keys and the context menu all read it from the table in `commands.ts`. */
export interface Command {
  readonly id: string;
  /** Key of its name in the texts. */
  readonly text: string;
  readonly icon: string;
  /** As in "Mod+Z"; "Mod" is the command key of a Mac and Ctrl elsewhere. */
  readonly keys?: readonly string[];
  /** Its keys work in fields and dialogs too. */
  readonly everywhere?: true;
  /** When its keys work while a text is typed on the page. */
  readonly whileTyping?: (session: ProSession) => boolean;
  readonly applies: (session: ProSession) => boolean;
  /** What it switches is on now. */
  readonly isOn?: (session: ProSession) => boolean;
  readonly run: (session: ProSession, occasion: Occasion) => unknown;
}

export interface Occasion {
  /** The same object for as long as a key is held: changes with it are one step. */
  readonly press?: object;
  /** Where on the page the customer pointed. */
  readonly at?: { readonly x: number; readonly y: number };
}
