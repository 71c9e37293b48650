import type { PhotoRecord } from '#web/document/photo-record';

/** A photo without a date is a double only of its own stored file: cameras use the same names again. */
const sameness = ({ imageName, imageDate, Image }: PhotoRecord): string =>
  imageDate ? `${imageDate} ${imageName}` : Image;

/** Photos of one day that are there more than once, each with its doubles, in the order in which they stand. */
export function doublesIn(photos: readonly PhotoRecord[]): PhotoRecord[][] {
  const sets = new Map<string, PhotoRecord[]>();
  for (const photo of photos) {
    const key = sameness(photo);
    const set = sets.get(key);
    if (set) set.push(photo);
    else sets.set(key, [photo]);
  }
  return [...sets.values()].filter(({ length }) => length > 1);
}

/** All but the first of each. */
export const surplusIn = (photos: readonly PhotoRecord[]): PhotoRecord[] =>
  doublesIn(photos).flatMap(([, ...others]) => others);
