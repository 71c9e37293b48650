import type { Size } from '../../../project';
import type { Layout, LayoutIndex } from '../../layout-index';

/** The properties of layouts that the planner needs, calculated once per layout, in the layout's centimetres. */

export type PhotoPlace = Size & { readonly x: number; readonly y: number };

export interface Shape {
  readonly places: readonly PhotoPlace[];
  /**
   * The heights at which photos begin and end, from top to bottom. Two facing pages look like one if they share these
   * lines.
   */
  readonly rows: readonly number[];
  /** Identifies `rows`. */
  readonly lines: string;
  /** Pairs of places of which everybody looks at the first one first. */
  readonly sequences: readonly (readonly [first: number, second: number])[];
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
  const rows = [...new Set(ends)].toSorted((one, other) => one - other);
  return {
    places,
    rows,
    lines: rows.join(),
    sequences: sequencesOf(places),
    gaps: places.length > 1 ? gapsAmong(places) : 0,
  };
}

const sequencesOf = (places: readonly PhotoPlace[]): Shape['sequences'] =>
  places.flatMap((first, index) =>
    places.flatMap((second, other) => (index !== other && isReadFirst(first, second) ? [[index, other] as const] : [])),
  );

/** Whether a place begins neither lower nor further right than another one, apart from small differences. */
const isReadFirst = (first: PhotoPlace, second: PhotoPlace): boolean => {
  const [right, down] = [second.x - first.x, second.y - first.y];
  const [wide, high] = [Math.min(first.width, second.width) / 2, Math.min(first.height, second.height) / 2];
  return right > -wide && down > -high && (right > wide || down > high);
};

/** The number of pairs of photos that a layout shows in the wrong order, given each place's photo. */
export const misreadIn = ({ sequences }: Shape, chosen: readonly (number | undefined)[]): number =>
  sequences.filter(([first, second]) => chosen[first]! > chosen[second]!).length;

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

/** The area that all places cover together. */
export function around(places: readonly PhotoPlace[]): PhotoPlace {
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
export function photoFrameOf({ all }: LayoutIndex): PhotoPlace {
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

/** The largest share that a photo may lose when it covers a whole page or lies across the fold. */
export const MOST_CUT = 0.35;
