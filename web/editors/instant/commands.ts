import { editorCommands } from '#web/editors/shared/commands/editor-commands';

/** What every product has; those with pages add theirs. */
export const commands = editorCommands.filter(({ id }) => ['undo', 'redo', 'save'].includes(id));
