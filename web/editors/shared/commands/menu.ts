import type { ProjectSession } from '../project-session';
import { commandOf } from './command';

export interface MenuSection {
  /** Key of its heading. */
  readonly title?: string;
  readonly entries: readonly string[];
  /** Shown as a row of icons. */
  readonly isRow?: true;
}

/** What a right click offers for the selected objects, and for the page when it met none. */
export type Menu = Readonly<Record<'object' | 'page', readonly MenuSection[]>>;

/** The entries of a menu that can be used now. Whoever meets the `ground` of a page means the page as well. */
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
