import { photoCommands } from '../photos/photo-commands';
import { textCommands } from '../texts/text-commands';
import { type Command, commandOf } from './command';
import { editorCommands } from './editor-commands';
import { objectCommands } from './object-commands';

const commands = [...editorCommands, ...objectCommands, ...photoCommands, ...textCommands];

/** The shared commands that an editor takes. It names each, as the keys of any other would work without a word of it. */
export const sharedCommands = (...ids: readonly string[]): readonly Command[] => ids.map((id) => sharedCommand(id));

/** A shared command that differs in this editor. */
export const sharedCommand = (id: string, own?: Partial<Command>): Command => ({
  ...commandOf({ commands }, id),
  ...own,
});
