import type { LayoutElement } from '#web/api/records/layout';
import { bleedOf } from '../../../product-rules';
import type { Box, Size } from '../../../project';
import { bandsOf } from '../../../texts/text-roles';
import { matchPhotos, needsWhole, type Placeable, seenSize } from '../../fill-slots';
import type { Seen } from '../../heads';
import type { Layout, LayoutIndex } from '../../layout-index';
import { withMirrorImages } from '../../mirror-images';
import type { Place } from '../../page-side';
import { mixOf, searchLayouts } from '../../search';
import { slotsOn } from '../../slots';
import { misreadIn, MOST_CUT, shapeOf } from './layout-shapes';
import { lossOf } from './side-ways';

/** The costs by which a single page is rated. The lower their sum, the calmer the page looks. */
const COST = {
  /** Multiplied by the square of the white share, which is a gap in a picture, but room on a page with text. */
  white: { picture: 6, inside: 1, words: 1 },
  /** Multiplied by the square of the share that is cut off a photo. */
  cut: 13,
  /** Added for a photo that loses so much that nobody can tell what it was about. */
  cutMuch: 0.8,
  /** Multiplied by the distance of the photos from the middle of the page, relative to its sides. */
  aside: 4,
  /** For a text place without text. It looks as if something were missing. */
  noWords: 1,
  /** For a layout without a place for the page's text. */
  noRoom: 5,
  /** For a photo as small as a stamp. */
  tiny: 1,
  /** For two photos that the page shows in the wrong order. */
  misread: 0.8,
  /** For a layout that the shop doesn't use by default. */
  odd: 0.3,
} as const;

/** A photo needs at least this share of the page for its faces to be recognisable. */
const STAMP = 0.06;

/** What a page is for. `picture`: to look at. `inside`: photos inside a card. `words`: text beside the photos. */
export type PageUse = keyof typeof COST.white;

/** An arrangement of photos on a page. */
export interface CalmPage {
  readonly layout: Layout;
  /** In the order of the layout's places. */
  readonly photos: readonly Placeable[];
  readonly cost: number;
}

/**
 * Finds the calmest arrangement of photos on a single page, such as a card or mug: in one of the shop's layouts, or
 * side by side from edge to edge.
 */
export function calmPage(
  place: Place,
  photos: readonly Placeable[],
  layouts: LayoutIndex,
  use: PageUse = 'picture',
): CalmPage {
  const sizes = photos.map(seenSize);
  const offered = searchLayouts(layouts, { type: 'page', ...mixOf(sizes), orElse: 'same-count' });
  const ways = [
    ...offered
      .flatMap(withMirrorImages)
      .map((layout) => ({ layout, order: matchPhotos(placesOf(layout, place), sizes) })),
    ...inRows(place, sizes).map((layout) => ({ layout, order: [...sizes.keys()] })),
  ];
  return ways
    .map(({ layout, order }) => {
      const own = order.map((at) => photos[at!]!);
      const misread = COST.misread * misreadIn(shapeOf(layout), order);
      return { layout, photos: own, cost: misread + costOf(layout, place, own.map(seenSize), use) };
    })
    .reduce((calmest, way) => (way.cost < calmest.cost ? way : calmest));
}

const placesOf = (layout: Layout, { page, side, project, product }: Place) =>
  slotsOn(layout, page, side, project, product).filter(({ element }) => element.type === 'image');

function costOf(layout: Layout, place: Place, photos: readonly Seen[], use: PageUse): number {
  const { width, height } = place.page;
  let [shown, spoilt, x, y] = [0, 0, 0, 0];
  placesOf(layout, place).forEach((slot, index) => {
    const photo = photos[index]!;
    const loss = lossOf(photo, slot);
    // Some photos are shown whole, with gaps beside them.
    const isWhole = needsWhole(photo, photos.length, slot);
    const area = ((slot.width * slot.height) / (width * height)) * (isWhole ? 1 - loss : 1);
    if (!isWhole) spoilt += (COST.cut * loss ** 2 + (loss > MOST_CUT ? COST.cutMuch : 0)) / photos.length;
    if (area < STAMP) spoilt += COST.tiny;
    shown += area;
    x += area * (slot.left + slot.width / 2);
    y += area * (slot.top + slot.height / 2);
  });
  const cost =
    spoilt + COST.white[use] * Math.max(1 - shown, 0) ** 2 + shapeOf(layout).gaps + (layout.isDefault ? 0 : COST.odd);
  if (use === 'words') return cost + (layout.textCount ? 0 : COST.noRoom);
  const aside = Math.hypot(x / shown / width - 0.5, y / shown / height - 0.5);
  return cost + COST.aside * aside + (layout.textCount ? COST.noWords : 0);
}

/** Space between photos, relative to the page's shorter side. */
const GAP = 0.015;
/** The share that may be cut off a photo that can't fill its page, in order to show it larger. */
const LITTLE = 0.1;

type Cell = Pick<LayoutElement, 'x' | 'y' | 'w' | 'h'>;

/**
 * Creates layouts with the photos in rows or columns from edge to edge, in which all photos lose the same share. A
 * single photo that would lose too much stands in the middle of the page.
 */
function inRows(place: Place, photos: readonly Size[]): readonly Layout[] {
  const area = roomOn(place);
  const [first, more] = photos;
  const grids = first && !more && lossOf(first, area) > MOST_CUT ? [[inMiddle(first, area)]] : gridsOf(photos, area);
  return grids.map((cells) => layoutOf(cells, area));
}

/** The arrangement of photos on a single page as a layout, for pages that have none of the shop's layouts. */
export function arrangementOn(place: Place, holders: readonly Box[]): Layout {
  const room = roomOn(place);
  const cells = holders.map(({ left, top, width, height }) => ({ x: left, y: top - room.top, w: width, h: height }));
  return layoutOf(cells, room);
}

/** The part of a page for photos, between its heading and its footer. */
function roomOn({ page, side, project, product }: Place) {
  const bleed = bleedOf(page, project, product);
  const [top, below] = bandsOf(page, side, product, bleed);
  return { top, width: page.width, height: page.height - top - below, bleed };
}

function inMiddle(photo: Size, { width, height }: Size): Cell {
  const ratio = photo.width / photo.height;
  const w = Math.min(width, (height * ratio) / (1 - LITTLE));
  const h = Math.min(height, width / ratio / (1 - LITTLE));
  return { x: (width - w) / 2, y: (height - h) / 2, w, h };
}

/** All ways to divide the photos into rows or columns, without changing their order. */
function gridsOf(photos: readonly Size[], { width, height }: Size): readonly (readonly Cell[])[] {
  const gap = GAP * Math.min(width, height);
  return Array.from({ length: 2 ** (photos.length - 1) }, (_, breaks) => {
    const rows: Size[][] = [];
    photos.forEach((photo, at) => {
      if (!at || breaks & (1 << (at - 1))) rows.push([photo]);
      else rows.at(-1)!.push(photo);
    });
    const turned = rows.map((row) => row.map((photo) => ({ width: photo.height, height: photo.width })));
    const columns = cellsOf(turned, { width: height, height: width }, gap);
    return [cellsOf(rows, { width, height }, gap), columns.map(({ x, y, w, h }) => ({ x: y, y: x, w: h, h: w }))];
  }).flat();
}

function cellsOf(rows: readonly (readonly Size[])[], { width, height }: Size, gap: number): readonly Cell[] {
  const sum = (values: readonly number[]) => values.reduce((all, each) => all + each, 0);
  const ratios = rows.map((row) => row.map((photo) => photo.width / photo.height));
  const heights = ratios.map((row) => 1 / sum(row));
  const high = (height - (rows.length - 1) * gap) / sum(heights);
  return ratios.flatMap((row, line) => {
    const wide = (width - (row.length - 1) * gap) / sum(row);
    const y = sum(heights.slice(0, line)) * high + line * gap;
    return row.map((ratio, at) => {
      const x = sum(row.slice(0, at)) * wide + at * gap;
      return { x, y, w: ratio * wide, h: heights[line]! * high };
    });
  });
}

const layoutOf = (cells: readonly Cell[], { width, height, bleed }: ReturnType<typeof roomOn>): Layout => {
  const { landscape, portrait } = mixOf(cells.map(({ w, h }) => ({ width: w, height: h })));
  return {
    ID: '',
    layoutType: 'page',
    lCounter: landscape,
    pCounter: portrait,
    photoCount: cells.length,
    textCount: 0,
    isDefault: true,
    isUniversal: true,
    page: { w: width - 2 * bleed, h: height - 2 * bleed, b: bleed, s: 0, region: { x: 0, y: 0, w: 0, h: 0 } },
    elements: cells.map((cell) => ({ type: 'image', ...cell, r: 0, zIndex: 1 })),
  };
};
