import type { LayoutElement } from '#web/api/records/layout';
import { hasMonthGrid } from '../months';
import type { Box, Size } from '../project';
import { isHeading } from '../texts/text-roles';
import { enlarged, largest, monthFrameOf, wordsBesideMonth } from './automatic/planning/beside-month';
import { aboveMark, inMiddle, inSquare, isSquare } from './automatic/planning/centred-photos';
import { around, misreadIn, photoFrameOf, type PhotoPlace, shapeOf } from './automatic/planning/layout-shapes';
import { matchPhotos, seenSize } from './fill-slots';
import { inLookOf, type Layout, type LayoutIndex } from './layout-index';
import { contentOf, type Place } from './page-side';
import { sortImageObjects, withPhotosInOrder } from './reading-order';
import { pickRandom } from './search';
import { layoutIdOf } from './sides';
import { slotsOn } from './slots';

const known = new WeakMap<Layout, readonly Layout[]>();

/**
 * A layout, followed by its mirror images. Only the places for photos are mirrored. There are no mirror images of
 * rotated photos, and of photos around a text or a month.
 */
export function withMirrorImages(layout: Layout): readonly Layout[] {
  const found = known.get(layout) ?? [layout, ...mirrorImages(layout)];
  known.set(layout, found);
  return found;
}

/** Picks a random layout, or that mirror image of it that shows the photos in their order. */
export function pickLayout(
  layouts: readonly Layout[],
  photos: readonly Size[],
  random: () => number,
): Layout | undefined {
  const layout = pickRandom(layouts, random);
  const misread = (each: Layout) => misreadIn(shapeOf(each), matchPhotos(shapeOf(each).places, photos));
  return layout && withMirrorImages(layout).reduce((best, each) => (misread(each) < misread(best) ? each : best));
}

/**
 * The layout that a side has, in the form in which its photos are arranged: the automatic design mirrors layouts,
 * enlarges the photos beside a month, centres those of a book and shows square ones whole.
 */
export function wornLayout(place: Place, layouts: LayoutIndex): Layout | undefined {
  const { project, page, side, product } = place;
  const layout = layouts.byId(layoutIdOf(page, side, product));
  if (!layout) return undefined;
  const { photos, emptyHolders, bodies } = contentOf(place);
  // A body text takes the place of a photo.
  const there = sortImageObjects([...photos, ...emptyHolders, ...bodies]);
  // The photos may not have made room for a new heading yet.
  const pages = [page, { ...page, objects: page.objects.filter((object) => !isHeading(object)) }];
  const distance = (each: Layout) =>
    Math.min(
      ...pages.map((shown) =>
        slotsOn(each, shown, side, project, product)
          .filter(({ element }) => element.type === 'image')
          .reduce((sum, slot, index) => sum + distanceBetween(slot, there[index] ?? slot), 0),
      ),
    );
  const frame =
    hasMonthGrid(page) && there.length === layout.photoCount && monthFrameOf(largest(inLookOf(page, layouts)));
  const sizes = there.map((each) => (each.elementType === 'text' ? wordsBesideMonth : seenSize(each)));
  const isSquareAlone = sizes.length === 1 && isSquare(sizes[0]!);
  const squared = (each: Layout) =>
    page.kind === 'cover' ? inSquare(each) : inSquare(inMiddle(each), photoFrameOf(layouts));
  const forms = withMirrorImages(layout).flatMap((each) => {
    if (frame) return [each, enlarged(each, sizes, frame)];
    const centred = [inMiddle(each), ...(isSquareAlone ? [squared(each)] : [])];
    return [each, ...centred, ...centred.map(aboveMark)];
  });
  return forms.reduce((best, each) => (distance(each) < distance(best) ? each : best));
}

const distanceBetween = (one: Box, other: Box): number =>
  (['left', 'top', 'width', 'height'] as const).reduce((sum, side) => sum + Math.abs(one[side] - other[side]), 0);

function mirrorImages(layout: Layout): readonly Layout[] {
  const photos = layout.elements.filter(({ type }) => type === 'image');
  const others = layout.elements.filter(({ type }) => type !== 'image');
  const all = around(shapeOf(layout).places);
  if (photos.length < 2 || photos.some(({ r }) => Number(r)) || others.some((other) => isOver(other, all))) return [];
  const across = (each: LayoutElement) => ({ ...each, x: 2 * all.x + all.width - each.x - each.w });
  const down = (each: LayoutElement) => ({ ...each, y: 2 * all.y + all.height - each.y - each.h });
  const seen = new Set([lookOf(photos)]);
  return [photos.map(across), photos.map(down)].flatMap((mirrored) => {
    const look = lookOf(mirrored);
    if (seen.has(look)) return [];
    seen.add(look);
    return { ...layout, elements: withPhotosInOrder([...mirrored, ...others]) };
  });
}

/** Identifies an arrangement, so that a symmetrical one isn't its own mirror image. */
const lookOf = (photos: readonly LayoutElement[]): string =>
  photos
    .map(({ x, y, w, h }) => [x, y, w, h].map((length) => Math.round(5 * length)).join(' '))
    .toSorted()
    .join();

const isOver = ({ x, y, w, h }: LayoutElement, all: PhotoPlace): boolean =>
  x < all.x + all.width && x + w > all.x && y < all.y + all.height && y + h > all.y;
