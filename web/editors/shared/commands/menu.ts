import type { ProjectSession } from '../project-session';
import { commandOf } from './command';

export interface MenuSection {
  /** Text key of the heading. */
  readonly title?: string;
  readonly entries: readonly string[];
  /** Shown as a row of icons. */
  readonly isRow?: true;
}

/** The context menu for the selected objects, and for the page if no object was clicked. */
export type Menu = Readonly<Record<'object' | 'page', readonly MenuSection[]>>;

/** The menu entries that can be used now. For the `ground` of a page, the menu also has the entries of the page. */
export function menuFor(session: ProjectSession, about: 'object' | 'page' | 'ground'): readonly MenuSection[] {
  const { menu } = session.kind;
  const there = new Set(menu.object.flatMap(({ entries }) => entries));
  const ofPage = menu.page.map((each) => ({ ...each, entries: each.entries.filter((id) => !there.has(id)) }));
  return (about === 'ground' ? [...menu.object, ...ofPage] : menu[about])
    .map((section) => ({
      ...section,
      entries: section.entries.filter((id) => commandOf(session.kind, id).applies(session)),
    }))
    .filter(({ entries }) => entries.length);
}
