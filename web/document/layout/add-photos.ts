import { hasMonthGrid } from '../months';
import type { PhotoRecord } from '../photo-record';
import { boundsOf, isOver } from '../placement/bounds';
import { fillHolder } from '../placement/placement';
import { productKind } from '../product-traits';
import {
  isContentLocked,
  isFilled,
  isLocked,
  type Page,
  type PageObject,
  type Photo,
  type Size,
  type Text,
} from '../project';
import { newHolder } from '../templates';
import { isHeading, isNote, textRoleOf } from '../texts/text-roles';
import { wordsBesideMonth } from './automatic/planning/beside-month';
import { calmPage } from './automatic/planning/calm-page';
import { mostPhotos } from './automatic/planning/page-suggestion';
import { calmMonth, calmSpread, calmWay } from './automatic/planning/side-ways';
import { asCollage, changeLayout } from './change-layout';
import { needsWhole, type Placeable, putInto, type RecordOf, seenSize, showingHeads, staysWhole } from './fill-slots';
import { inLookOf, type LayoutIndex } from './layout-index';
import { pickLayout, wornLayout } from './mirror-images';
import { contentOf, groundPhoto, type Place } from './page-side';
import { sortImageObjects } from './reading-order';
import { forTexts, isPortrait, mixOf, roomy, searchLayouts, withTitlePlace } from './search';
import { getLayoutType, isOnSide, layoutIdOf, liesAcross, type PageSide, withLayoutId } from './sides';

/** Picks an empty holder for a photo: the first in reading order, with the photo's orientation if possible. */
export function chooseHolder(empty: readonly Photo[], photo: Placeable, takesAny = false): Photo | undefined {
  const portrait = isPortrait(seenSize(photo));
  const fitting = takesAny ? [] : empty.filter((holder) => isPortrait(holder) === portrait);
  return sortImageObjects(fitting.length ? fitting : empty)[0];
}

export interface Automatic {
  readonly layouts: LayoutIndex;
  readonly random: () => number;
  /** Gives a side a layout for exactly the photos that it gets, instead of keeping empty holders for later photos. */
  readonly isExact?: boolean;
  readonly measure?: (text: Text) => Size;
  /** Keeps the heads visible in photos that are on a page already. */
  readonly recordOf?: RecordOf;
}

/** Returns the holders that belong to a side's design. On a side with a layout, they belong to the layout. */
export function holdersOfDesign({ page, side, product }: Place): readonly Photo[] {
  if (!page.idPageId || layoutIdOf(page, side, product)) return [];
  const { photos, emptyHolders } = contentOf({ page, side, product });
  return [...photos, ...emptyHolders];
}

/**
 * Shows these photos on a side without changing its look: keeps the page if the side shows exactly these photos
 * already, or fills the design's holders if there is one for each photo. Returns undefined if the side needs a new
 * layout.
 */
export function inOwnLook(place: Place, photos: readonly PhotoRecord[]): Page | undefined {
  const { page } = place;
  const ground = groundPhoto(place);
  const there = new Set(ground ? [ground] : contentOf(place).photos.map(({ currentImageName }) => currentImageName));
  if (there.size && there.size === photos.length && photos.every(({ Image }) => there.has(Image))) return page;
  const holders = holdersOfDesign(place);
  if (!holders.length || holders.length !== photos.length) return undefined;
  const filled = new Map<PageObject, Photo>(
    holders.map((holder, index) => [holder, fillHolder(holder, photos[index]!)]),
  );
  return { ...page, objects: page.objects.map((object) => filled.get(object) ?? object) };
}

/**
 * Adds photos to one side of a page. They fill its empty holders. If there are too few holders, the side gets a layout
 * for all its photos, or an even grid if no layout has enough slots.
 */
export function addWithAutoLayout(place: Place, photos: readonly Placeable[], automatic: Automatic): Page {
  const { emptyHolders } = contentOf(place);
  const isExact = (automatic.isExact || isBegun(place)) && !holdersOfDesign(place).length;
  const exact = isExact && layoutFor(withoutAcross(place, automatic), photos, automatic);
  if (exact) return exact;
  if (photos.length <= emptyHolders.length) {
    return photos.reduce((page, photo) => {
      const holder = chooseHolder(contentOf({ ...place, page }).emptyHolders, photo);
      return {
        ...page,
        objects: page.objects.map((object) => (object === holder ? putInto(holder, photo) : object)),
      };
    }, place.page);
  }
  const free = withoutAcross(place, automatic);
  return layoutFor(free, photos, automatic) ?? asCollage(free, photos);
}

/** Whether a single page has no layout yet. Its empty holder is only a starting point that any layout may replace. */
const isBegun = ({ page, side, product }: Place): boolean =>
  productKind(product.preview) === 'INPAGE' && !layoutIdOf(page, side, product);

/** Photos across the fold that have others on top. They serve as the spread's background and stay where they are. */
function groundsAcross(page: Page): readonly PageObject[] {
  const images = page.objects.filter(({ elementType }) => elementType === 'image');
  const isUnder = (photo: PageObject) =>
    images.some((other) => other !== photo && isFilled(other) && isOver(other, boundsOf(photo)));
  return images.filter((photo) => liesAcross(boundsOf(photo), page) && isUnder(photo));
}

/** Moves photos that lie across the fold to the facing page, because new photos on this side would cover them. */
function withoutAcross(place: Place, automatic: Automatic): Place {
  const { page, side, product } = place;
  const grounds = groundsAcross(page);
  const across = page.objects.filter(
    (object): object is Photo =>
      object.elementType === 'image' &&
      liesAcross(boundsOf(object), page) &&
      !isLocked(object) &&
      !isContentLocked(object) &&
      !grounds.includes(object),
  );
  if (!across.length) return place;
  const objects = page.objects.filter((object) => !across.some((photo) => photo === object));
  const bare = withLayoutId({ ...page, objects }, 'left', product, '');
  const photos = across.filter(isFilled);
  const beside = { ...place, page: bare, side: side === 'left' ? 'right' : 'left' } as const;
  return { ...place, page: photos.length ? addWithAutoLayout(beside, photos, automatic) : bare };
}

/** Makes room on a page. A photo across the fold belongs to the left page, so it moves only for the right one. */
export const besideAcross = (place: Place, automatic: Automatic): Place =>
  place.side === 'left' ? place : withoutAcross(place, automatic);

/**
 * Lays out a side again after it lost photos or a text took some of its room. The side keeps its layout if that still
 * has the right number of slots. A side without photos stays as it is.
 */
export function layOutSide(place: Place, automatic: Automatic): Page {
  const { page } = place;
  const { photos, bodies } = contentOf(place);
  if (!photos.length) return page;
  const layout = wornLayout(place, automatic.layouts);
  const same = layout?.photoCount === photos.length + bodies.length && changeLayout(place, layout, automatic)?.page;
  return same || (layoutFor(place, [], automatic) ?? asCollage(place));
}

/**
 * Lays out both pages of a spread again. A photo may move to the other page if that looks calmer. Returns undefined if
 * the spread has texts other than headings and notes.
 */
export function layOutSpread(
  place: Omit<Place, 'side'>,
  { layouts, random, measure, recordOf }: Automatic,
): Page | undefined {
  const { page, product } = place;
  const texts = page.objects.filter((object): object is Text => object.elementType === 'text' && !isNote(object));
  if (!texts.every(isHeading)) return undefined;
  const photosOn = (side: PageSide) => contentOf({ page, product, side }).photos;
  const titledOn = (side: PageSide) => texts.some((text) => isOnSide(text, page, side, product));
  const [left, right] = [photosOn('left'), photosOn('right')];
  const isTitled = { left: titledOn('left'), right: titledOn('right') };
  const planning = { layouts, random, recordOf, most: mostPhotos(product) };
  const ways = left.length && right.length && calmSpread([...left, ...right], left.length, isTitled, planning);
  if (!ways) return undefined;
  const moved = new Set<PageObject>([...left, ...right]);
  const bare = { ...page, objects: page.objects.filter((object) => !moved.has(object)) };
  return (['left', 'right'] as const).reduce<Page | undefined>((next, side) => {
    const { layout, photos: chosen } = ways[side];
    const change = { chosen, measure, showsWhole: staysWhole };
    return next && layout && changeLayout({ ...place, page: next, side }, layout, change)?.page;
  }, bare);
}

/** Adds a body text beside the side's photos. Returns undefined if no layout has room for all of them. */
export function addBody(place: Place, body: Text, automatic: Automatic): Page | undefined {
  return layoutFor(place, [], automatic, body);
}

function layoutFor(place: Place, add: readonly Placeable[], automatic: Automatic, body?: Text): Page | undefined {
  const { project, page, side, product } = place;
  const grounds = groundsAcross(page);
  if (grounds.length) {
    const above = { ...page, objects: page.objects.filter((object) => !grounds.includes(object)) };
    const laidOut = layoutFor({ ...place, page: above }, add, automatic, body);
    const index = page.objects.indexOf(grounds[0]!);
    return laidOut && { ...laidOut, objects: laidOut.objects.toSpliced(index, 0, ...grounds) };
  }
  const { layouts, random, measure, recordOf } = automatic;
  const { photos, bodies, texts } = contentOf(place);
  const all = [...photos, ...add];
  // Free texts rule out the automatic choice, because some layouts have places for them.
  const isAutomatic =
    page.kind === 'spread' && !body && !bodies.length && texts.every((text) => isNote(text) || textRoleOf(text));
  if (isAutomatic && all.length) {
    const end = page.id === project.pages.at(-1)?.id ? 'last' : undefined;
    const calm = calmWay(all, { side, end, isTitled: texts.some(isHeading) }, { layouts, random, recordOf });
    if (calm?.layout)
      return changeLayout(place, calm.layout, { chosen: calm.photos, measure, showsWhole: staysWhole })?.page;
  }
  if (productKind(product.preview) === 'INPAGE' && all.length && !body && !bodies.length) {
    const hasWords = texts.some((text) => !isNote(text) && !textRoleOf(text));
    const calm = calmPage(place, all, layouts, hasWords ? 'words' : 'picture');
    return changeLayout(place, calm.layout, { chosen: calm.photos, measure, showsWhole: needsWhole })?.page;
  }
  if (hasMonthGrid(page) && all.length) {
    const words = [...bodies, ...(body ? [body] : [])].map(() => newHolder({ left: 0, top: 0, ...wordsBesideMonth }));
    const calm = calmMonth([...all, ...words], { layouts: inLookOf(page, layouts), random, recordOf });
    const chosen = calm?.photos.map((photo) => (words.some((each) => each === photo) ? undefined : photo));
    if (calm?.layout) return changeLayout(place, calm.layout, { chosen, body, measure, showsWhole: needsWhole })?.page;
  }
  const sizes = all.map(seenSize);
  const { portrait, landscape } = mixOf(sizes);
  // Existing body texts take portrait slots, a new body text takes a landscape slot.
  const search = {
    type: getLayoutType(project, page, side, product),
    portrait: portrait + bodies.length,
    landscape: landscape + (body ? 1 : 0),
    orElse: 'same-count',
  } as const;
  const found = [inLookOf(page, layouts), layouts].flatMap((offered) =>
    [true, false].map((defaultOnly) => searchLayouts(offered, { ...search, defaultOnly })),
  );
  const suitable = found.find(({ length }) => length) ?? [];
  const isFront = page.kind === 'cover' && side === 'right';
  const titled = isFront ? withTitlePlace(suitable) : forTexts(place, suitable);
  const layout = pickLayout(showingHeads(roomy(titled), all), sizes, random);
  return layout && changeLayout(place, layout, { add, body, measure, showsWhole: needsWhole })?.page;
}
