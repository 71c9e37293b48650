import { photoCommands } from '../photos/photo-commands';
import { textCommands } from '../texts/text-commands';
import { type Command, commandOf } from './command';
import { editorCommands } from './editor-commands';
import { objectCommands } from './object-commands';

const commands = [...editorCommands, ...objectCommands, ...photoCommands, ...textCommands];

/**
 * The shared commands of an editor. Each editor lists its own, because the keys of a command work even if no button
 * shows it.
 */
export const sharedCommands = (...ids: readonly string[]): readonly Command[] => ids.map((id) => sharedCommand(id));

/** A shared command, with changes for one editor. */
export const sharedCommand = (id: string, own?: Partial<Command>): Command => ({
  ...commandOf({ commands }, id),
  ...own,
});
