import { dateLocale } from '#web/core/edition/globals';
import { withoutDialogs } from '#web/core/without-dialogs';
import { photoOn } from '#web/document/changes';
import { chooseLater, knownAbout } from '#web/document/layout/automatic/choosing/choose-photos';
import { withLaterPhotos } from '#web/document/layout/automatic/later/further-spreads';
import { contentOf, isFinished } from '#web/document/layout/page-side';
import { sidesOf } from '#web/document/layout/sides';
import { blankPages } from '#web/document/pages/blank-pages';
import { isOwnWork } from '#web/document/pages/own-work';
import { isLost, type PhotoRecord } from '#web/document/photo-record';
import { getPageCount } from '#web/document/product-rules';
import { productKind } from '#web/document/product-traits';
import { isFilled, type Page, type PageObject, type Project } from '#web/document/project';
import { isPrinted } from '#web/document/texts/is-printed';
import { hasOwnDate } from '#web/photos/intake/photo-date';
import { addAmong, layoutOptions } from '../pages/box-photos';
import { dressNewPages, showPage } from '../pages/page-commands';
import { priceOfFurther } from '../project-price';
import type { ProjectSession } from '../project-session';
import { autoDesign } from './auto-design';
import { DesignMemory } from './design-memory';
import { ensureAnalysed, photosFor } from './look-at';
import { noteHandwork } from './wish';

/**
 * Offers to lay out photos that were added to a book whose pages are already filled, and tells the price of further
 * pages. Doesn't ask while the customer is still filling the pages by hand.
 */
export async function offerLaterPhotos(session: ProjectSession, photos: readonly PhotoRecord[]): Promise<void> {
  const { editor, context, product, toasts } = session;
  const { uses } = session.photos;
  // Checked again each time, because the shop may reject photos in the meantime.
  const open = () => photos.filter(({ Image }) => !uses().has(Image) && !isLost(session.photos.photo(Image)));
  if (!open().length || !isMostlyFilled(session)) return;
  // Lets the customer read open dialogs about the photos first.
  await withoutDialogs(session.modals);
  const offered = open();
  if (!offered.length) return;
  // This many new photos are probably meant for another book or calendar, for example in a copy. Editors with steps
  // have their own way to do this.
  const isAnother = !session.kind.steps.length && 2 * offered.length > uses().size;
  if (productKind(product().preview) === 'CALENDAR') {
    const inner = editor.project().pages.filter(({ kind }) => kind !== 'cover');
    return isAnother && offered.length >= inner.length ? offerAnother(session, offered) : undefined;
  }
  const lengthOf = (pages: number) => getPageCount(pages, product().preview);
  await ensureAnalysed(session, offered);
  const before = editor.project();
  const way = layoutOptions(session);
  const withThem = (project: Project, placing: readonly PhotoRecord[]) =>
    withLaterPhotos(project, context(), placing, way, placing.every(hasOwnDate) ? dateLocale : undefined);
  const then = withThem(before, withoutSeconds(session, offered));
  const further = lengthOf(then.pages.length) - session.pageCount();
  // Blank pages are filled first and cost nothing more.
  const own = further + blankPages(before, context()) - blankPages(then, context());
  const price = own ? await priceOfFurther(session, further) : '';
  // The customer may have continued working in the meantime, and may be looking at another question, for example
  // whether to save.
  await withoutDialogs(session.modals);
  const answer = await session.ask({
    title: 'lite.editor_import_mode.append_title',
    text: own ? 'lite.editor_import_mode.append_pages' : 'lite.editor_import_mode.append_among',
    values: { value1: offered.length, value2: own, value3: price },
    buttons: [
      { answer: 'by-hand', text: 'lite.editor_import_mode.cta_add_manually' },
      ...(isAnother ? [{ answer: 'anew', text: 'lite.editor_import_mode.anew' } as const] : []),
      { answer: 'append', text: further ? 'lite.editor_right_panel.add_pages' : 'lite.editor_import_mode.place' },
    ],
  });
  const left = open();
  if (!left.length) return;
  if (answer === 'anew') return designWith(session, left);
  if (answer !== 'append') return;
  editor.settle();
  const formerly = editor.project();
  const known = new Set(formerly.pages.map(({ id }) => id));
  const placing = withoutSeconds(session, left);
  const step = {};
  editor.change('add_image', (project) => withThem(project, placing), step);
  dressNewPages(session, formerly, step);
  const came = new Set(placing.map(({ Image }) => Image));
  const isOneOfThem = (object: PageObject) => isFilled(object) && came.has(object.currentImageName!);
  const isOfThem = ({ objects }: Page) => objects.some(isOneOfThem) && objects.filter(isFilled).every(isOneOfThem);
  const { pages } = editor.project();
  // The content of the last page may have moved to a new page, to make room for these photos.
  const theirs = pages.filter((page) => !known.has(page.id) || isOfThem(page));
  const more = pages.length - formerly.pages.length;
  session.get(DesignMemory).latestSpreads = new Set(theirs.slice(theirs.length - more).map(({ id }) => id));
  const there = pages.find(({ objects }) => objects.some(isOneOfThem));
  if (there) showPage(session, there.id);
  const placed = session.photos.uses();
  if (placing.some(({ Image }) => !placed.has(Image))) toasts.info('lite.editor_assistant.why_full');
  if (placing.length < left.length) toasts.info('autoDesign.left_out', { d: left.length - placing.length });
}

/** Up to this many photos, the customer has picked each one and wants them all. */
const FEW = 12;

/**
 * Leaves out second shots of photos that are already in the book, as the automatic design does, unless the customer has
 * kept them. If there is nothing else among the new photos, the customer wants the second shots, and all are kept.
 */
function withoutSeconds({ photos, wish }: ProjectSession, later: readonly PhotoRecord[]): readonly PhotoRecord[] {
  if (later.length <= FEW) return later;
  const there = photosFor({ photos: [...photos.uses().keys()] }, photos);
  const coming = { photos: later.map(({ Image }) => Image) };
  const further = photosFor(coming, photos);
  const chosen = new Set(chooseLater(further, there, knownAbout([...there, ...further])).map(({ Image }) => Image));
  const wanted = photos.of(coming);
  return chosen.size ? wanted.filter(({ Image }) => chosen.has(Image) || wish().kept?.has(Image)) : wanted;
}

/** Asks whether photos that would fill a whole calendar replace the others, or are put beside them. */
async function offerAnother(session: ProjectSession, photos: readonly PhotoRecord[]): Promise<void> {
  const answer = await session.ask({
    title: 'lite.editor_import_mode.anew_title',
    text: 'lite.editor_import_mode.anew_text',
    values: { value1: photos.length },
    buttons: [
      { answer: 'by-hand', text: 'lite.editor_import_mode.cta_add_manually' },
      { answer: 'anew', text: 'lite.editor_import_mode.anew' },
      { answer: 'among', text: 'lite.editor_import_mode.place' },
    ],
  });
  if (answer === 'anew') await designWith(session, photos);
  if (answer === 'among') addAmong(session, photos);
}

/**
 * Designs the project again with these photos alone and removes all others. Restores everything if the customer
 * cancels.
 */
async function designWith(session: ProjectSession, photos: readonly PhotoRecord[]): Promise<void> {
  const { editor, wish } = session;
  noteHandwork(session);
  const [step, chosen] = [{}, wish()];
  // The covers were made for the previous photos.
  wish.update((before) => ({ ...before, front: undefined, back: undefined, order: undefined }));
  editor.change('remove_photo', (project) => ({ ...project, photos: photos.map(({ Image }) => Image) }), step);
  await autoDesign(session, step);
  if (editor.history.lastStep() !== 'remove_photo') return;
  editor.history.discardGroup(step);
  wish.set(chosen);
}

/**
 * If photos couldn't be uploaded, removes the spreads that were added for them, so that the customer doesn't pay for
 * blank pages.
 */
export function withoutSpreadsOf(session: ProjectSession, lost: ReadonlySet<string>, project: Project): Project {
  const { preview, pageRange } = session.product();
  const { latestSpreads } = session.get(DesignMemory);
  const isWanted = (object: PageObject) =>
    isFilled(object) ? !lost.has(object.currentImageName ?? '') : isOwnWork(object);
  const isBlank = ({ id, objects }: Page) => latestSpreads.has(id) && !objects.some(isWanted);
  const blank = project.pages.filter(isBlank);
  const shorter = blank.map((_, index) => project.pages.filter((page) => !blank.slice(index).includes(page)));
  const pages = shorter.find(({ length }) => !pageRange.length || pageRange.includes(getPageCount(length, preview)));
  return pages ? { ...project, pages } : project;
}

/**
 * Whether at least half of the pages of a book or calendar have photos. False while the open page is empty, as the new
 * photos may be meant for it.
 */
export function isMostlyFilled({ editor, product, view }: ProjectSession): boolean {
  const project = editor.project();
  if (!['BOOK', 'CALENDAR'].includes(productKind(product().preview))) return false;
  const isUsed = (object: PageObject) => !!photoOn(object) || (object.elementType === 'text' && isPrinted(object));
  const isWaiting = ({ id, kind, objects }: Page) => id === view.page() && kind !== 'cover' && !objects.some(isUsed);
  if (project.pages.some(isWaiting)) return false;
  const sides = project.pages
    .filter(({ kind }) => kind !== 'cover')
    .flatMap((page) => sidesOf(project, page, product()).map((side) => ({ project, page, side, product: product() })));
  return sides.filter((side) => isFinished(side) || contentOf(side).photos.length).length * 2 >= sides.length;
}
