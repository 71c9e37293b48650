import { looksLike, type PhotoAnalysis } from '#web/document/photo-analysis';
import type { PhotoRecord } from '#web/document/photo-record';

/**
 * Whether so many photos of one second were probably scanned or converted, so that the date says nothing. Dates that
 * were entered by hand have a full hour. Only a camera's tags, which the library doesn't load, say more.
 */
const isTooMany = (names: ReadonlySet<string>, date: string): boolean => names.size > (date.endsWith(':00:00') ? 1 : 5);

/**
 * Returns the key that duplicates of a photo share. A photo without a date of its own only matches its own stored file,
 * because cameras and scanners reuse file names.
 */
export function duplicateKeys(photos: readonly PhotoRecord[]): (photo: PhotoRecord) => string {
  const names = new Map<string, Set<string>>();
  for (const { imageDate, imageName } of photos)
    names.set(imageDate, (names.get(imageDate) ?? new Set()).add(imageName));
  const isTaken = ({ exif, imageDate }: PhotoRecord) =>
    !!exif?.['ExposureTime'] || (!!imageDate && !isTooMany(names.get(imageDate) ?? new Set(), imageDate));
  return (photo) => (isTaken(photo) ? `${photo.imageDate} ${photo.imageName}` : photo.Image);
}

/** Returns the photos of a day that exist more than once, each grouped with its duplicates, in their original order. */
export function doublesIn(photos: readonly PhotoRecord[]): PhotoRecord[][] {
  const sets = new Map<string, PhotoRecord[]>();
  const keyOf = duplicateKeys(photos);
  for (const photo of photos) {
    const key = keyOf(photo);
    const set = sets.get(key);
    if (set) set.push(photo);
    else sets.set(key, [photo]);
  }
  return [...sets.values()].filter(({ length }) => length > 1);
}

/**
 * Returns the photos that look nearly the same as a sharper or larger one of the list. Photos that must stay count as
 * the best.
 */
export function similarPhotos(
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

/** Returns those photos that look nearly the same as one of the similar ones, including the similar ones themselves. */
export const withOriginals = (
  similar: readonly PhotoRecord[],
  photos: readonly PhotoRecord[],
  known: ReadonlyMap<string, PhotoAnalysis>,
): readonly PhotoRecord[] =>
  photos.filter((photo) => similar.some(({ Image }) => looksLike(known.get(Image), known.get(photo.Image))));

/** Returns all duplicates except the favourites and those that must stay, or the first photo of a set without any. */
export const surplusPhotos = (photos: readonly PhotoRecord[], mustStay: ReadonlySet<string>): PhotoRecord[] =>
  doublesIn(photos).flatMap((set) => {
    const others = set.filter(({ isFavourite, Image }) => !isFavourite && !mustStay.has(Image));
    return others.length < set.length ? others : others.slice(1);
  });
