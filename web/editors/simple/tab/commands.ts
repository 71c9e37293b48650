/*
 * Merges the shared editor, object, photo and text commands into one list, leaves out the ids in
 * `others`, and arranges the menus for objects and for the page in groups of ids.
 */
import type { Command } from '#web/editors/shared/commands/command';
import { editorCommands } from '#web/editors/shared/commands/editor-commands';
import type { Menu } from '#web/editors/shared/commands/menu';
import { objectCommands } from '#web/editors/shared/commands/object-commands';
import { photoCommands } from '#web/editors/shared/photos/photo-commands';
import { textCommands } from '#web/editors/shared/texts/text-commands';

/** What this editor leaves to the pro editor. */
const others = ['lock', 'unlock', 'copy-page-style', 'paste-page-style', 'select-all'];

/**
 * The filter runs on the merged list, so an id in `others` is dropped whichever shared list it
 * comes from.
 */
export const commands: readonly Command[] = [
  ...editorCommands,
  ...objectCommands,
  ...photoCommands,
  ...textCommands,
].filter(({ id }) => !others.includes(id));

/**
 * No entry here is among `others`. The filter above doesn't touch this menu, so both have to be
 * kept in step by hand.
 */
export const menu: Menu = {
  object: [
    { entries: ['copy', 'paste', 'duplicate'] },
    { entries: ['rotate-picture', 'mirror-horizontal', 'photo-as-background'] },
    { entries: ['front', 'back'] },
    { entries: ['delete'] },
  ],
  page: [{ entries: ['paste'] }, { entries: ['duplicate-page', 'delete-page'] }],
};
