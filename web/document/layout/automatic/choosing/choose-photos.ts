import { looksLike, type PhotoAnalysis } from '../../../photo-analysis';
import { type PhotoRecord, photoSize } from '../../../photo-record';
import { haveCommonColours, momentsOf, qualitiesOf, spoiltPhotos } from './photo-worth';

/** Which photos of a heap make a book. What isn't known about a photo never speaks against it. */

export type Known = ReadonlyMap<string, PhotoAnalysis>;

/** What is known about photos without looking at them again. */
export const knownAbout = (photos: readonly PhotoRecord[]): Known =>
  new Map(photos.flatMap(({ Image, analysis }) => (analysis ? [[Image, analysis] as const] : [])));

export interface LeftOut {
  readonly photo: PhotoRecord;
  /** `full`: the largest book has no room for it. */
  readonly why: 'blurred' | 'double' | 'full';
}

export interface Choice {
  /** In the order in which they were taken. */
  readonly photos: readonly PhotoRecord[];
  /** The best one first: second shots, and then what came out badly. As many come back as pages would stay empty. */
  readonly leftOut: readonly LeftOut[];
}

/** Photos below this are blurred. */
const LEAST_SHARPNESS = 50;
/** Good photos have so much sharpness and more, and those count as good of which nobody knows. */
const SHARP = 66;
/** Old prints are all soft: only what is much softer than most of them is blurred. */
const MUCH_SOFTER = 0.75;

/** Shots with so much of the best one's quality look as good. */
const AS_GOOD = 0.85;

/** What the customer has said about photos, each as its `Image`. */
export interface Chosen {
  /** Taken back: they stand beside the best shot of their moment. */
  readonly kept?: Iterable<string>;
  /** On the cover: they are the best shot of theirs. */
  readonly covers?: Iterable<string>;
}

/**
 * One photo of each moment: nobody wants the same boat three times. What came out badly goes, and so do copies and second
 * shots, unless the camera was turned to something else. Favourites stay in any case, and so does what the customer chose.
 */
export function choosePhotos(photos: readonly PhotoRecord[], known: Known, chosen: Chosen = {}): Choice {
  const qualities = qualitiesOf(known);
  const ordered = inTime(photos);
  const [kept, covers] = [new Set(chosen.kept), new Set(chosen.covers)];
  const mustStay = ({ Image, isFavourite }: PhotoRecord) => isFavourite || kept.has(Image) || covers.has(Image);
  const spoilt = new Set(spoiltPhotos(ordered, qualities));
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
    // Of equally good shots that with more people; whoever takes another wasn't content with the first.
    return some.toSorted(
      (one, other) =>
        isChosen(other) - isChosen(one) ||
        seen(other) - seen(one) ||
        heads(other) - heads(one) ||
        pixels(other) - pixels(one) ||
        other.imageDate.localeCompare(one.imageDate),
    );
  };
  // What came back stands beside the best shot, and not in its place.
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

/** The photos that come to a book or calendar and show more than the ones there. */
export function chooseLater(
  later: readonly PhotoRecord[],
  there: readonly PhotoRecord[],
  known: Known,
): readonly PhotoRecord[] {
  const { photos } = choosePhotos([...there, ...later], known, { covers: there.map(({ Image }) => Image) });
  return photos.filter((photo) => later.includes(photo));
}

/** Shaken beyond use, taken in a pocket, or fog: where a picture was looked at, and nothing in it has an edge, it has none. */
const sharpnessOf = ({ phash, sharpness }: PhotoAnalysis = {}): number => sharpness || (phash ? 0 : SHARP);

type Turn = 'upright' | 'lying' | 'square';

/** Clearly one or the other: only then the camera was turned. */
function turnOf(photo: PhotoRecord): Turn {
  const { width, height } = photoSize(photo);
  return height > 1.1 * width ? 'upright' : width > 1.1 * height ? 'lying' : 'square';
}

/** Puts photos in the order of time; those without a date come last, in the order that they have. */
export const inTime = (photos: readonly PhotoRecord[]): readonly PhotoRecord[] =>
  photos.toSorted((one, other) =>
    one.imageDate && other.imageDate
      ? one.imageDate.localeCompare(other.imageDate)
      : Number(!one.imageDate) - Number(!other.imageDate),
  );
