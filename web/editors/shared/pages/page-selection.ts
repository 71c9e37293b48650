import { isOnSide, type PageSide, sidesOf } from '#web/document/layout/sides';
import { productKind } from '#web/document/product-traits';
import type { Page, PageObject } from '#web/document/project';
import type { ProjectSession } from '../project-session';
import type { PageLabel } from './page-labels';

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

/** Picks all pages, or all left or right ones of a book. Its cover is picked with all, but no calendar's front. */
export function pickAll(session: ProjectSession, only?: PageSide): void {
  const labels = session.labels();
  const { pages, calendar } = session.editor.project();
  const all = pages.flatMap((page, index) => (calendar && page.kind === 'cover' ? [] : halvesOf(page, labels[index]!)));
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

/** What a change is meant for, also without picking it: the open page, one of its halves, or all halves of one side. */
export type Reach = Scope | 'page' | PageSide | 'all-left' | 'all-right';

/** A page, or one half of a spread. */
export interface PagePart {
  readonly pageId: string;
  readonly side?: PageSide;
}

/** The pages that are meant, in their order; a spread whose halves are both picked is one. */
export function partsOf(session: ProjectSession, reach: Exclude<Reach, 'single'>): readonly PagePart[] {
  const { editor, product, page } = session;
  const project = editor.project();
  const printed = (each: Page): readonly PageSide[] => sidesOf(project, each, product());
  if (reach === 'page') return [{ pageId: page() }];
  if (reach === 'left' || reach === 'right') return [{ pageId: page(), side: reach }];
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

/** Tells which objects lie on the pages that are meant; nothing where no page is picked. */
export function isMeant(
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

/** Whether pages would change that nobody sees, as on the large page all others. */
export const changesUnseen = ({ view, page }: ProjectSession, pageIds: readonly string[]): boolean =>
  view() === 'page' && pageIds.some((id) => id !== page());

/** What changes unseen pages is asked first, and then shows all of them. */
export async function mayChangeOthers(session: ProjectSession, pageIds: readonly string[]): Promise<boolean> {
  if (!changesUnseen(session, pageIds)) return true;
  const answer = await session.ask({
    title: 'resources.multiapply_confirmation_title',
    text: 'resources.multiapply_confirmation_description',
    buttons: [
      { answer: 'no', text: 'cancel' },
      { answer: 'apply', text: 'resources.multiapply_confirmation_ok' },
    ],
  });
  if (answer !== 'apply') return false;
  if (productKind(session.product().preview) !== 'INPAGE') session.view.set('overview');
  return true;
}
