import type { Command } from './command';
import { editorCommands } from './editor-commands';
import { photoCommands } from '../photos/photo-commands';
import { textCommands } from '../texts/text-commands';
import { objectCommands } from './object-commands';

/** All that buttons, keys and the context menu offer. */
export const commands: readonly Command[] = [...editorCommands, ...objectCommands, ...photoCommands, ...textCommands];

const byId = new Map(commands.map((command) => [command.id, command]));

export function commandOf(id: string): Command {
  const command = byId.get(id);
  if (!command) throw new Error(`no command ${id}`);
  return command;
}
