/*
 * Lays out the two context menus, one for an object and one for the page, as ordered groups of
 * command ids. It holds no logic: the groups and their ids stand in the order written here.
 */
import type { Menu } from '#web/editors/shared/commands/menu';

/**
 * The `align` tool in `tools.ts` lists the same eight ids in the same order, but separately, so a
 * new alignment has to be added in both places.
 */
const alignments = [
  'align-left',
  'align-ha',
  'align-right',
  'align-top',
  'align-va',
  'align-bottom',
  'space-x',
  'space-y',
];

export const menuEntries: Menu = {
  object: [
    { entries: ['duplicate', 'copy', 'copy-text', 'copy-style', 'paste', 'paste-text', 'paste-style'] },
    { entries: ['copy-to-all-pages', 'copy-to-selected-pages'] },
    {
      title: 'right_click_menu.show_layes_right_click',
      entries: ['front', 'forward', 'backward', 'back'],
      isRow: true,
    },
    { title: 'right_click_menu.align_to_page_right_click', entries: alignments, isRow: true },
    { entries: ['turn-spine-text', 'edit-photo', 'fit-photo', 'fill-page', 'photo-as-background'] },
    { entries: ['lock', 'unlock', 'delete'] },
  ],
  page: [
    { entries: ['paste', 'copy-page-style', 'paste-page-style', 'paste-text-everywhere'] },
    { entries: ['duplicate-page', 'clear-page', 'delete-page'] },
  ],
};
