import type { PhotoRecord } from '#web/document/photo-record';

export type SortBy = 'date' | 'name';

const keyOf = (photo: PhotoRecord, by: SortBy): string =>
  by === 'date' ? photo.imageDate : photo.imageName.toLocaleLowerCase();

const names = new Intl.Collator(undefined, { numeric: true });

const comparing = (by: SortBy) => (a: PhotoRecord, b: PhotoRecord) =>
  by === 'name'
    ? names.compare(keyOf(a, by), keyOf(b, by))
    : Number(keyOf(a, by) > keyOf(b, by)) - Number(keyOf(a, by) < keyOf(b, by));

/** Sorts photos by date taken or by name. If they already are in that order, reverses it. */
export function sorted(photos: readonly PhotoRecord[], by: SortBy): readonly PhotoRecord[] {
  const compare = comparing(by);
  const upwards = photos.toSorted(compare);
  return upwards.every((photo, index) => photo === photos[index]) ? photos.toSorted((a, b) => compare(b, a)) : upwards;
}

/** The usual order of an album: by date taken, and by name among photos of one second. */
export const inUsualOrder = (photos: readonly PhotoRecord[]): readonly PhotoRecord[] =>
  photos.toSorted((a, b) => comparing('date')(a, b) || comparing('name')(a, b));

export const isInUsualOrder = (photos: readonly PhotoRecord[]): boolean =>
  inUsualOrder(photos).every((photo, place) => photo === photos[place]);

/** Moves photos before the target, or behind it if they come from before it, following the direction of the drag. */
export function moved(
  photos: readonly PhotoRecord[],
  images: ReadonlySet<string>,
  target: string,
): readonly PhotoRecord[] {
  const moving = photos.filter(({ Image }) => images.has(Image));
  if (!moving.length || images.has(target)) return photos;
  const place = photos.findIndex(({ Image }) => Image === target);
  const isForward = photos.indexOf(moving[0]!) < place;
  const others = photos.filter(({ Image }) => !images.has(Image));
  const at = others.findIndex(({ Image }) => Image === target) + Number(isForward);
  return [...others.slice(0, at), ...moving, ...others.slice(at)];
}
