import { isGrey } from '../../../designs/packs/palette';
import { looksLike, type PhotoAnalysis } from '../../../photo-analysis';
import { type PhotoRecord, photoSize } from '../../../photo-record';
import type { Size } from '../../../project';

/** How a photo stands among the others of its book. */
export interface PhotoWorth {
  /** How much more the photo says than most of them, up to 1: the larger it is shown. */
  readonly weight: number;
  /** Shows once more what a better one near it shows, and stays small. */
  readonly isExtra: boolean;
}

/** What is known about photos, by `Image`. */
export interface Judged {
  /** How much each photo says of the whole, as reckoned with the shots that were left out. */
  readonly worth?: ReadonlyMap<string, number>;
  readonly known?: ReadonlyMap<string, PhotoAnalysis>;
}

/** Shots within so many seconds show the same moment, and within a minute those that have all their colours in common. */
const MOMENT = 12;
const MINUTE = 60;
/** Neighbours without a date that differ in so many bits are shots of the same thing. */
const UNDATED_DIFFERENCE = 10;

/** Photos of one moment, each as its place in the list. Only neighbours belong together. */
export function momentsOf(photos: readonly PhotoRecord[], known?: Judged['known']): readonly (readonly number[])[] {
  const coloursOf = ({ Image }: PhotoRecord) => known?.get(Image)?.dominantColors?.toSorted().join() ?? '';
  const moments: number[][] = [];
  photos.forEach((photo, index) => {
    const before = photos[index - 1];
    const apart = before?.imageDate ? secondsBetween(before, photo) : Infinity;
    const isAlike = apart <= MINUTE && !!coloursOf(photo) && coloursOf(photo) === coloursOf(before!);
    const isUndated = !!before && !before.imageDate && !photo.imageDate;
    const isSame =
      apart <= MOMENT ||
      isAlike ||
      (isUndated && looksLike(known?.get(before.Image), known?.get(photo.Image), UNDATED_DIFFERENCE));
    if (isSame) moments.at(-1)!.push(index);
    else moments.push([index]);
  });
  return moments;
}

/** How far apart in the book the same thing may be shown large again. */
const NEAR = 6;
/** How much more than the middle one a photo says that people took again and again, or one with people among things. */
const MUCH_MORE = 1.5;

/** Where nobody has judged photos, none says more than others, and the largest one is the best of its moment. */
export function worthOf(photos: readonly PhotoRecord[], { worth, known }: Judged = {}): readonly PhotoWorth[] {
  const values = photos.map(({ Image, width, height }) => worth?.get(Image) ?? Math.min((width * height) / 1e8, 1));
  const middle = values.toSorted((one, other) => one - other)[Math.floor(values.length / 2)] ?? 0;
  const isAgain = showingAgain(photos, known);
  return photos.map((photo, at) => {
    if (photo.isFavourite) return { weight: 1, isExtra: false };
    // No other photo shows what a panorama does, and small it shows nothing.
    let isExtra = false;
    if (isPanorama(photoSize(photo))) return { weight: 0, isExtra };
    for (let other = Math.max(at - NEAR, 0); other <= at + NEAR && other < photos.length && !isExtra; other++) {
      const more = photos[other]!.isFavourite ? 1 : values[other]! - values[at]!;
      isExtra = (more > 0 || (!more && other < at)) && isAgain(at, other);
    }
    return { weight: isExtra ? 0 : Math.min(Math.max((values[at]! - middle) / MUCH_MORE, 0), 1), isExtra };
  });
}

export const isPanorama = ({ width, height }: Size): boolean => width > 2 * height;

/** Pictures of one thing have half of their four colours in common, exactly so. */
const COMMON_COLOURS = 2;
const HOUR = 3600;

/** Black and white pictures have the same colours whatever they show. */
export const haveCommonColours = (
  { dominantColors: one = [] }: PhotoAnalysis = {},
  { dominantColors: other = [] }: PhotoAnalysis = {},
): boolean =>
  one.filter((colour) => other.includes(colour)).length >= COMMON_COLOURS && !one.every((colour) => isGrey(colour));

/** Whether two show the same: shots of one moment, perhaps with the camera turned, or a thing to which somebody came back. */
export function showingAgain(photos: readonly PhotoRecord[], known?: Judged['known']) {
  const times = photos.map((photo) => timeOf(photo) / 1000);
  const pictures = photos.map(({ Image }) => known?.get(Image));
  return (one: number, other: number): boolean => {
    const apart = times[one] && times[other] ? Math.abs(times[one] - times[other]) : HOUR;
    if (apart <= MOMENT || apart > HOUR) return apart <= MOMENT;
    return haveCommonColours(pictures[one], pictures[other]);
  };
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
