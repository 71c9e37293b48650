import { isOnSide, type PageSide, sidesOf } from '#web/document/layout/sides';
import type { PageLabel } from '#web/document/pages/page-labels';
import type { Page, PageObject } from '#web/document/project';
import type { ProjectSession } from '../project-session';

/** Picks the pages for changes to "selected pages". The two sides of a spread are picked separately. */

/**
 * The parts of a page that can be picked: each printed side of a spread, or else the whole page. A cover counts as one.
 */
export function pickablePartsOf({ id, kind }: Page, { left, right }: PageLabel): readonly string[] {
  if (kind !== 'spread') return [id];
  return [left !== undefined && `${id}:left`, right !== undefined && `${id}:right`].filter((half) => half !== false);
}

export function toggleHalf({ view }: ProjectSession, half: string): void {
  view.pickedHalves.update((picked) => {
    const next = new Set(picked);
    if (!next.delete(half)) next.add(half);
    return next;
  });
}

/**
 * Picks all pages, or all left or right pages of a book. The cover of a book is included, the front of a calendar
 * isn't.
 */
export function pickAll(session: ProjectSession, only?: PageSide): void {
  const labels = session.labels();
  const { pages, calendar } = session.editor.project();
  const all = pages.flatMap((page, index) =>
    calendar && page.kind === 'cover' ? [] : pickablePartsOf(page, labels[index]!),
  );
  session.view.pickedHalves.set(new Set(only ? all.filter((half) => half.endsWith(`:${only}`)) : all));
}

/** The picked pages. If a page was picked as a whole, its `side` is missing. */
export function pickedPages(session: ProjectSession): readonly { readonly pageId: string; readonly side?: PageSide }[] {
  const there = new Set(session.editor.project().pages.map(({ id }) => id));
  return [...session.view.pickedHalves()]
    .map((half) => half.split(':') as [string, PageSide | undefined])
    .filter(([pageId]) => there.has(pageId))
    .map(([pageId, side]) => ({ pageId, side }));
}

/** Where a change applies: to the selected objects, the picked pages, or all pages. */
export type Scope = 'single' | 'selected' | 'all';

/**
 * Where a change applies, including choices for which no pages need to be picked: the open page, one of its sides, or
 * all left or right sides.
 */
export type Reach = Scope | 'page' | PageSide | 'all-left' | 'all-right';

/** A page, or one half of a spread. */
export interface PagePart {
  readonly pageId: string;
  readonly side?: PageSide;
}

/** The pages to which a change applies, in order. If both sides of a spread are picked, it counts as one page. */
export function partsOf(session: ProjectSession, reach: Exclude<Reach, 'single'>): readonly PagePart[] {
  const { editor, product, view } = session;
  const project = editor.project();
  const printed = (each: Page): readonly PageSide[] => sidesOf(project, each, product());
  if (reach === 'page') return [{ pageId: view.page() }];
  if (reach === 'left' || reach === 'right') return [{ pageId: view.page(), side: reach }];
  if (reach === 'all') return project.pages.map(({ id }) => ({ pageId: id }));
  if (reach === 'selected') {
    const picked = pickedPages(session);
    return project.pages.flatMap((each): readonly PagePart[] => {
      const parts = picked.filter(({ pageId }) => pageId === each.id);
      return parts.length === printed(each).length ? [{ pageId: each.id }] : parts;
    });
  }
  const side = reach === 'all-left' ? 'left' : 'right';
  return project.pages.flatMap((each) =>
    each.kind === 'spread' && printed(each).includes(side) ? { pageId: each.id, side } : [],
  );
}

/** Returns a function that tells whether a change applies to an object. Undefined if no page is picked. */
export function objectFilter(
  session: ProjectSession,
  reach: Exclude<Reach, 'single'>,
): ((object: PageObject, page: Page) => boolean) | undefined {
  const parts = new Map(partsOf(session, reach).map((part) => [part.pageId, part]));
  if (!parts.size) return undefined;
  return (object, page) => {
    const part = parts.get(page.id);
    return !!part && (!part.side || isOnSide(object, page, part.side, session.product()));
  };
}
