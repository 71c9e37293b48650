/*
 * Lists the commands of this editor and arranges some of them in the context menu. The commands
 * are picked by id from the shared set, and delete keeps its shared definition except for run,
 * which is replaced by removeSelected so that photos are emptied before their holders go.
 */
import type { Command } from '#web/editors/shared/commands/command';
import type { Menu } from '#web/editors/shared/commands/menu';
import { sharedCommands } from '#web/editors/shared/commands/shared-commands';
import { removeSelected } from './remove';

/** Photos and texts have their places here, and pages their design: what moves them about is left to the pro editor. */
export const commands: readonly Command[] = [
  ...sharedCommands('undo', 'redo', 'save', 'select-nothing', 'zoom-in', 'zoom-out', 'zoom-reset'),
  ...sharedCommands('duplicate-page', 'delete-page', 'copy', 'paste', 'copy-style', 'paste-style'),
  ...sharedCommands('forward', 'backward', 'ArrowLeft', 'ArrowRight', 'ArrowUp', 'ArrowDown'),
  ...sharedCommands('edit-photo', 'rotate-picture', 'mirror-horizontal', 'photo-as-background'),
  ...sharedCommands('bold', 'italic', 'capitals'),
  ...sharedCommands('delete').map((command) => ({ ...command, run: removeSelected })),
];

/**
 * Entries are ids of the commands above. An id added here should be added there too, and each
 * inner list forms one group of the menu.
 */
export const menu: Menu = {
  object: [
    { entries: ['copy', 'paste', 'copy-style', 'paste-style'] },
    { entries: ['rotate-picture', 'mirror-horizontal', 'photo-as-background'] },
    { entries: ['forward', 'backward'] },
    { entries: ['delete'] },
  ],
  page: [{ entries: ['paste'] }, { entries: ['duplicate-page', 'delete-page'] }],
};
