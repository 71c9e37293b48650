import type { Command } from '#web/editors/shared/commands/command';
import { editorCommands } from '#web/editors/shared/commands/editor-commands';
import { photoCommands } from '#web/editors/shared/photos/photo-commands';
import { textCommands } from '#web/editors/shared/texts/text-commands';
import { objectCommands } from '#web/editors/shared/commands/object-commands';

/** All that buttons, keys and the context menu offer. */
export const commands: readonly Command[] = [...editorCommands, ...objectCommands, ...photoCommands, ...textCommands];
