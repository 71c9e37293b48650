import { withObjectsOf } from '../changes';
import { type Box, isLocked, type Page, type PageObject, POINT } from '../project';
import { textRoleOf } from '../texts/text-roles';
import { resizeHolder } from './placement';

/** The distance between an object and the neighbours that made room for it. */
const GAP = 5 * POINT;
/** Smallest size of a neighbour, in centimetres. One that would become smaller stays under the object. */
const LEAST = 1;

/**
 * Makes room for a resized object: photos and body texts that it covers shrink on the side from which it came. All of
 * them shrink in the direction of the resizing. If that was diagonal, the direction is the one in which the first
 * neighbour has to shrink less. What the object already covered stays, such as the photo under its caption.
 */
export function pushNeighbours(page: Page, before: PageObject, after: PageObject): Page {
  let across = after.width === before.width ? false : after.height === before.height ? true : undefined;
  const objects = page.objects.map((neighbour) => {
    if (neighbour.elementId === after.elementId || !givesWay(neighbour) || overlapOf(before, neighbour))
      return neighbour;
    const overlap = overlapOf(after, neighbour);
    if (!overlap) return neighbour;
    across ??= overlap.width < overlap.height;
    const [start, size] = across ? (['left', 'width'] as const) : (['top', 'height'] as const);
    const lost = overlap[size] + GAP;
    const rest = { width: neighbour.width, height: neighbour.height, [size]: neighbour[size] - lost };
    if (rest[size] < LEAST) return neighbour;
    const smaller =
      neighbour.elementType === 'image' ? resizeHolder(neighbour, rest.width, rest.height) : { ...neighbour, ...rest };
    return after[start] < neighbour[start] ? { ...smaller, [start]: neighbour[start] + lost } : smaller;
  });
  return withObjectsOf(page, objects);
}

function givesWay(object: PageObject): boolean {
  if (isLocked(object) || object.angle) return false;
  return object.elementType === 'image' || (object.elementType === 'text' && textRoleOf(object) === 'body');
}

export function overlapOf(one: Box, other: Box): Box | undefined {
  const [left, top] = [Math.max(one.left, other.left), Math.max(one.top, other.top)];
  const width = Math.min(one.left + one.width, other.left + other.width) - left;
  const height = Math.min(one.top + one.height, other.top + other.height) - top;
  return width > 0 && height > 0 ? { left, top, width, height } : undefined;
}
