import { spoiltPhotos } from '#web/document/layout/automatic/photo-worth';
import { parseHexColour } from '#web/document/designs/packs/palette';
import type { PhotoAnalysis } from '#web/document/photo-analysis';
import { type PhotoRecord, photoSize } from '#web/document/photo-record';
import type { Size } from '#web/document/project';
import { alikeIn } from '#web/photos/library/doubles';
import { qualitiesOf } from '#web/photos/pictures/quality';

/** Which photos of a heap make a book, and which one its cover. What isn't known about a photo never speaks against it. */

export type Known = ReadonlyMap<string, PhotoAnalysis>;

export interface LeftOut {
  readonly photo: PhotoRecord;
  /** `full`: the largest book has no room for it. */
  readonly why: 'blurred' | 'double' | 'full';
}

export interface Choice {
  /** In the order in which they were taken. */
  readonly photos: readonly PhotoRecord[];
  readonly leftOut: readonly LeftOut[];
}

/** Photos below this are blurred; good ones have 66 and more. */
const LEAST_SHARPNESS = 50;

/** Leaves out what is blurred or came out much worse than the next shot, and of shots that look alike all but the best one. Favourites stay in any case. */
export function choosePhotos(photos: readonly PhotoRecord[], known: Known): Choice {
  const spoilt = new Set(spoiltPhotos(inTime(photos), qualitiesOf(known)));
  const isBlurred = ({ Image, isFavourite }: PhotoRecord) =>
    !isFavourite && (known.get(Image)?.sharpness || LEAST_SHARPNESS) < LEAST_SHARPNESS;
  const blurred = photos.filter((photo) => isBlurred(photo) || spoilt.has(photo));
  // Where most photos are soft, as old prints are, that is how they are meant to look.
  const dropped = new Set(blurred.length * 2 > photos.length ? [] : blurred);
  const sharp = photos.filter((photo) => !dropped.has(photo));
  const favourites = new Set(photos.flatMap(({ Image, isFavourite }) => (isFavourite ? Image : [])));
  const doubles = alikeIn(sharp, known, (image) => favourites.has(image));
  return {
    photos: inTime(sharp.filter((photo) => !doubles.includes(photo))),
    leftOut: [
      ...[...dropped].map((photo) => ({ photo, why: 'blurred' }) as const),
      ...doubles.map((photo) => ({ photo, why: 'double' }) as const),
    ],
  };
}

/** Photos without a date come last, in the order that they have. */
const inTime = (photos: readonly PhotoRecord[]): readonly PhotoRecord[] =>
  photos.toSorted((one, other) =>
    one.imageDate && other.imageDate
      ? one.imageDate.localeCompare(other.imageDate)
      : Number(!one.imageDate) - Number(!other.imageDate),
  );

export interface Cover {
  readonly photo: PhotoRecord;
  readonly reason: 'favourite' | 'only' | 'people' | 'sharpest' | 'largest';
}

/**
 * The photo for the front: a favourite, or one of the sharpest and largest, rather with people and rich in colour, among
 * those that the cover shows nearly whole. Of equally good ones it is the first.
 */
export function chooseCover(photos: readonly PhotoRecord[], known: Known, front: Size): Cover | undefined {
  const favourites = photos.filter(({ isFavourite }) => isFavourite);
  const wanted = favourites.length ? favourites : photos;
  const fitting = wanted.filter(
    (photo) => shownOf(photoSize(photo), front) >= LEAST_SHOWN && !isDark(known.get(photo.Image)),
  );
  const candidates = fitting.length ? fitting : wanted;
  if (!candidates.length) return undefined;
  const isSharpnessKnown = photos.some(({ Image }) => known.get(Image)?.sharpness);
  const score = (photo: PhotoRecord) => {
    const about = known.get(photo.Image) ?? {};
    const sharpness = isSharpnessKnown ? upTo(about.sharpness ?? 0, SHARP) : 1;
    return sharpness * upTo(photo.width * photo.height, LARGE) * (1 + appeal(about));
  };
  const photo = candidates.reduce((best, each) => (score(each) > score(best) ? each : best));
  if (photos.length === 1) return { photo, reason: 'only' };
  if (favourites.length) return { photo, reason: 'favourite' };
  if (known.get(photo.Image)?.faces?.length) return { photo, reason: 'people' };
  return { photo, reason: isSharpnessKnown ? 'sharpest' : 'largest' };
}

/** More than that can't be seen on a cover. */
const SHARP = 85;
const LARGE = 2e6;
const upTo = (value: number, most: number): number => Math.min(value / most, 1);

/** What makes somebody look: heads, and colours that are none of the greys. */
function appeal({ faces = [], dominantColors = [] }: PhotoAnalysis): number {
  const strengths = dominantColors.map((colour) => {
    const rgb = parseHexColour(colour) ?? [0, 0, 0];
    return (Math.max(...rgb) - Math.min(...rgb)) / 255;
  });
  const colourful = strengths.reduce((sum, strength) => sum + strength, 0) / (strengths.length || 1);
  return colourful + (faces.length ? 1 : 0);
}

const LEAST_SHOWN = 0.6;

/** Paper is darker than a screen. */
const isDark = ({ brightness = 1 }: PhotoAnalysis = {}): boolean => brightness < 0.35;

/** The part of a photo that is seen when it fills a place. */
function shownOf(photo: Size, place: Size): number {
  const ratio = (photo.width * place.height) / (photo.height * place.width || 1);
  return Math.min(ratio, 1 / ratio) || 0;
}

/** The colours that most photos have in common. */
export function commonColours(photos: readonly PhotoRecord[], known: Known): readonly string[] {
  return rankColorsByFrequency(photos.map(({ Image }) => known.get(Image)?.dominantColors ?? [])).slice(0, 4);
}

/** The most frequent colour first; of equally frequent ones, the one that was met first. */
export function rankColorsByFrequency(lists: readonly (readonly string[])[]): readonly string[] {
  const counts = new Map<string, number>();
  for (const colour of lists.flat()) counts.set(colour, (counts.get(colour) ?? 0) + 1);
  return [...counts].toSorted(([, one], [, other]) => other - one).map(([colour]) => colour);
}
