import type { LayoutElement } from '#web/api/records/layout';
import type { Box, Size } from '../../../project';
import { matchPhotos } from '../../fill-slots';
import type { Layout, LayoutIndex } from '../../layout-index';
import { isPortrait } from '../../search';

/** What the planner has to know of a layout, worked out once. All lengths are the layout's own centimetres. */

export type PhotoPlace = Size & { readonly x: number; readonly y: number };

export interface Shape {
  readonly places: readonly PhotoPlace[];
  /** The largest place first, each as its number; those of nearly one size stay in their order, and so do their photos. */
  readonly largest: readonly number[];
  /** Where photos end: two pages look like one when they share these lines. */
  readonly rows: readonly number[];
  /** What its free corners and small lone photos cost. */
  readonly gaps: number;
}

/** The weight of a corner among several photos that none of them reaches: it reads as a missing one. */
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
  // What stands in the middle has free corners on both sides, and nothing seems to be missing.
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

/** One photo that reaches over all edges of the page. */
export function fillsPage({ elements, page: { w, h, b } }: Layout): boolean {
  const [photo] = elements;
  return elements.length === 1 && photo!.type === 'image' && photo!.w > w + b && photo!.h > h + b;
}

/** The area between their margins that automatic pages use. */
export function frameOf({ all }: LayoutIndex): PhotoPlace {
  const automatic = all.filter((layout) => layout.isDefault && layout.layoutType === 'page' && !fillsPage(layout));
  const places = automatic.flatMap((layout) => shapeOf(layout).places);
  return places.length ? around(places) : { x: 0, y: 0, width: 1, height: 1 };
}

/** Layouts beside the automatic ones that show the same photos calmly, inside the margins and without a gap. */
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

/** How much of the last page's height is the maker's mark's. */
const MARK = 2.5;
const raised = new WeakMap<Layout, Layout>();

/** The layout for a page with the maker's mark, whose photos end above it. */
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
 * The layout with each photo in the middle of the room that the others leave it, and all of them in the middle of the page:
 * white on one side only looks as if something were missing.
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
    const x = place.x + toMiddle(across(place), others.filter(meeting(down, place)).map(across), across(all));
    const moved = { ...place, x };
    const y = place.y + toMiddle(down(place), others.filter(meeting(across, moved)).map(down), down(all));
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

/** Whether places lie beside one another, or above one another. */
const meeting = (reach: (place: PhotoPlace) => Reach, place: PhotoPlace) => {
  const [from, to] = reach(place);
  return (other: PhotoPlace): boolean => reach(other)[0] < to && reach(other)[1] > from;
};

/** Between neighbours there is less than this. */
const GAP = 0.8;

/** How far it is from a place to the middle between its neighbours. */
function toMiddle([from, to]: Reach, others: readonly Reach[], [start, end]: Reach): number {
  const before = from - Math.max(start, ...others.flatMap(([first, last]) => (first < from ? last : [])));
  const after = Math.min(end, ...others.flatMap(([first, last]) => (last > to ? first : []))) - to;
  return ((after < GAP ? 0 : after) - (before < GAP ? 0 : before)) / 2;
}

/** Rather a little more cut off than a narrow strip of white. */
const STRIP = 1.2;

/** A photo that loses more isn't shown over all edges or across the fold. */
export const MOST_CUT = 0.35;

/** What calendars' pages have in common: the room for their photos, and where their months stand if layouts have them. */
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
 * The layout with its photos at the top of the room beside the month, as large as they can be there without one of them
 * losing much. They are in the order of its places. Several that fill more stay as they are. One alone that leaves white on two
 * sides has some all around, and isn't wider in one month than in another.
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
/** What is nearly as long as the room fills it. */
const MOST_OF = 0.9;
/** White around a photo that can't fill the room, by the room's height. */
const MARGIN = 0.08;
/** Width of such a photo, in its heights: a square one is whole, and people on an upright one keep more than their heads. */
const UPRIGHT = 1;

function reaching(layout: Layout, photos: readonly Size[], { area, months }: MonthFrame): Layout {
  const { places } = shapeOf(layout);
  const all = around(places);
  // So much more than in height each place has to grow in width to show its photo whole.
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

/** The layout for a calendar's page that shows most of these photos beside its month. */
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
 * A lying photo over the fold, uncut: as high as the page, in the middle of the spread or at one of its outer edges, or a
 * panorama as wide as both pages. One that nearly fills them does so.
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

/** Where the fold lies in a photo across it, as a part of the photo's width. */
export function foldIn(layout: Layout): number {
  const { x, width } = shapeOf(layout).places[0]!;
  return (layout.page.w + layout.page.b - x) / width;
}

/** The share of a photo on each side of the fold that nobody sees well. */
const FOLD = 0.02;

/** Whether a head lies in the fold, where a photo lies across it. */
export function hidesHead(layout: Layout, faces: readonly Box[]): boolean {
  const fold = foldIn(layout);
  return faces.some(({ left, width }) => left < fold + FOLD && left + width > fold - FOLD);
}

/** An upright photo as high as the page, uncut, at its outer edge. Nothing where it fills the page, or would be a stripe. */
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
