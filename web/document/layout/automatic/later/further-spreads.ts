import { mapPages } from '../../../changes';
import type { ProjectContext } from '../../../context';
import { addPages } from '../../../pages/page-changes';
import type { PhotoRecord } from '../../../photo-record';
import { getPageCount, movablePages } from '../../../product-rules';
import { isFilled, type Page, type PageObject, type Project, type Text } from '../../../project';
import { textRoleOf } from '../../../texts/text-roles';
import type { Moving } from '../../move-photos';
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
 * Adds photos to a book that is already designed: on spreads of their own, about as full as the others, before the last
 * page, or after its content if the new photos are later. If there are too few photos to fill new pages, or the book
 * can't get longer, they join photos that were taken at nearly the same time, or stay in the project if there is no
 * room. If the book's chapters have dates in this `language` as titles, the new chapters do, too.
 */
export function withLaterPhotos(
  project: Project,
  context: ProjectContext,
  photos: readonly PhotoRecord[],
  moving: Moving,
  language?: string,
): Project {
  const { product } = context;
  const further = furtherPages(project, photos.length, context);
  if (!further) return withPhotosBack(project, photos, moving, (image) => context.photo(image));
  const start = movablePages(project.pages.length, product.preview)[1] + 1;
  const long = addPages(project, start, further / 2, context);
  const isAfter = start < project.pages.length && areAfter(photos, project.pages.at(-1)!, context);
  const free = isAfter ? moveEndTo(long, start) : long;
  const spreads = free.pages.slice(start, start + further / 2 + Number(isAfter));
  const sides = spreads.map((_, index): SpreadSides => {
    const isEnd = isAfter && index === spreads.length - 1;
    return { left: !isAfter || index > 0, right: !isEnd, end: isEnd ? 'last' : undefined };
  });
  const { layouts, random } = moving;
  const known = knownAbout(photos);
  const worth = worthForWhole(photos, photos, known, product);
  const planning = { layouts, product, most: mostPhotos(product), random, known, worth };
  const ordered = inTime(photos);
  const dated = language ? datedLike(project, context, ordered, language) : undefined;
  const parts = dated && planChapters(ordered, dated.chapters, sides, planning);
  const titled = parts ? withHeadings(free, context, spreads, parts, dated.look) : free;
  const pages = layOutSpreads(titled, context, spreads, parts?.spreads ?? planSpreads(ordered, sides, planning));
  return mapPages(titled, ({ id }) => pages.get(id)!);
}

/** Returns chapters for additional photos, and the look of their headings, if the book has headings with dates. */
function datedLike(
  project: Project,
  context: ProjectContext,
  photos: readonly PhotoRecord[],
  language: string,
): { readonly chapters: readonly Chapter[]; readonly look: Partial<Text> } | undefined {
  const [heading] = datedHeadings(project, context.photo, language);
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

/** Moves the content of the last page to another page, so that the book can continue after it. */
function moveEndTo(project: Project, index: number): Project {
  const end = project.pages.at(-1)!;
  const isGround = ({ elementType }: PageObject) => elementType === 'background' || elementType === 'overlay';
  const content = end.objects.filter((object) => !isGround(object));
  return mapPages(project, (page, at) => {
    if (at === index) return { ...page, leftLayoutId: end.leftLayoutId, objects: [...page.objects, ...content] };
    return page === end ? { ...page, leftLayoutId: undefined, objects: page.objects.filter(isGround) } : page;
  });
}

/** How many pages to add for this number of photos, limited to what can be ordered. */
function furtherPages(project: Project, photos: number, { product }: ProjectContext): number {
  const { preview, pageRange } = product;
  const count = getPageCount(project.pages.length, preview);
  const steps = pageRange.length
    ? pageRange.map((each) => each - count)
    : Array.from({ length: photos }, (_, index) => 2 * index + 2);
  const possible = steps.filter((step) => step > 0 && step <= photos);
  const used = project.pages
    .filter(({ kind }) => kind !== 'cover')
    .map(({ objects }) => objects.filter(isFilled).length)
    .filter((there) => there > 0);
  const average = used.reduce((sum, there) => sum + there, 0) / (2 * used.length || 1);
  const wanted = photos / Math.min(Math.max(average, 1), mostPhotos(product));
  return possible.reduce((best, step) => (!best || Math.abs(step - wanted) < Math.abs(best - wanted) ? step : best), 0);
}
