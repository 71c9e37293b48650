import type { Command } from '#web/editors/shared/commands/command';
import { editorCommands } from './editor-commands';
import { photoCommands } from '../photos/photo-commands';
import { textCommands } from '../texts/text-commands';
import { objectCommands } from './object-commands';

/** All that buttons, keys and the context menu offer. */
export const commands: readonly Command[] = [...editorCommands, ...objectCommands, ...photoCommands, ...textCommands];
