import type { PhotoAnalysis } from '../../photo-analysis';
import type { PhotoRecord } from '../../photo-record';

/** What a photo is worth beside those of the same moment. */
export interface PhotoWorth {
  /** The best shot of a moment that was photographed again and again, or one that the customer marked. */
  readonly isHigh: boolean;
  /** Nearly the same picture as a better one. */
  readonly isExtra: boolean;
}

/** Shots within so many seconds show the same moment. */
const MOMENT = 12;

/** Photos of one moment, each as its place in the list. Only neighbours belong together. */
export function momentsOf(photos: readonly PhotoRecord[]): readonly (readonly number[])[] {
  const moments: number[][] = [];
  photos.forEach((photo, index) => {
    const before = photos[index - 1];
    const isSame = before && before.imageDate && secondsBetween(before, photo) <= MOMENT;
    if (isSame) moments.at(-1)!.push(index);
    else moments.push([index]);
  });
  return moments;
}

/** Without known qualities the one with the most pixels is the best. */
export function worthOf(
  photos: readonly PhotoRecord[],
  qualities: ReadonlyMap<string, number> = new Map(),
): readonly PhotoWorth[] {
  const quality = ({ Image, width, height, isFavourite }: PhotoRecord) =>
    (isFavourite ? 100 : 0) + (qualities.get(Image) ?? Math.min((width * height) / 1e8, 1));
  const worth = photos.map(({ isFavourite }): PhotoWorth => ({ isHigh: !!isFavourite, isExtra: false }));
  for (const moment of momentsOf(photos).filter(({ length }) => length > 1)) {
    const best = moment.reduce((one, other) => (quality(photos[other]!) > quality(photos[one]!) ? other : one));
    for (const index of moment)
      worth[index] = {
        isHigh: worth[index]!.isHigh || (index === best && moment.length > 2),
        isExtra: index !== best && !worth[index]!.isHigh,
      };
  }
  return worth;
}

/** From this brightness on a picture isn't too dark. */
const LIGHT = 0.5;

/** How well each photo came out, by `Image`: sharp, and light enough. */
export const qualitiesOf = (known: ReadonlyMap<string, PhotoAnalysis>): ReadonlyMap<string, number> =>
  new Map(
    [...known].flatMap(([image, { sharpness, brightness = 1 }]) =>
      sharpness ? [[image, (sharpness / 100) * Math.min(1, brightness / LIGHT)]] : [],
    ),
  );

/** Shots that came out much worse than another of the same moment: shaken, out of focus or far too dark. */
export function spoiltPhotos(
  photos: readonly PhotoRecord[],
  qualities: ReadonlyMap<string, number>,
): readonly PhotoRecord[] {
  return momentsOf(photos).flatMap((moment) => {
    const known = moment.map((index) => photos[index]!).filter(({ Image }) => qualities.has(Image));
    const best = Math.max(...known.map(({ Image }) => qualities.get(Image)!));
    return known.filter(({ Image, isFavourite }) => !isFavourite && qualities.get(Image)! < 0.7 * best);
  });
}

/** What ends before each photo: 2 an event, 1 a day, and less than half for hours. */
export function pausesBetween(photos: readonly PhotoRecord[]): readonly number[] {
  return photos.map((photo, index) => {
    const before = photos[index - 1];
    if (!before) return 2;
    const days = Math.abs(dayOf(photo) - dayOf(before));
    if (days) return days > 3 ? 2 : 1;
    return Math.min(secondsBetween(before, photo) / 36_000, 0.4);
  });
}

const dayOf = ({ imageDate }: PhotoRecord): number =>
  Math.floor(Date.parse(`${imageDate.slice(0, 10)}T00:00Z`) / 864e5) || 0;
const secondsBetween = (one: PhotoRecord, other: PhotoRecord): number => Math.abs(timeOf(other) - timeOf(one)) / 1000;
/** In milliseconds; 0 where nobody knows it. */
export const timeOf = ({ imageDate }: PhotoRecord): number => Date.parse(`${imageDate.replace(' ', 'T')}Z`) || 0;
