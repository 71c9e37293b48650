import { looksLike, type PhotoAnalysis } from '#web/document/photo-analysis';
import type { PhotoRecord } from '#web/document/photo-record';

/** A photo without a date is a double only of its own stored file: cameras use the same names again. */
export const sameness = ({ imageName, imageDate, Image }: PhotoRecord): string =>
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

/** Photos that show nearly the same as a sharper or larger one of them. Those that have to stay count as the best. */
export function alikeIn(
  photos: readonly PhotoRecord[],
  known: ReadonlyMap<string, PhotoAnalysis>,
  mustStay: (image: string) => boolean,
): readonly PhotoRecord[] {
  const worth = ({ Image, width, height }: PhotoRecord) =>
    mustStay(Image) ? Infinity : (known.get(Image)?.sharpness ?? 0) * width * height;
  const kept: PhotoRecord[] = [];
  for (const photo of photos.toSorted((one, other) => worth(other) - worth(one) || 0)) {
    const isAlike = kept.some(({ Image }) => looksLike(known.get(Image), known.get(photo.Image)));
    if (mustStay(photo.Image) || !isAlike) kept.push(photo);
  }
  return photos.filter((photo) => !kept.includes(photo));
}

/** Photos that are there more than once, but for the first of each. */
export const surplusIn = (photos: readonly PhotoRecord[]): PhotoRecord[] =>
  doublesIn(photos).flatMap(([, ...others]) => others);
