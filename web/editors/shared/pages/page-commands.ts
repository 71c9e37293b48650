import { withPage } from '#web/document/changes';
import { addWithAutoLayout } from '#web/document/layout/add-photos';
import { withEmptyPages, withSamePackage } from '#web/document/layout/automatic/one-for-each';
import {
  addPages,
  canAddPages,
  canRemovePage,
  copyPage,
  hasFreeLength,
  movePage,
  removePage,
} from '#web/document/pages/page-changes';
import type { PhotoRecord } from '#web/document/photo-record';
import { emptyHolder } from '#web/document/placement/placement';
import { movablePages, customerPageCount } from '#web/document/product-rules';
import { productKind, isSoldByPrint } from '#web/document/product-traits';
import {
  canBeGrouped,
  isFilled,
  isFixedByDesign,
  isLockedByCustomer,
  type PageObject,
  type Project,
} from '#web/document/project';
import { hasFixedDesign, mayUse } from '../objects/rights';
import { runOnce } from '../occupy';
import type { ProjectSession } from '../project-session';
import { changeLength } from './asked-changes';

/** Commands for whole pages. */

/** Makes a page the one that all tools work on. Finishes typing on the previous page first. */
export function showPage({ editor, view }: ProjectSession, pageId: string): void {
  editor.settle();
  if (pageId === view.page()) return;
  editor.selection.set([]);
  view.zoom.set(1);
  view.page.set(pageId);
}

/** Shows a blank page with its left side selected, where the customer begins. */
function showBlank(session: ProjectSession, pageId: string): void {
  showPage(session, pageId);
  session.view.side.set('left');
}

/** Shows what differs from `before`: the new or changed page, or all pages if several of the former ones differ. */
export function showChanged(session: ProjectSession, before: Project): void {
  const { editor, view, product } = session;
  const former = new Map(before.pages.map((each) => [each.id, each]));
  const changed = editor.project().pages.filter((each) => former.get(each.id) !== each);
  const others = changed.filter(({ id }) => id !== view.page());
  const areSeveral = changed.filter(({ id }) => former.has(id)).length > 1;
  if (areSeveral && productKind(product().preview) !== 'INPAGE') view.mode.set('overview');
  else if (others[0] && (areSeveral || others.length === changed.length)) showPage(session, others[0].id);
}

/** Shows a page in the large view. */
export function openPage(session: ProjectSession, pageId: string): void {
  showPage(session, pageId);
  session.view.mode.set('page');
}

/** Shows the next or the previous page. Wraps around at both ends. */
export function turnPage(session: ProjectSession, step: 1 | -1): void {
  const { pages } = session.editor.project();
  const index = pages.findIndex(({ id }) => id === session.view.page());
  const next = pages[(index + step + pages.length) % pages.length];
  if (next) openPage(session, next.id);
}

/** Whether pages are added and deleted one by one, and not only as whole packs of prints. */
export const hasFreePages = ({ kind, product }: ProjectSession): boolean =>
  hasFreeLength(product()) && (kind.countsPrints || !isSoldByPrint(product().preview));

export const canAddPage = (session: ProjectSession): boolean =>
  hasFreePages(session) && canAddPages(session.editor.project(), session.product());

export const canDeletePage = (session: ProjectSession, index: number): boolean =>
  hasFreePages(session) && canRemovePage(session.editor.project(), index, session.product());

/** Text key of the reason why the open page of a book can't be deleted. */
export function whyPageStays({ editor, view, pageCount, product }: ProjectSession): string | undefined {
  const { minPage, preview, pageRange } = product();
  if (productKind(preview) !== 'BOOK') return undefined;
  const { pages } = editor.project();
  const index = pages.findIndex(({ id }) => id === view.page());
  const reason = !index
    ? 'cover_no_delete'
    : pageCount() <= (pageRange[0] ?? minPage)
      ? 'min_page_reached'
      : index === 1
        ? 'first_endsheet_no_delete'
        : 'last_endsheet_no_delete';
  return `lite.editor_right_panel.msg_${reason}`;
}

/**
 * Adds pages as one step, in the look of the others, and shows the first one. Asks first if they cost more. A double
 * click counts once. Returns whether the pages were added.
 */
async function addPriced(
  session: ProjectSession,
  longer: (project: Project) => Project,
  title?: string,
): Promise<boolean> {
  if (!mayGrow(session)) return false;
  let isAdded = false;
  await runOnce(session, 'adding pages', async () => {
    const before = session.editor.project();
    const group = {};
    isAdded = await changeLength(session, 'add_page', longer, { group, title });
    const added = isAdded && dressNewPages(session, before, group);
    if (added) showBlank(session, added);
  });
  return isAdded;
}

/** Adds an empty print at a place, or a print of a photo. */
function addPrint(session: ProjectSession, index: number, photo?: PhotoRecord): Promise<boolean> {
  const { context, layouts, product } = session;
  const way = { layouts: layouts(), random: Math.random };
  return addPriced(session, (project) => {
    const longer = withEmptyPages(project, 1, context(), way, index);
    const page = longer.pages[index];
    if (!photo || !page || longer === project) return longer;
    const place = { project: longer, product: product(), page, side: 'left' } as const;
    return withPage(longer, page.id, () => addWithAutoLayout(place, [photo], way));
  });
}

/** Adds a print of the photo after the open one. */
export function addPrintOf(session: ProjectSession, photo: PhotoRecord): void {
  const { pages } = session.editor.project();
  void addPrint(session, pages.findIndex(({ id }) => id === session.view.page()) + 1, photo);
}

/**
 * The place for a new page after another one. Spreads with a side that is glued to the cover stay at the ends of the
 * book.
 */
function placeBehind({ editor, product }: ProjectSession, index: number): number {
  const [first, last] = movablePages(editor.project().pages.length, product().preview);
  return Math.min(Math.max(index + 1, first), last + 1);
}

/** Offers a blank page, or a spread of a book, after the page at this place. */
export function addPage(session: ProjectSession, behind: number): Promise<boolean> {
  const index = placeBehind(session, behind);
  const { preview } = session.product();
  return isSoldByPrint(preview) ? addPrint(session, index) : askForPages(session, index, perSheet(preview));
}

/** The pages that are added together. */
const perSheet = (preview: string): number => (productKind(preview) === 'BOOK' ? 2 : 1);

/** Offers blank pages at the end, up to the next number of pages that can be ordered. Prints are added one by one. */
export function addToEnd(session: ProjectSession, title?: string): Promise<boolean> {
  const { length } = session.editor.project().pages;
  return isSoldByPrint(session.product().preview)
    ? addPrint(session, length)
    : askForPages(session, length, pagesToNext(session), title);
}

function pagesToNext({ pageCount, product }: ProjectSession): number {
  const next = product().pageRange.find((count) => count > pageCount());
  return next ? next - pageCount() : perSheet(product().preview);
}

/** Offers further pages at a place. By default, as many as the next number of pages that can be ordered requires. */
export function askForPages(
  session: ProjectSession,
  index: number,
  further = pagesToNext(session),
  title?: string,
): Promise<boolean> {
  const { context, layouts, product } = session;
  const { preview } = product();
  const added = further / perSheet(preview);
  const way = { layouts: layouts(), random: Math.random };
  const longer = (project: Project): Project =>
    isSoldByPrint(preview)
      ? withEmptyPages(project, added, context(), way, index)
      : addPages(project, index, added, context());
  return addPriced(session, longer, title);
}

/** Offers further pages after the open one. */
export function addBehindOpen(session: ProjectSession): Promise<boolean> {
  const open = session.editor.project().pages.findIndex(({ id }) => id === session.view.page());
  return askForPages(session, placeBehind(session, open));
}

/** Offers further pages at the end, up to one of the larger numbers of pages. */
export const growTo = (session: ProjectSession, count: number): Promise<boolean> =>
  askForPages(session, session.editor.project().pages.length, count - session.pageCount());

/** The larger numbers of pages in which the product can be ordered. */
export const largerCounts = (session: ProjectSession): readonly number[] =>
  canAddPage(session) ? session.product().pageRange.filter((count) => count > session.pageCount()) : [];

/**
 * Gives the pages that `before` didn't have the look of the others, as part of the step that added them. Returns the id
 * of the first one.
 */
export function dressNewPages(session: ProjectSession, before: Project, step: object): string | undefined {
  const known = new Set(before.pages.map(({ id }) => id));
  const added = session.editor.project().pages.flatMap(({ id }) => (known.has(id) ? [] : id));
  if (added.length) void session.kind.dressPages(session, added, step);
  return added[0];
}

export async function duplicatePage(session: ProjectSession, pageId: string): Promise<void> {
  if (!mayGrow(session)) return;
  const { editor, context, layouts, product } = session;
  const title = isSoldByPrint(product().preview) ? undefined : 'modal.clone_book_pages_title';
  const way = { layouts: layouts(), random: Math.random };
  const copied = (project: Project) => withSamePackage(copyPage(project, pageId, context()), project, context(), way);
  if (!(await changeLength(session, 'clone_page', copied, { title }))) return;
  const place = editor.project().pages.findIndex(({ id }) => id === pageId);
  showPage(session, editor.project().pages[place + 1]?.id ?? pageId);
}

export async function deletePage(session: ProjectSession, pageId: string): Promise<void> {
  const { editor, ask, view } = session;
  const index = editor.project().pages.findIndex(({ id }) => id === pageId);
  if (!canDeletePage(session, index)) {
    const { pageRange, preview } = session.product();
    return session.toasts.info('se.boxes.min_reached', { value1: customerPageCount(pageRange[0] ?? 1, preview) });
  }
  const answer = await ask({
    title: 'delete_image',
    text: 'delete_image_msg',
    buttons: [
      { answer: 'keep', text: 'cancel' },
      { answer: 'delete', text: 'delete_image' },
    ],
  });
  if (answer !== 'delete') return;
  editor.settle();
  const isOpen = view.page() === pageId;
  editor.change('delete_single_page', (project) => removePage(project, pageId));
  const { pages } = editor.project();
  // The page that took the place of the deleted one, or the new last one.
  if (isOpen) showPage(session, pages[Math.min(index, pages.length - 1)]!.id);
}

/** Whether clearing the page may remove the object: not backgrounds, the text on the spine and what is locked. */
const isOnTop = (object: PageObject): boolean =>
  canBeGrouped(object) && !isFixedByDesign(object) && !isLockedByCustomer(object);

/**
 * What is left of an object when its page is cleared. In a ready-made design, photos and texts are emptied instead of
 * removed, because no others could be added.
 */
function cleared(session: ProjectSession, object: PageObject): PageObject | undefined {
  if (!isOnTop(object) || !mayUse(session, object, 'delete')) return object;
  if (!hasFixedDesign(session, session.editor.page())) return undefined;
  if (isFilled(object)) return emptyHolder(object);
  return object.elementType === 'text' && object.text ? { ...object, text: '', styles: undefined } : object;
}

export const canClearPage = (session: ProjectSession): boolean =>
  !!session.editor.page()?.objects.some((object) => cleared(session, object) !== object);

/** Removes all photos, texts and stickers from the open page. */
export async function clearPage(session: ProjectSession): Promise<void> {
  const { editor, ask, view } = session;
  const answer = await ask({
    title: 'modal.clear_page_title',
    text: 'modal.clear_page_text',
    buttons: [
      { answer: 'keep', text: 'modal.clear_page_confirm_model_cancel' },
      { answer: 'clear', text: 'modal.clear_page_confirm_model_clear' },
    ],
    size: 'sm',
  });
  if (answer !== 'clear') return;
  editor.change('clear_page', (project) =>
    withPage(project, view.page(), (each) => ({
      ...each,
      objects: each.objects.flatMap((object) => cleared(session, object) ?? []),
    })),
  );
}

/** Buttons that move a page, or a photo in a list, without dragging. */
export const moves = [
  { by: -1, icon: 'arrow-left', text: 'canvas.move_earlier' },
  { by: 1, icon: 'arrow-right', text: 'canvas.move_later' },
] as const;

export function movePageTo({ editor, product }: ProjectSession, from: number, to: number): void {
  editor.change('move-page', (project) => movePage(project, from, to, product()));
}

function mayGrow(session: ProjectSession): boolean {
  const may = canAddPage(session);
  if (!may) session.toasts.info('toaster.max_page_count_reached');
  return may;
}
