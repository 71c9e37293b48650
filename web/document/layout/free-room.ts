import type { PhotoRecord } from '../photo-record';
import { boundsOf } from '../placement/bounds';
import { overlapOf } from '../placement/push-neighbours';
import { type Box, isFilled, isLockedByCustomer, type Page, type Project, type Size } from '../project';

/** Distance of new photos from a locked one, in centimetres. */
const GAP = 0.5;

/** The largest part of an area that none of the boxes covers. Its size is zero if they cover everything. */
export function largestRoom(area: Box, taken: readonly Box[]): Box {
  const box = taken.find((each) => overlapOf(area, each));
  if (!box) return area;
  const others = taken.filter((each) => each !== box);
  const [right, bottom] = [area.left + area.width, area.top + area.height];
  const [end, foot] = [box.left + box.width, box.top + box.height];
  const rooms: readonly Box[] = [
    { ...area, height: Math.max(0, box.top - area.top) },
    { ...area, top: foot, height: Math.max(0, bottom - foot) },
    { ...area, width: Math.max(0, box.left - area.left) },
    { ...area, left: end, width: Math.max(0, right - end) },
  ];
  return rooms.reduce(
    (most, room) => {
      const free = sizeOf(room) > sizeOf(most) ? largestRoom(room, others) : most;
      return sizeOf(free) > sizeOf(most) ? free : most;
    },
    { ...area, width: 0, height: 0 },
  );
}

/** Whether enough of an area is left for photos. */
export const hasRoomFor = (room: Box, area: Box): boolean => sizeOf(room) > 0.1 * sizeOf(area);

const sizeOf = ({ width, height }: Size): number => width * height;

/**
 * The part of an area in which a layout may put photos, beside those that the customer has locked. A locked photo that
 * fills the area serves as its background, and the others lie on its middle.
 */
export function besideLocked(page: Page, area: Box): Box {
  const locked = lockedBoxes(page);
  if (!locked.length) return area;
  const room = largestRoom(
    area,
    locked.map((box) => grown(box, GAP)),
  );
  return hasRoomFor(room, area) ? room : grown(area, -Math.min(area.width, area.height) / 5);
}

const lockedBoxes = ({ objects }: Page): readonly Box[] =>
  objects.filter((object) => object.elementType === 'image' && isLockedByCustomer(object)).map(boundsOf);

/** Whether a locked photo covers more than a quarter of a place for another one. */
export const isTaken = (place: Box, page: Page): boolean =>
  lockedBoxes(page).some((box) => sizeOf(overlapOf(place, box) ?? { width: 0, height: 0 }) > sizeOf(place) / 4);

/** Leaves out the photos that the customer has locked on a page. They stay there, so no design places them again. */
export function withoutLocked(
  photos: readonly PhotoRecord[],
  { pages }: Pick<Project, 'pages'>,
): readonly PhotoRecord[] {
  const locked = pages.flatMap(({ objects }) =>
    objects.flatMap((object) => (isFilled(object) && isLockedByCustomer(object) ? object.currentImageName : [])),
  );
  return locked.length ? photos.filter(({ Image }) => !locked.includes(Image)) : photos;
}

export const grown = ({ left, top, width, height }: Box, by: number): Box => ({
  left: left - by,
  top: top - by,
  width: width + 2 * by,
  height: height + 2 * by,
});
