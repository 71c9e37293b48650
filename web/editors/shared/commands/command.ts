import type { ProjectSession } from '../project-session';

/** Something the customer can do. Buttons, keys and the context menu all read it from the open editor's commands. */
export interface Command {
  readonly id: string;
  /** Key of its name in the texts. */
  readonly text: string;
  readonly icon: string;
  /** As in "Mod+Z"; "Mod" is the command key of a Mac and Ctrl elsewhere. */
  readonly keys?: readonly string[];
  /** The command's keys work in fields and dialogs, too. */
  readonly everywhere?: true;
  /** The command's keys work while a text is typed on the page. */
  readonly whileTyping?: true;
  readonly applies: (session: ProjectSession) => boolean;
  /** Key of why it doesn't apply, where the customer may wonder. */
  readonly whyNot?: (session: ProjectSession) => string | undefined;
  /** What the command switches is on now. */
  readonly isOn?: (session: ProjectSession) => boolean;
  readonly run: (session: ProjectSession, occasion: Occasion) => unknown;
}

export interface Occasion {
  /** The same object for as long as a key is held: changes with it are one step. */
  readonly press?: object;
  /** Where on the page the customer pointed. */
  readonly at?: { readonly x: number; readonly y: number };
}

export function commandOf({ commands }: { readonly commands: readonly Command[] }, id: string): Command {
  const command = commands.find((each) => each.id === id);
  if (!command) throw new Error(`no command ${id}`);
  return command;
}
