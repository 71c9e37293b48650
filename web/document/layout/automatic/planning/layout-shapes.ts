import type { LayoutElement } from '#web/api/records/layout';
import type { Box, Size } from '../../../project';
import { matchPhotos } from '../../fill-slots';
import type { Layout, LayoutIndex } from '../../layout-index';
import { isPortrait } from '../../search';

/** The properties of layouts that the planner needs, calculated once per layout, in the layout's centimetres. */

export type PhotoPlace = Size & { readonly x: number; readonly y: number };

export interface Shape {
  readonly places: readonly PhotoPlace[];
  /** Indexes of the places, largest first. Places of nearly the same size keep their order, and so do their photos. */
  readonly largest: readonly number[];
  /** The heights at which photos begin and end. Two facing pages look like one if they share these lines. */
  readonly rows: readonly number[];
  /** The cost of free corners and of small photos that stand alone. */
  readonly gaps: number;
}

/** The cost of a corner that none of several photos reaches. It looks as if a photo were missing. */
const FREE_CORNER = { topLeft: 2.5, topRight: 2, below: 1.6, even: 0.4 };
const LONE_PHOTO = 1.6;

const shapes = new WeakMap<Layout, Shape>();

export function shapeOf(layout: Layout): Shape {
  const shape = shapes.get(layout) ?? findShape(layout);
  shapes.set(layout, shape);
  return shape;
}

function findShape({ elements }: Layout): Shape {
  const places = elements
    .filter(({ type }) => type === 'image')
    .map(({ x, y, w, h }) => ({ x, y, width: w, height: h }));
  const ends = places.flatMap(({ y, height }) => [Math.round(y), Math.round(y + height)]);
  const sizes = places.map(({ width, height }) => Math.round(Math.log(width * height) * 4));
  const largest = [...places.keys()].toSorted((one, other) => sizes[other]! - sizes[one]!);
  return { places, largest, rows: [...new Set(ends)], gaps: places.length > 1 ? gapsAmong(places) : 0 };
}

function gapsAmong(places: readonly PhotoPlace[]): number {
  const all = around(places);
  const [right, bottom] = [all.x + all.width, all.y + all.height];
  const reaches = (x: number, y: number) =>
    places.some(
      (place) =>
        isNear(x === all.x ? place.x : place.x + place.width, x) &&
        isNear(y === all.y ? place.y : place.y + place.height, y),
    );
  const [topLeft, topRight] = [!reaches(all.x, all.y), !reaches(right, all.y)];
  const [left, other] = [!reaches(all.x, bottom), !reaches(right, bottom)];
  // If there are free corners on both sides, the photos look centred and nothing seems to be missing.
  const isEven = (topLeft === topRight && left === other) || (topLeft === left && topRight === other);
  const corners =
    (isEven ? FREE_CORNER.even : 1) *
    (Number(topLeft) * FREE_CORNER.topLeft +
      Number(topRight) * FREE_CORNER.topRight +
      (Number(left) + Number(other)) * FREE_CORNER.below);
  const isLone = (place: PhotoPlace) =>
    place.width < 0.6 * all.width &&
    places.every((other) => other === place || other.y >= place.y + place.height || other.y + other.height <= place.y);
  return corners + places.filter(isLone).length * LONE_PHOTO;
}

const isNear = (one: number, other: number): boolean => Math.abs(one - other) < 0.2;

function around(places: readonly PhotoPlace[]): PhotoPlace {
  const [x, y] = [Math.min(...places.map((place) => place.x)), Math.min(...places.map((place) => place.y))];
  const right = Math.max(...places.map((place) => place.x + place.width));
  const bottom = Math.max(...places.map((place) => place.y + place.height));
  return { x, y, width: right - x, height: bottom - y };
}

/** Whether a layout has a single photo that covers the whole page, including its bleed. */
export function fillsPage({ elements, page: { w, h, b } }: Layout): boolean {
  const [photo] = elements;
  return elements.length === 1 && photo!.type === 'image' && photo!.w > w + b && photo!.h > h + b;
}

/** The area within the margins that the default layouts use for photos. */
export function frameOf({ all }: LayoutIndex): PhotoPlace {
  const automatic = all.filter((layout) => layout.isDefault && layout.layoutType === 'page' && !fillsPage(layout));
  const places = automatic.flatMap((layout) => shapeOf(layout).places);
  return places.length ? around(places) : { x: 0, y: 0, width: 1, height: 1 };
}

/** Whether a layout that isn't used by default looks calm, too: without text or gaps, and within the margins. */
export const isEven = (layout: Layout, frame: PhotoPlace): boolean =>
  !layout.isDefault &&
  !layout.textCount &&
  layout.elements.length === layout.photoCount &&
  !shapeOf(layout).gaps &&
  isInside(around(shapeOf(layout).places), frame);

const isInside = (inner: PhotoPlace, outer: PhotoPlace): boolean =>
  inner.x > outer.x - 0.1 &&
  inner.y > outer.y - 0.1 &&
  inner.x + inner.width < outer.x + outer.width + 0.1 &&
  inner.y + inner.height < outer.y + outer.height + 0.1;

/** The height that the maker's mark takes on the last page, in centimetres. */
const MARK = 2.5;
const raised = new WeakMap<Layout, Layout>();

/** Adapts a layout to a page with the maker's mark, so that its photos end above the mark. */
export function aboveMark(layout: Layout): Layout {
  const known = raised.get(layout) ?? raise(layout);
  raised.set(layout, known);
  return known;
}

function raise(layout: Layout): Layout {
  const { page, elements } = layout;
  const { y: top, height } = around(shapeOf(layout).places);
  const room = page.b + page.h - MARK - top;
  if (height <= room) return layout;
  const share = room / height;
  return {
    ...layout,
    elements: elements.map((element) => ({ ...element, y: top + (element.y - top) * share, h: element.h * share })),
  };
}

const centred = new WeakMap<Layout, Layout>();

/**
 * Centres each photo in the space that the others leave, and all photos together on the page. White on only one side
 * looks as if something were missing.
 */
export function inMiddle(layout: Layout): Layout {
  const known = centred.get(layout) ?? centre(layout);
  centred.set(layout, known);
  return known;
}

function centre(layout: Layout): Layout {
  const { page, elements } = layout;
  if (elements.some(({ type }) => type !== 'image')) return layout;
  const places = [...shapeOf(layout).places];
  const all = around(places);
  places.forEach((place, index) => {
    const others = places.toSpliced(index, 1);
    const x = place.x + toMiddle(across(place), others.filter(overlapping(down, place)).map(across), across(all));
    const moved = { ...place, x };
    const y = place.y + toMiddle(down(place), others.filter(overlapping(across, moved)).map(down), down(all));
    places[index] = { ...moved, y };
  });
  const { x: left, y: top, width, height } = around(places);
  const [aside, lower] = [page.b + (page.w - width) / 2 - left, page.b + (page.h - height) / 2 - top];
  const moved = (index: number) => ({ x: places[index]!.x + aside, y: places[index]!.y + lower });
  return { ...layout, elements: elements.map((each, index) => ({ ...each, ...moved(index) })) };
}

type Reach = readonly [from: number, to: number];
const across = ({ x, width }: PhotoPlace): Reach => [x, x + width];
const down = ({ y, height }: PhotoPlace): Reach => [y, y + height];

/** Returns a test for places that overlap this one in the given direction. */
const overlapping = (reach: (place: PhotoPlace) => Reach, place: PhotoPlace) => {
  const [from, to] = reach(place);
  return (other: PhotoPlace): boolean => reach(other)[0] < to && reach(other)[1] > from;
};

/** A smaller distance than this is a normal gap between neighbouring photos. */
const GAP = 0.8;

/** The distance from a place to the middle of the space between its neighbours. */
function toMiddle([from, to]: Reach, others: readonly Reach[], [start, end]: Reach): number {
  const before = from - Math.max(start, ...others.flatMap(([first, last]) => (first < from ? last : [])));
  const after = Math.min(end, ...others.flatMap(([first, last]) => (last > to ? first : []))) - to;
  return ((after < GAP ? 0 : after) - (before < GAP ? 0 : before)) / 2;
}

/** Photos are enlarged by up to this factor to fill the space: a small loss looks better than a strip of white. */
const STRIP = 1.2;

/** The largest share that a photo may lose when it covers a whole page or lies across the fold. */
export const MOST_CUT = 0.35;

/** What the pages of a calendar have in common: the area for photos, and the places of the months in layouts. */
export interface MonthFrame {
  readonly area: PhotoPlace;
  readonly months: readonly LayoutElement[];
}

export function monthFrameOf(layouts: LayoutIndex): MonthFrame {
  const largest = layouts.all
    .filter(({ isDefault, layoutType }) => isDefault && layoutType === 'page')
    .toSorted((one, other) => coveredBy(other) - coveredBy(one))[0];
  return { area: frameOf(layouts), months: largest ? monthsOf(largest) : [] };
}

const monthsOf = ({ elements }: Layout): readonly LayoutElement[] => elements.filter(({ type }) => type === 'Grid');

const coveredBy = (layout: Layout): number =>
  shapeOf(layout).places.reduce((sum, { width, height }) => sum + width * height, 0);

/**
 * Enlarges the photos of a layout, given in the order of its places, as far as the area beside the month allows without
 * cutting much off. Several photos never shrink. A single photo that can't fill the area gets a margin on all sides,
 * and is about as wide as in other months.
 */
export function enlarged(layout: Layout, photos: readonly Size[], frame: MonthFrame): Layout {
  const large = reaching(layout, photos, frame);
  const { area } = frame;
  const [place, further] = shapeOf(large).places;
  if (!place || further) return large;
  const isNarrow = place.width < MOST_OF * area.width;
  if (!isNarrow && place.height > MOST_OF * area.height) return large;
  const margin = MARGIN * area.height;
  const room = { width: area.width - 2 * margin, height: area.height - margin };
  const ratio = Math.min(place.width / place.height, isNarrow ? UPRIGHT : Infinity);
  const w = Math.min(room.width, room.height * ratio);
  const h = w / ratio;
  const box = { x: area.x + (area.width - w) / 2, y: area.y + margin + (room.height - h) / 2, w, h };
  return { ...large, elements: large.elements.map((each) => (each.type === 'image' ? { ...each, ...box } : each)) };
}
/** A photo that is at least this long, relative to the area, fills it. */
const MOST_OF = 0.9;
/** The margin around a photo that can't fill the area, relative to the area's height. */
const MARGIN = 0.08;
/** Largest width of a narrow photo, relative to its height. A wider place would cut too much off a portrait photo. */
const UPRIGHT = 1;

function reaching(layout: Layout, photos: readonly Size[], { area, months }: MonthFrame): Layout {
  const { places } = shapeOf(layout);
  const all = around(places);
  // How much more in width than in height each place has to grow to show its whole photo.
  const whole = places.map(({ width, height }, at) => (photos[at]!.width * height) / (photos[at]!.height * width));
  const [least, most] = [Math.max(...whole) * (1 - MOST_CUT), Math.min(...whole) / (1 - MOST_CUT)];
  const [wider, higher] = [area.width / all.width, area.height / all.height];
  const change = least > most ? 1 : Math.min(Math.max(wider / higher, least), most);
  const smallest = places.length > 1 ? 1 : 0;
  const grown = (largest: number, by: number) => (largest < STRIP * by ? largest : Math.max(by, smallest));
  const [across, down] = [grown(wider, higher * change), grown(higher, wider / change)];
  const left = area.x + (area.width - all.width * across) / 2;
  const placed = ({ x, y, w, h }: LayoutElement) => ({
    x: left + (x - all.x) * across,
    y: area.y + (y - all.y) * down,
    w: w * across,
    h: h * down,
  });
  const own = monthsOf(layout);
  const elements = layout.elements.map((each) => {
    if (each.type === 'image') return { ...each, ...placed(each) };
    const month = months[own.indexOf(each)];
    return month ? { ...each, x: month.x, y: month.y, w: month.w, h: month.h } : each;
  });
  return { ...layout, elements };
}

/** Chooses the layout for a calendar page that shows the most of these photos beside the month. */
export function besideMonth(
  layouts: readonly Layout[],
  photos: readonly Size[],
  frame: MonthFrame,
): Layout | undefined {
  const large = layouts.map((layout) => {
    const { places } = shapeOf(layout);
    const chosen = matchPhotos(places, photos).flatMap((photo) => photos[photo ?? -1] ?? []);
    if (chosen.length < places.length) return { layout, shown: 0 };
    const larger = enlarged(layout, chosen, frame);
    const shown = shapeOf(larger).places.map(({ width, height }, at) => {
      const change = (width * chosen[at]!.height) / (height * chosen[at]!.width);
      return width * height * Math.min(change, 1 / change);
    });
    return { layout: larger, shown: shown.reduce((sum, each) => sum + each, 0) };
  });
  return large.toSorted((one, other) => other.shown - one.shown)[0]?.layout;
}

/**
 * Layouts with an uncropped landscape photo across the fold: as high as the page, in the middle of the spread or at an
 * outer edge, or a panorama as wide as both pages. A photo that nearly fills both pages fills them completely.
 */
export function wholeAcross(photo: Size, { page }: Layout): readonly Layout[] {
  const both = { width: 2 * (page.w + page.b), height: page.h + 2 * page.b };
  const width = (both.height * photo.width) / photo.height;
  const free = both.width - width;
  if (Math.max(width / both.width, both.width / width) < STRIP) return [onePhoto(page, { x: 0, y: 0, ...both }, true)];
  if (free > 0) return [free / 2, free, 0].map((x) => onePhoto(page, { x, y: 0, width, height: both.height }, true));
  const height = (both.width * photo.height) / photo.width;
  return [onePhoto(page, { x: 0, y: (both.height - height) / 2, width: both.width, height }, true)];
}

/** The position of the fold in a photo across it, relative to the photo's width. */
export function foldPosition(layout: Layout): number {
  const { x, width } = shapeOf(layout).places[0]!;
  return (layout.page.w + layout.page.b - x) / width;
}

/** The share of a photo on each side of the fold that is hard to see. */
const FOLD = 0.02;

/** Whether the fold goes through a head in a photo that lies across it. */
export function hidesHead(layout: Layout, faces: readonly Box[]): boolean {
  const fold = foldPosition(layout);
  return faces.some(({ left, width }) => left < fold + FOLD && left + width > fold - FOLD);
}

/**
 * A layout with an uncropped portrait photo at the outer edge, as high as the page. Undefined if the photo would fill
 * the page or be a narrow stripe.
 */
export function toOuterEdge(photo: Size, { page }: Layout, side: 'left' | 'right'): Layout | undefined {
  const height = page.h + 2 * page.b;
  const width = (height * photo.width) / photo.height;
  const x = side === 'left' ? 0 : page.w + 2 * page.b - width;
  return width < page.w * 0.85 && width > page.w * 0.7 ? onePhoto(page, { x, y: 0, width, height }, false) : undefined;
}

const onePhoto = (page: Layout['page'], { x, y, width, height }: PhotoPlace, isAcross: boolean): Layout => ({
  ID: '',
  layoutType: 'page',
  photoCount: 1,
  textCount: 0,
  isDefault: false,
  isUniversal: false,
  isAcross,
  page,
  ...(isPortrait({ width, height }) ? { lCounter: 0, pCounter: 1 } : { lCounter: 1, pCounter: 0 }),
  elements: [{ type: 'image', x, y, w: width, h: height, r: 0, zIndex: 1 }],
});
