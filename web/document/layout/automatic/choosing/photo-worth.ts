import { isGrey } from '../../../designs/packs/palette';
import { looksLike, type PhotoAnalysis } from '../../../photo-analysis';
import { type PhotoRecord, photoSize } from '../../../photo-record';
import type { Size } from '../../../project';

/** How a photo compares with the others in its book. */
export interface PhotoWorth {
  /** How much more important the photo is than most others, from 0 to 1. Important photos are shown larger. */
  readonly weight: number;
  /** Whether a better photo nearby shows the same. The photo is then shown small. */
  readonly isExtra: boolean;
}

/** What is known about photos, by their `Image`. */
export interface Judged {
  /** How well each photo represents the whole, with the shots that were left out taken into account. */
  readonly worth?: ReadonlyMap<string, number>;
  readonly known?: ReadonlyMap<string, PhotoAnalysis>;
}

/** Shots within this many seconds show the same moment. Within a minute, so do shots with exactly the same colours. */
const MOMENT = 12;
const MINUTE = 60;
/**
 * Neighbouring photos whose times say nothing show the same thing if no more than this many bits of their hashes
 * differ.
 */
const TIMELESS_DIFFERENCE = 10;

/**
 * Groups photos of the same moment, given as indexes in the list. Only neighbours can belong together. If their times
 * are equal or missing, only their looks count: they may be scans that were all dated in one go.
 */
export function momentsOf(photos: readonly PhotoRecord[], known?: Judged['known']): readonly (readonly number[])[] {
  const coloursOf = ({ Image }: PhotoRecord) => known?.get(Image)?.dominantColors?.toSorted().join() ?? '';
  const moments: number[][] = [];
  photos.forEach((photo, index) => {
    const before = photos[index - 1];
    const apart = before ? secondsBetween(before, photo) : Infinity;
    const isSame = apart
      ? apart <= MOMENT || (apart <= MINUTE && !!coloursOf(photo) && coloursOf(photo) === coloursOf(before!))
      : looksLike(known?.get(before!.Image), known?.get(photo.Image), TIMELESS_DIFFERENCE);
    if (isSame) moments.at(-1)!.push(index);
    else moments.push([index]);
  });
  return moments;
}

/** A photo isn't shown large if a better photo of the same thing is within this many places in the book. */
const NEAR = 6;
/**
 * How much a photo has to be rated above the median to get full weight. Typical are a subject that was photographed
 * again and again, or people among photos of things.
 */
const MUCH_MORE = 1.5;

/** Compares the photos of a book. Without ratings, only their size counts, and only within the same moment. */
export function worthOf(photos: readonly PhotoRecord[], { worth, known }: Judged = {}): readonly PhotoWorth[] {
  const values = photos.map(({ Image, width, height }) => worth?.get(Image) ?? Math.min((width * height) / 1e8, 1));
  const middle = values.toSorted((one, other) => one - other)[Math.floor(values.length / 2)] ?? 0;
  const isAgain = showingAgain(photos, known);
  return photos.map((photo, at) => {
    if (photo.isFavourite) return { weight: 1, isExtra: false };
    // No other photo shows the same as a panorama, and a panorama can't be shown small.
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

/** Pictures of the same thing have at least this many of their four main colours exactly in common. */
const COMMON_COLOURS = 2;
const HOUR = 3600;

/** Black and white pictures never count, because they have the same colours whatever they show. */
export const haveCommonColours = (
  { dominantColors: one = [] }: PhotoAnalysis = {},
  { dominantColors: other = [] }: PhotoAnalysis = {},
): boolean =>
  one.filter((colour) => other.includes(colour)).length >= COMMON_COLOURS && !one.every((colour) => isGrey(colour));

/**
 * Returns a function that tells whether two photos, given by their indexes, show the same: shots of one moment, or of a
 * thing that was photographed again later.
 */
export function showingAgain(photos: readonly PhotoRecord[], known?: Judged['known']) {
  const times = photos.map((photo) => timeOf(photo) / 1000);
  const pictures = photos.map(({ Image }) => known?.get(Image));
  return (one: number, other: number): boolean => {
    const [time, otherTime] = [times[one]!, times[other]!];
    const apart = time && otherTime && time !== otherTime ? Math.abs(time - otherTime) : HOUR;
    if (apart <= MOMENT || apart > HOUR) return apart <= MOMENT;
    return haveCommonColours(pictures[one], pictures[other]);
  };
}

/** A picture with at least this brightness isn't too dark. */
const LIGHT = 0.5;

/** The quality of each photo by `Image`: how sharp it is, and whether it is light enough. */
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
  known?: Judged['known'],
): readonly PhotoRecord[] {
  return momentsOf(photos, known).flatMap((moment) => {
    const rated = moment.map((index) => photos[index]!).filter(({ Image }) => qualities.has(Image));
    const best = Math.max(...rated.map(({ Image }) => qualities.get(Image)!));
    return rated.filter(({ Image, isFavourite }) => !isFavourite && qualities.get(Image)! < 0.7 * best);
  });
}

/** The break before each photo: 2 between events, 1 between days, and up to 0.4 between hours. */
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
/** The time when a photo was taken, in milliseconds. 0 if it is unknown. */
export const timeOf = ({ imageDate }: PhotoRecord): number => Date.parse(`${imageDate.replace(' ', 'T')}Z`) || 0;
