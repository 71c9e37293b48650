import type { Command } from '#web/editors/shared/commands/command';
import { editorCommands } from '#web/editors/shared/commands/editor-commands';
import type { Menu } from '#web/editors/shared/commands/menu';
import { objectCommands } from '#web/editors/shared/commands/object-commands';
import { menuPhotoCommands } from '#web/editors/shared/photos/photo-commands';
import { textCommands } from '#web/editors/shared/texts/text-commands';
import { removeSelected } from './remove';

/** What this editor leaves to the pro editor: here photos and texts have their places, and pages their design. */
const others = /^(lock|unlock|.*-page-style|select-all|paste-text-everywhere|fit-photo|fill-page|add-text|align-.*)$/;

export const commands: readonly Command[] = [
  ...editorCommands,
  ...objectCommands,
  ...menuPhotoCommands,
  ...textCommands,
]
  .filter(({ id }) => !others.test(id))
  .map((command) => (command.id === 'delete' ? { ...command, run: removeSelected } : command));

export const menu: Menu = {
  object: [
    { entries: ['copy', 'paste', 'copy-style', 'paste-style'] },
    { entries: ['rotate-picture', 'mirror-horizontal', 'photo-as-background'] },
    { entries: ['forward', 'backward'] },
    { entries: ['delete'] },
  ],
  page: [{ entries: ['paste'] }, { entries: ['duplicate-page', 'delete-page'] }],
};
