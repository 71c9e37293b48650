import type { PhotoRecord } from '#web/document/photo-record';

/** The ticked photos by their `Image`, in the order in which they were ticked. */
export type Selected = ReadonlyMap<string, PhotoRecord>;

export const selectionOf = (photos: readonly PhotoRecord[]): Selected =>
  new Map(photos.map((photo) => [photo.Image, photo]));

/** Ticks or unticks photos. If one of them must stay ticked, nothing changes and the same selection is returned. */
export function tick(
  selected: Selected,
  photos: readonly PhotoRecord[],
  isTicked: boolean,
  mustStay: (image: string) => boolean = () => false,
): Selected {
  const changing = photos.filter(({ Image }) => selected.has(Image) !== isTicked);
  if (!changing.length || (!isTicked && changing.some(({ Image }) => mustStay(Image)))) return selected;
  const next = new Map(selected);
  for (const photo of changing) {
    if (isTicked) next.set(photo.Image, photo);
    else next.delete(photo.Image);
  }
  return next;
}

/** Returns the photos from the previously clicked one to the one clicked now, in the order of the list. */
export function rangeOf(shown: readonly PhotoRecord[], anchor: string | undefined, clicked: string): PhotoRecord[] {
  const places = [anchor, clicked].map((image) => shown.findIndex((photo) => photo.Image === image));
  if (places.includes(-1)) return [];
  const [first, last] = places.toSorted((a, b) => a - b) as [number, number];
  return shown.slice(first, last + 1);
}

/** Returns the same range without the photo clicked now, because its own click has ticked it. */
export const between = (...[shown, anchor, clicked]: Parameters<typeof rangeOf>): PhotoRecord[] =>
  rangeOf(shown, anchor, clicked).filter(({ Image }) => Image !== clicked);

export type Ticked = 'none' | 'some' | 'all';

/** Returns the state of the checkbox that ticks all of these photos. */
export function tickedOf(selected: Selected, photos: readonly PhotoRecord[]): Ticked {
  const count = photos.filter(({ Image }) => selected.has(Image)).length;
  if (!count) return 'none';
  return count === photos.length ? 'all' : 'some';
}
