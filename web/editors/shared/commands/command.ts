import type { ProjectSession } from '../project-session';

/** Something that the customer can do. Buttons, keys and the context menu all use the commands of the open editor. */
export interface Command {
  readonly id: string;
  /** Text key of the command's name. */
  readonly text: string;
  readonly icon: string;
  /** For example "Mod+Z". "Mod" is the command key on a Mac and Ctrl elsewhere. */
  readonly keys?: readonly string[];
  /** The command's keys work in fields and dialogs, too. */
  readonly everywhere?: true;
  /** The command's keys work while a text is typed on the page. */
  readonly whileTyping?: true;
  readonly applies: (session: ProjectSession) => boolean;
  /** Text key of the reason why the command doesn't apply, in case the customer wonders. */
  readonly whyNot?: (session: ProjectSession) => string | undefined;
  /** Whether the command is switched on. Only for commands that toggle something. */
  readonly isOn?: (session: ProjectSession) => boolean;
  readonly run: (session: ProjectSession, occasion: Occasion) => unknown;
}

export interface Occasion {
  /** The same object as long as a key is held, so that all its changes are one undo step. */
  readonly press?: object;
  /** The point on the page where the customer clicked. */
  readonly at?: { readonly x: number; readonly y: number };
}

export function commandOf({ commands }: { readonly commands: readonly Command[] }, id: string): Command {
  const command = commands.find((each) => each.id === id);
  if (!command) throw new Error(`no command ${id}`);
  return command;
}
