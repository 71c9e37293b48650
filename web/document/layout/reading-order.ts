import type { LayoutElement } from '#web/api/records/layout';
import type { Box } from '../project';

/**
 * Sorts boxes as people read them: row by row, and within a row from left to right. Where no row ends, as beside a high
 * photo, the boxes below each other are read before those to their right. Boxes that overlap keep their order.
 */
export function inReadingOrder<T>(items: readonly T[], boxOf: (item: T) => Box): readonly T[] {
  if (items.length < 2) return items;
  const down = (item: T): Reach => [boxOf(item).top, boxOf(item).height];
  const across = (item: T): Reach => [boxOf(item).left, boxOf(item).width];
  const rows = divided(items, down);
  const parts = rows.length > 1 ? rows : divided(items, across);
  return parts.length > 1 ? parts.flatMap((part) => inReadingOrder(part, boxOf)) : items;
}

type Reach = readonly [start: number, length: number];

/** Boxes still count as separate if they overlap by this share of their length. */
const OVERLAP = 0.25;

/** Divides items where a line can be drawn between them. Each part keeps the items' order. */
function divided<T>(items: readonly T[], reachOf: (item: T) => Reach): readonly (readonly T[])[] {
  const parts: T[][] = [];
  let end = -Infinity;
  for (const item of items.toSorted((one, other) => reachOf(one)[0] - reachOf(other)[0])) {
    const [start, length] = reachOf(item);
    const part = start + OVERLAP * length <= end && parts.at(-1);
    if (part) part.push(item);
    else parts.push([item]);
    end = Math.max(end, start + length);
  }
  return parts.map((part) => items.filter((item) => part.includes(item)));
}

/** Sorts holders in reading order, and those that lie on top of each other by their upper edge. */
export const sortImageObjects = <T extends Box>(holders: readonly T[]): readonly T[] =>
  inReadingOrder(
    holders.toSorted((one, other) => one.top - other.top || one.left - other.left),
    (holder) => holder,
  );

/** Lists the places for photos in reading order, before all other elements of a layout. */
export function withPhotosInOrder(elements: readonly LayoutElement[]): readonly LayoutElement[] {
  const photos = elements.filter(({ type }) => type === 'image');
  const others = elements.filter(({ type }) => type !== 'image');
  return [...inReadingOrder(photos, ({ x, y, w, h }) => ({ left: x, top: y, width: w, height: h })), ...others];
}
