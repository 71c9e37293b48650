import type { ProSession } from '../pro-session';
import { commandOf } from './commands';

export interface MenuSection {
  /** Key of its heading. */
  readonly title?: string;
  readonly entries: readonly string[];
  /** Shown as a row of icons. */
  readonly isRow?: true;
}

const alignments = ['align-left', 'align-ha', 'align-right', 'align-top', 'align-va', 'align-bottom'];

/** What a right click offers for the selected objects, and for the page when it met none. */
const sections: Record<'object' | 'page', readonly MenuSection[]> = {
  object: [
    { entries: ['duplicate', 'copy', 'copy-text', 'copy-style', 'paste', 'paste-text', 'paste-style'] },
    { entries: ['copy-to-all-pages', 'copy-to-selected-pages'] },
    {
      title: 'right_click_menu.show_layes_right_click',
      entries: ['front', 'forward', 'backward', 'back'],
      isRow: true,
    },
    { title: 'right_click_menu.align_to_page_right_click', entries: alignments, isRow: true },
    { entries: ['fit-photo', 'fill-page', 'photo-as-background'] },
    { entries: ['lock', 'unlock', 'delete'] },
  ],
  page: [
    { entries: ['paste', 'copy-page-style', 'paste-page-style', 'paste-text-everywhere'] },
    { entries: ['duplicate-page', 'delete-page'] },
  ],
};

/** Only what can be done now. */
export function menuFor(session: ProSession, about: 'object' | 'page'): readonly MenuSection[] {
  return sections[about]
    .map((section) => ({ ...section, entries: section.entries.filter((id) => commandOf(id).applies(session)) }))
    .filter(({ entries }) => entries.length);
}
