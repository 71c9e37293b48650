import { mapPages } from '../../../changes';
import type { ProjectContext } from '../../../context';
import { isBlankSide, isBlankSpread } from '../../../pages/blank-pages';
import { isBlankPage, isOwnWork } from '../../../pages/own-work';
import { addPages } from '../../../pages/page-changes';
import type { PhotoRecord } from '../../../photo-record';
import { getPageCount, movablePages } from '../../../product-rules';
import { isFilled, type Page, type PageObject, type Project, type Text } from '../../../project';
import { textRoleOf } from '../../../texts/text-roles';
import type { Moving } from '../../move-photos';
import { isOnSide, type PageSide, sidesOf } from '../../sides';
import { chaptersByDate, datesOf } from '../choosing/chapters-by-date';
import { worthForWhole } from '../choosing/choose-cover';
import { inTime, knownAbout } from '../choosing/choose-photos';
import { timeOf } from '../choosing/photo-worth';
import { layOutSpreads, withHeadings } from '../design-book';
import { mostPhotos } from '../planning/page-suggestion';
import { type Chapter, planChapters } from '../planning/plan-chapters';
import { planSpreads, type SpreadSides } from '../planning/spreads';
import { datedHeadings } from './chapters-of-pages';
import { withPhotosBack } from './take-back';

/**
 * Adds photos to a book that is already designed: first on its blank pages and then on new spreads, about as full as the
 * others, before the last page, or after its content if the new photos are later. If there are too few photos to fill
 * new pages, or the book can't get longer, they join photos that were taken at nearly the same time, or stay in the
 * project if there is no room. If the book's chapters have dates in this `language` as titles, the new chapters do, too.
 */
export function withLaterPhotos(
  project: Project,
  context: ProjectContext,
  photos: readonly PhotoRecord[],
  moving: Moving,
  language?: string,
): Project {
  const { product } = context;
  const withBack = (next: Project, back: readonly PhotoRecord[]) =>
    withPhotosBack(next, back, moving, (image) => context.photo(image));
  const blank = openSides(project, context).length;
  const further = furtherPages(project, photos.length, blank, context);
  if (!further && !blank) return withBack(project, photos);
  const end = movablePages(project.pages.length, product.preview)[1] + 1;
  const long = further ? addPages(project, end, further / 2, context) : project;
  const isAfter =
    end < project.pages.length && photos.length >= blank + further && areAfter(photos, project.pages.at(-1)!, context);
  const free = isAfter ? withEndEarlier(long, context) : long;
  const open = openSides(free, context).slice(0, photos.length);
  const spreads = free.pages.filter((page) => open.some((each) => each.page === page));
  const sides = spreads.map((page): SpreadSides => {
    const has = (side: PageSide) => open.some((each) => each.page === page && each.side === side);
    return { left: has('left'), right: has('right'), end: page === free.pages.at(-1) ? 'last' : undefined };
  });
  const { layouts, random } = moving;
  const known = knownAbout(photos);
  const worth = worthForWhole(photos, photos, known, product);
  const planning = { layouts, product, most: mostPhotos(product), random, known, worth };
  const room = open.length * planning.most;
  const ordered = inTime(photos).slice(0, room);
  const dated = language ? datedLike(project, context, ordered, language) : undefined;
  const parts = dated && planChapters(ordered, dated.chapters, sides, planning);
  const titled = parts ? withHeadings(free, context, spreads, parts, dated.look) : free;
  const pages = layOutSpreads(titled, context, spreads, parts?.spreads ?? planSpreads(ordered, sides, planning));
  return withBack(
    mapPages(titled, ({ id }) => pages.get(id)!),
    inTime(photos).slice(room),
  );
}

interface OpenSide {
  readonly page: Page;
  readonly side: PageSide;
}

/** Whether a spread is free for new photos. It may have decorations, but no stickers. */
const isFree = (page: Page, project: Project, context: ProjectContext): boolean =>
  isBlankSpread(page, project, context) && isBlankPage(page);

/** The blank pages for new photos: those of blank spreads, and the one after the last content of the book. */
function openSides(project: Project, context: ProjectContext): readonly OpenSide[] {
  const { pages } = project;
  const last = pages.findLast((page) => !isFree(page, project, context));
  const hasWork = (page: Page, side: PageSide) =>
    page.objects.some((object) => isOwnWork(object) && isOnSide(object, page, side, context.product));
  const isOpen = (page: Page, side: PageSide) =>
    page === last
      ? page.kind !== 'cover' && side === 'right' && isBlankSide(page, side, project, context) && !hasWork(page, side)
      : isFree(page, project, context);
  return pages.flatMap((page) =>
    sidesOf(project, page, context.product).flatMap((side) => (isOpen(page, side) ? { page, side } : [])),
  );
}

/** Returns chapters for additional photos, and the look of their headings, if the book has headings with dates. */
function datedLike(
  project: Project,
  context: ProjectContext,
  photos: readonly PhotoRecord[],
  language: string,
): { readonly chapters: readonly Chapter[]; readonly look: Partial<Text> } | undefined {
  const [heading] = datedHeadings(project, context, language);
  if (!heading) return undefined;
  const { fontFamily, fontWeight, fontStyle, fontSize, fill } = heading;
  const chapters = chaptersByDate(photos, language);
  return {
    chapters: chapters.length ? chapters : [{ title: datesOf(photos, language), photoCount: photos.length }],
    look: { fontFamily, fontWeight, fontStyle, fontSize, fill },
  };
}

/**
 * Whether the new photos end later than those on the last page, and that page has no texts besides headings and
 * captions, which belong to its photos.
 */
function areAfter(photos: readonly PhotoRecord[], end: Page, context: ProjectContext): boolean {
  const there = end.objects.filter(isFilled).flatMap(({ currentImageName }) => context.photo(currentImageName!) ?? []);
  const isPlain = end.objects.every(
    (object) => object.elementType !== 'text' || ['heading', 'caption'].includes(textRoleOf(object) ?? ''),
  );
  const last = Math.max(...there.map(timeOf));
  return !end.idPageId && isPlain && last > 0 && photos.some((each) => timeOf(each) > last);
}

/** Moves the content of the last page to the first of the blank spreads before it, so that the book can continue. */
function withEndEarlier(project: Project, context: ProjectContext): Project {
  const { pages } = project;
  const end = pages.at(-1)!;
  const before = pages.findLast((page) => page !== end && !isFree(page, project, context))!;
  const target = pages[pages.indexOf(before) + 1]!;
  if (target === end) return project;
  const isGround = ({ elementType }: PageObject) => elementType === 'background' || elementType === 'overlay';
  const content = end.objects.filter((object) => !isGround(object));
  return mapPages(project, (page) => {
    if (page === target) return { ...page, leftLayoutId: end.leftLayoutId, objects: [...page.objects, ...content] };
    return page === end ? { ...page, leftLayoutId: undefined, objects: page.objects.filter(isGround) } : page;
  });
}

/** How many pages to add to the blank ones for this number of photos, limited to what can be ordered. */
function furtherPages(project: Project, photos: number, blank: number, { product }: ProjectContext): number {
  const { preview, pageRange } = product;
  const count = getPageCount(project.pages.length, preview);
  const steps = pageRange.length
    ? pageRange.map((each) => each - count)
    : Array.from({ length: photos }, (_, index) => 2 * index + 2);
  const possible = steps.filter((step) => step > 0 && step <= photos - blank);
  const used = project.pages
    .filter(({ kind }) => kind !== 'cover')
    .map(({ objects }) => objects.filter(isFilled).length)
    .filter((there) => there > 0);
  const average = used.reduce((sum, there) => sum + there, 0) / (2 * used.length || 1);
  const wanted = photos / Math.min(Math.max(average, 1), mostPhotos(product)) - blank;
  const [best = 0] = [...(blank ? [0] : []), ...possible].toSorted(
    (one, other) => Math.abs(one - wanted) - Math.abs(other - wanted),
  );
  return best;
}
