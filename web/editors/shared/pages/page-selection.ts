import { isOnSide, PageSide } from '#web/document/layout/sides';
import { Page, PageObject } from '#web/document/project';
import { ProjectSession } from '../project-session';
import { PageLabel } from './page-labels';

/** Which pages a change is meant for when it goes to "selected pages". Facing pages are picked one by one. */

/** What can be picked of a page: each printed half of a spread, else the whole. The cover counts as one. */
export function halvesOf({ id, kind }: Page, { left, right }: PageLabel): readonly string[] {
  if (kind !== 'spread') return [id];
  return [left !== undefined && `${id}:left`, right !== undefined && `${id}:right`].filter((half) => half !== false);
}

export function toggleHalf({ pickedHalves }: ProjectSession, half: string): void {
  pickedHalves.update((picked) => {
    const next = new Set(picked);
    if (!next.delete(half)) next.add(half);
    return next;
  });
}

/** Picks all pages, or all left or right ones of a book; its cover is picked with all. */
export function pickAll(session: ProjectSession, only?: PageSide): void {
  const labels = session.labels();
  const all = session.editor.project().pages.flatMap((page, index) => halvesOf(page, labels[index]!));
  session.pickedHalves.set(new Set(only ? all.filter((half) => half.endsWith(`:${only}`)) : all));
}

/** The picked pages, for tools: a whole page has no side. */
export function pickedPages(session: ProjectSession): readonly { readonly pageId: string; readonly side?: PageSide }[] {
  const there = new Set(session.editor.project().pages.map(({ id }) => id));
  return [...session.pickedHalves()]
    .map((half) => half.split(':') as [string, PageSide | undefined])
    .filter(([pageId]) => there.has(pageId))
    .map(([pageId, side]) => ({ pageId, side }));
}

/** What a change is meant for: the selected objects, those of the picked pages, or all. */
export type Scope = 'single' | 'selected' | 'all';

/** Tells which objects lie on the pages that are meant; nothing where no page is picked. */
export function isMeant(
  session: ProjectSession,
  scope: Exclude<Scope, 'single'>,
): ((object: PageObject, page: Page) => boolean) | undefined {
  if (scope === 'all') return () => true;
  const picked = pickedPages(session);
  if (!picked.length) return undefined;
  return (object, page) =>
    picked.some(({ pageId, side }) => pageId === page.id && (!side || isOnSide(object, page, side, session.product())));
}
