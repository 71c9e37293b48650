import type { Size } from '../../../project';
import type { Layout } from '../../layout-index';
import { around, type PhotoPlace, shapeOf } from './layout-shapes';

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

/**
 * Makes the place for a single photo square, because layouts only have places for landscape and portrait photos. It
 * stays as large as it was if `frame` has room for it. Without a `frame`, it doesn't reach beyond its former edges.
 */
export function inSquare(layout: Layout, frame?: Size): Layout {
  const [place, further] = shapeOf(layout).places;
  if (!place || further || (frame && layout.elements.length > 1)) return layout;
  const room = frame ?? place;
  const side = Math.min(Math.sqrt(place.width * place.height), room.width, room.height);
  const box = { x: place.x + (place.width - side) / 2, y: place.y + (place.height - side) / 2, w: side, h: side };
  return { ...layout, elements: layout.elements.map((each) => (each.type === 'image' ? { ...each, ...box } : each)) };
}

/** Whether a photo is square, apart from a few pixels. */
export const isSquare = ({ width, height }: Size): boolean => Math.abs(width - height) < 0.05 * height;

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
