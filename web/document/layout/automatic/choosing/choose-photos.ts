import { looksLike, type PhotoAnalysis } from '../../../photo-analysis';
import { type PhotoRecord, photoSize } from '../../../photo-record';
import { haveCommonColours, momentsOf, qualitiesOf, spoiltPhotos } from './photo-worth';

/** Chooses the photos that make a book. Missing information about a photo never counts against it. */

export type Known = ReadonlyMap<string, PhotoAnalysis>;

/** What is already known about photos, without analysing them again. */
export const knownAbout = (photos: readonly PhotoRecord[]): Known =>
  new Map(photos.flatMap(({ Image, analysis }) => (analysis ? [[Image, analysis] as const] : [])));

export interface LeftOut {
  readonly photo: PhotoRecord;
  /** `full`: even the largest book, or no page of the calendar, has room for the photo. */
  readonly why: 'blurred' | 'double' | 'full';
}

export interface Choice {
  /** The chosen photos, in the order in which they were taken. */
  readonly photos: readonly PhotoRecord[];
  /** Second shots, then photos that came out badly, best first. Some return if pages would stay empty otherwise. */
  readonly leftOut: readonly LeftOut[];
}

/** Photos below this sharpness are blurred. */
const LEAST_SHARPNESS = 50;
/** The least sharpness of a good photo. Photos with unknown sharpness count as good. */
const SHARP = 66;
/** Scans of old prints are all soft, so only photos that are much softer than most others count as blurred. */
const MUCH_SOFTER = 0.75;

/** Shots with at least this share of the best shot's quality look equally good. */
const AS_GOOD = 0.85;

/** The customer's decisions about photos, as lists of `Image` names. */
export interface Chosen {
  /** Photos that the customer took back. They stay beside the best shot of their moment. */
  readonly kept?: Iterable<string>;
  /** Photos on the cover. They count as the best shot of their moment. */
  readonly covers?: Iterable<string>;
}

/**
 * Chooses one photo of each moment, because nobody wants the same boat three times. Leaves out photos that came out
 * badly, copies and second shots, unless the camera was turned for a different picture. Favourites and photos that the
 * customer chose always stay.
 */
export function choosePhotos(photos: readonly PhotoRecord[], known: Known, chosen: Chosen = {}): Choice {
  const qualities = qualitiesOf(known);
  const ordered = inTime(photos);
  const [kept, covers] = [new Set(chosen.kept), new Set(chosen.covers)];
  const mustStay = ({ Image, isFavourite }: PhotoRecord) => isFavourite || kept.has(Image) || covers.has(Image);
  const spoilt = new Set(spoiltPhotos(ordered, qualities, known));
  const sharpness = ({ Image }: PhotoRecord) => sharpnessOf(known.get(Image));
  const middle = photos.map(sharpness).toSorted((one, other) => one - other)[Math.floor(photos.length / 2)] ?? SHARP;
  const least = Math.min(LEAST_SHARPNESS, middle * MUCH_SOFTER);
  const dropped = new Set(
    ordered.filter((photo) => !mustStay(photo) && (sharpness(photo) < least || spoilt.has(photo))),
  );
  const sharp = ordered.filter((photo) => !dropped.has(photo));

  const quality = ({ Image }: PhotoRecord) => qualities.get(Image) ?? 0;
  const isChosen = ({ Image, isFavourite }: PhotoRecord) => Number(!!isFavourite || covers.has(Image));
  const heads = ({ Image }: PhotoRecord) => known.get(Image)?.faces?.length ?? 0;
  const pixels = ({ width, height }: PhotoRecord) => width * height;
  const bestFirst = (some: readonly PhotoRecord[]) => {
    const best = Math.max(...some.map(quality)) || 1;
    const seen = (photo: PhotoRecord) => Math.round(10 * Math.min(quality(photo) / best, AS_GOOD));
    // Among equally good shots, the one with more people comes first, then the later one: people take another shot if
    // they aren't content with the first.
    return some.toSorted(
      (one, other) =>
        isChosen(other) - isChosen(one) ||
        seen(other) - seen(one) ||
        heads(other) - heads(one) ||
        pixels(other) - pixels(one) ||
        other.imageDate.localeCompare(one.imageDate),
    );
  };
  // A photo that the customer took back stays beside the best shot and doesn't replace it.
  const compared = sharp.filter(({ Image }) => !kept.has(Image));
  const doubles = new Set<PhotoRecord>();
  const unlike: PhotoRecord[] = [];
  for (const photo of bestFirst(compared)) {
    const isCopy = unlike.some(({ Image }) => looksLike(known.get(Image), known.get(photo.Image)));
    if (isCopy && !photo.isFavourite) doubles.add(photo);
    else unlike.push(photo);
  }
  for (const moment of momentsOf(compared, known)) {
    const shots = bestFirst(moment.map((index) => compared[index]!)).filter((photo) => !doubles.has(photo));
    const shown = new Set<Turn>();
    for (const photo of shots) {
      const turn = turnOf(photo);
      const isTurned = turn !== 'square' && !shown.has(turn) && !shown.has('square');
      const isOther =
        !shown.size || (isTurned && !haveCommonColours(known.get(shots[0]!.Image), known.get(photo.Image)));
      if (isOther || photo.isFavourite) shown.add(turn);
      else doubles.add(photo);
    }
  }
  return {
    photos: sharp.filter((photo) => !doubles.has(photo)),
    leftOut: [
      ...bestFirst([...doubles]).map((photo) => ({ photo, why: 'double' }) as const),
      ...bestFirst([...dropped]).map((photo) => ({ photo, why: 'blurred' }) as const),
    ],
  };
}

/** Chooses those of the later photos that show something new compared with the photos in the book or calendar. */
export function chooseLater(
  later: readonly PhotoRecord[],
  there: readonly PhotoRecord[],
  known: Known,
): readonly PhotoRecord[] {
  const { photos } = choosePhotos([...there, ...later], known, { covers: there.map(({ Image }) => Image) });
  return photos.filter((photo) => later.includes(photo));
}

/** An analysed photo without any sharp edge is badly shaken, was taken in a pocket, or shows fog. */
const sharpnessOf = ({ phash, sharpness }: PhotoAnalysis = {}): number => sharpness || (phash ? 0 : SHARP);

type Turn = 'upright' | 'lying' | 'square';

/** Whether a photo is clearly in portrait or landscape format. Only then has the camera been turned. */
function turnOf(photo: PhotoRecord): Turn {
  const { width, height } = photoSize(photo);
  return height > 1.1 * width ? 'upright' : width > 1.1 * height ? 'lying' : 'square';
}

/** Sorts photos by date. Photos without a date come last and keep their order. */
export const inTime = (photos: readonly PhotoRecord[]): readonly PhotoRecord[] =>
  photos.toSorted((one, other) =>
    one.imageDate && other.imageDate
      ? one.imageDate.localeCompare(other.imageDate)
      : Number(!one.imageDate) - Number(!other.imageDate),
  );
