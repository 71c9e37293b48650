import { applyRules } from '../../after-change';
import { mapPages } from '../../changes';
import type { ProductInfo, ProjectContext } from '../../context';
import { faceOfTitle } from '../../pages/cover-title';
import { addPages, removePage } from '../../pages/page-changes';
import { type PhotoRecord, photoSize } from '../../photo-record';
import { overlapOf } from '../../placement/push-neighbours';
import { getPageCount, hasHalves, movablePages } from '../../product-rules';
import {
  isFilled,
  isLockedByCustomer,
  type Page,
  type PageObject,
  type Project,
  type Size,
  type Text,
} from '../../project';
import { isHeading, newRoleText } from '../../texts/text-roles';
import { holdersOfDesign, inOwnLook } from '../add-photos';
import { roleBox } from '../add-role-text';
import { asCollage, changeLayout, type LayoutChange } from '../change-layout';
import { staysWhole } from '../fill-slots';
import { withoutLocked } from '../free-room';
import type { PhotoPlace } from '../heads';
import type { Layout, LayoutIndex } from '../layout-index';
import { pickLayout } from '../mirror-images';
import { areaOf, contentOf, groundPhoto, hasLockedPhoto, isFinished, type Place } from '../page-side';
import { mixOf, searchLayouts, withTitlePlace } from '../search';
import { getLayoutType, type PageSide, sidesOf } from '../sides';
import { isPanorama, type Judged, pausesBetween } from './choosing/photo-worth';
import { datedHeadings } from './later/chapters-of-pages';
import { inSquare, isSquare } from './planning/centred-photos';
import { fillsPage } from './planning/layout-shapes';
import { mostPhotos } from './planning/page-suggestion';
import { type Chapter, type ChapterPlan, planChapters } from './planning/plan-chapters';
import { planSpreads, type SpreadPlan, type SpreadSides } from './planning/spreads';
import { type WordsBeside, withCaptionsOf, withWords, wordsBesidePhotos } from './words-beside';

/*
 * How photos become a book:
 * - `choosing/` rates the photos, leaves out doubles, picks the best photo for the cover and finds the chapters.
 * - `planning/` suggests the number of pages and decides which photos share a side, by the costs in `side-ways.ts`.
 * - This file puts the plan on the pages, with headings and with the texts that the customer wrote beside photos.
 * `calendars/` does the same for months, and `few-pages.ts` for cards, mugs and wall pictures.
 * `later/` is for photos that are added or removed after everything was designed.
 */

/** The sources of random numbers and of text sizes for the automatic design. */
export interface Designing {
  readonly random: () => number;
  /** Measures a text after its lines are laid out, so that a title can move to its place in the cover's layout. */
  readonly measure?: (text: Text) => Size;
  /** The language in which former designs have dated their chapters. */
  readonly language?: string;
}

export interface BookDesign extends Judged {
  readonly pageCount: number;
  /** The photos in the order in which the pages show them. */
  readonly photos: readonly PhotoRecord[];
  /** Whether the customer has sorted the photos, so that their order has to stay. */
  readonly isByHand?: boolean;
  readonly frontCover: readonly PhotoRecord[];
  readonly backCover: readonly PhotoRecord[];
  /** The photos' chapters, in their order. Each begins on a new spread, under its title if it has one. */
  readonly chapters?: readonly Chapter[];
}

/**
 * Lays out the whole book again with these photos. Backgrounds and decorations stay, and a text that the customer wrote
 * beside a photo moves along with it. The previous photos and blank texts are removed, and so are the titles of previous
 * chapters if there are new ones. Pages that a photo fills as their background get no others.
 */
export function designBook(
  project: Project,
  context: ProjectContext,
  layouts: LayoutIndex,
  design: BookDesign,
  { random, measure, language }: Designing,
): Project {
  const { product } = context;
  const long = withPageCount(project, design.pageCount, context);
  const fitted = applyRules(long, project, context);
  const { worth, known } = design;
  const covers = { left: design.backCover, right: design.frontCover };
  const all = fitted.pages.filter(({ kind }) => kind !== 'cover');
  const grounds = all.flatMap((page) =>
    sidesOf(fitted, page, product).map((side) => groundPhoto({ project: fitted, page, side, product })),
  );
  const photos = withoutLocked(design.photos, fitted).filter(({ Image }) => !grounds.includes(Image));
  const chapters = design.chapters && chaptersWith(photos, design.chapters, design.photos);
  const words = wordsBesidePhotos(project, fitted, photos, product);
  const empty = mapPages(fitted, (page) => {
    const sides = (['left', 'right'] as const).filter(
      (side) => page.kind !== 'cover' || !inOwnLook({ project: fitted, product, page, side }, covers[side]),
    );
    return withoutPhotos(page, sides, product, words);
  });
  const open = all
    .map((page, index) => {
      const sides = sidesOf(fitted, page, product).filter(
        (side) => !isFinished({ project: fitted, page, side, product }),
      );
      const end = index === all.length - 1 ? 'last' : index ? undefined : 'first';
      const spread: SpreadSides = { left: sides.includes('left'), right: sides.includes('right'), end };
      return { id: page.id, spread };
    })
    .filter(({ spread }) => spread.left || spread.right);
  const inside = open.map(({ id }) => empty.pages.find((page) => page.id === id)!);
  const spreads = open.map(({ spread }) => spread);
  const planning = { layouts, product, most: mostPhotos(product), random, worth, known };
  const planned = (photos: readonly PhotoRecord[]): Partial<ChapterPlan> & Pick<ChapterPlan, 'spreads'> =>
    (chapters?.length ? planChapters(photos, chapters, spreads, planning) : undefined) ?? {
      spreads: planSpreads(photos, spreads, planning),
    };
  const first = planned(photos);
  const turned = design.isByHand ? undefined : withoutStripes(photos, first.spreads);
  const { spreads: plan, openings } = turned ? planned(turned) : first;
  const titled = withHeadings(empty, context, inside, { openings }, faceOfTitle(project));
  const former = chapters && language ? datedHeadings(project, context, language) : [];
  const titles = new Set([...(chapters ?? []).map(({ title }) => title), ...former.map(({ text }) => text)]);
  const kept = words.filter(({ text }) => !isHeading(text) || !titles.has(text.text));
  const written = mapPages(titled, (page) => {
    const spread = plan[inside.findIndex(({ id }) => id === page.id)];
    return spread && kept.length ? withWords({ project: titled, product, page }, spread, kept) : page;
  });
  const pages = layOutSpreads(written, context, inside, plan);
  for (const { id } of inside) pages.set(id, withCaptionsOf(pages.get(id)!, words));

  const cover = empty.pages.find(({ kind }) => kind === 'cover');
  for (const side of ['left', 'right'] as const) {
    const photos = covers[side];
    if (!cover || !photos.length || hasLockedPhoto({ page: cover, side, product })) continue;
    const place = { project: empty, product, page: pages.get(cover.id)!, side };
    const page =
      inOwnLook(place, photos) ??
      laidOut(place, coverLayout(place, photos, layouts, random), photos, { add: photos, measure });
    pages.set(cover.id, page);
  }
  return mapPages(empty, (page) => withoutCovered(pages.get(page.id)!));
}

/** The chapters of a book with only some of its photos. */
function chaptersWith(
  some: readonly PhotoRecord[],
  chapters: readonly Chapter[],
  all: readonly PhotoRecord[],
): readonly Chapter[] {
  let before = 0;
  return chapters
    .map((chapter) => {
      const own = all.slice(before, (before += chapter.photoCount));
      return { ...chapter, photoCount: own.filter((photo) => some.includes(photo)).length };
    })
    .filter(({ photoCount }) => photoCount);
}

/**
 * The first and the last page of a book have no facing page, so a panorama alone on them is a narrow stripe on a white
 * page. Swaps such a panorama with its neighbour of the same day, so that it can lie across a fold. Returns undefined
 * if there is none.
 */
function withoutStripes(
  photos: readonly PhotoRecord[],
  plan: readonly SpreadPlan[],
): readonly PhotoRecord[] | undefined {
  const pauses = pausesBetween(photos);
  const last = photos.length - 1;
  const ends = [
    { end: 0, next: 1, spread: plan[0] },
    { end: last, next: last - 1, spread: plan.at(-1) },
  ];
  const stripe = ends.find(({ end, next, spread }) => {
    const sides = [spread?.left, spread?.right].flatMap((side) => side ?? []);
    const isAlone = sides.length === 1 && sides[0]!.photos.length === 1 && !sides[0]!.layout?.isAcross;
    const isLong = (at: number) => isPanorama(photoSize(photos[at]!));
    return last > 1 && isAlone && isLong(end) && !isLong(next) && pauses[Math.max(end, next)]! < 1;
  });
  return stripe && photos.with(stripe.end, photos[stripe.next]!).with(stripe.next, photos[stripe.end]!);
}

/** Lays out the planned spreads and returns all pages by their ids. */
export function layOutSpreads(
  project: Project,
  { product }: Pick<ProjectContext, 'product'>,
  spreads: readonly Pick<Page, 'id'>[],
  plan: readonly SpreadPlan[],
): Map<string, Page> {
  const pages = new Map<string, Page>(project.pages.map((page) => [page.id, page]));
  spreads.forEach(({ id }, index) => {
    for (const side of ['left', 'right'] as const) {
      const half = plan[index]?.[side];
      const place = { project, product, page: pages.get(id)!, side };
      if (half?.photos.length) pages.set(id, laidOut(place, half.layout, half.photos, { chosen: half.photos }));
    }
  });
  return pages;
}

/** Adds the title of each chapter above its first photos. Layouts leave room for it. */
export function withHeadings(
  project: Project,
  { product, newText }: Pick<ProjectContext, 'product' | 'newText'>,
  spreads: readonly Page[],
  { openings = [] }: Partial<Pick<ChapterPlan, 'openings'>> = {},
  look: Partial<Text> = {},
): Project {
  return mapPages(project, (page) =>
    openings.reduce((next, { spread, side, title }) => {
      if (!title || spreads[spread] !== page) return next;
      const box = roleBox({ project, product, page: next, side }, 'heading');
      const heading = { ...newRoleText('heading', box, newText, product), ...look, text: title };
      return { ...next, objects: [...next.objects, heading] };
    }, page),
  );
}

function laidOut(place: Place, layout: Layout | undefined, photos: readonly PhotoRecord[], change: LayoutChange): Page {
  const changed =
    layout && changeLayout(place, layout, { ...change, showsWhole: layout.isAcross ? undefined : staysWhole });
  return changed?.page ?? asCollage(place, photos);
}

function coverLayout(
  { project, page, side, product }: Place,
  photos: readonly PhotoRecord[],
  layouts: LayoutIndex,
  random: () => number,
): Layout | undefined {
  const type = getLayoutType(project, page, side, product);
  const sizes = photos.map(photoSize);
  const search = { type, ...mixOf(sizes), orElse: 'same-count' } as const;
  const found = searchLayouts(layouts, { ...search, defaultOnly: true });
  const layout = pickLayout(side === 'right' ? withTitlePlace(found) : found, sizes, random);
  return layout && sizes.length === 1 && isSquare(sizes[0]!) && !fillsPage(layout) ? inSquare(layout) : layout;
}

/** The size of the place for a photo on the front of a project: the holder of its design, or the whole front. */
export function frontOf(project: Project, product: ProductInfo): PhotoPlace {
  const page = project.pages.find(({ kind }) => kind === 'cover');
  if (!page) return product;
  const [holder] = holdersOfDesign({ project, product, page, side: 'right' });
  if (holder) return holder;
  const width = hasHalves(page, product) ? page.width / 2 : page.width;
  return { width, height: page.height, seen: areaOf({ project, product, page, side: 'right' }) };
}

/** Gives the book this number of pages, before its last spread. Spreads with something locked are removed last. */
export function withPageCount(project: Project, pageCount: number, context: ProjectContext): Project {
  const { preview } = context.product;
  const spreads = (pageCount - getPageCount(project.pages.length, preview)) / 2;
  const [first, last] = movablePages(project.pages.length, preview);
  if (spreads > 0) return addPages(project, last + 1, spreads, context);
  const isKept = ({ objects }: Page) => Number(objects.some(isLockedByCustomer));
  const movable = project.pages.slice(first, last + 1).toReversed();
  const surplus = movable.toSorted((one, other) => isKept(one) - isKept(other)).slice(0, -Math.floor(spreads));
  return surplus.reduce((shorter, { id }) => removePage(shorter, id), project);
}

/** Removes ornaments that now lie on a photo. A template put them where it had room for them. */
function withoutCovered(page: Page): Page {
  const photos = page.objects.filter(isFilled);
  const isOnPhoto = (ornament: PageObject) => photos.some((photo) => overlapOf(ornament, photo));
  const objects = page.objects.filter((object) => object.elementType !== 'clipart' || !isOnPhoto(object));
  return objects.length === page.objects.length ? page : { ...page, objects };
}

/** Removes everything that is going to be laid out again, including texts that move along with their photos. */
function withoutPhotos(
  page: Page,
  sides: readonly PageSide[],
  product: ProductInfo,
  words: readonly WordsBeside[],
): Page {
  const moving = new Set(words.map(({ text }) => text.elementId));
  const gone: readonly PageObject[] = sides.flatMap((side) => {
    const { photos, emptyHolders, blankTexts } = contentOf({ page, product, side });
    return [...photos, ...emptyHolders, ...blankTexts];
  });
  const objects = page.objects.filter((object) => !gone.includes(object) && !moving.has(object.elementId));
  if (objects.length === page.objects.length) return page;
  return { ...page, objects, layoutId: undefined, leftLayoutId: undefined, rightLayoutId: undefined };
}
