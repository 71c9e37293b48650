import { isPlain } from '../../../photo-analysis';
import { type PhotoRecord, photoSize } from '../../../photo-record';
import type { Size } from '../../../project';
import { lossOf, showsAll, spanOf } from '../planning/side-ways';
import { inTime, type Known } from './choose-photos';
import { isPanorama, momentsOf, pausesBetween, qualitiesOf } from './photo-worth';

export interface Cover {
  readonly photo: PhotoRecord;
  readonly reason: 'favourite' | 'only' | 'people' | 'whole';
}

/** What makes a photo stand for the whole book. The sharpest one may be a bicycle; the journey was about the people. */
const WORTH = {
  /** For each shot of its moment, up to `mostShots`: people photograph again what matters to them. */
  shot: 0.5,
  mostShots: 4,
  /** By the share of all photos that were taken at the same event. */
  event: 1.5,
  /** By how many other photos have its colours. */
  colours: 1,
  heads: 1,
  /** For each further head, up to `mostHeads`: a family stands for more than one of it. */
  head: 0.1,
  mostHeads: 5,
  /** Beyond this quality nobody sees a difference on a cover. */
  mostQuality: 0.85,
  /** By the part of the photo that the cover shows. */
  shown: 0.5,
  size: 0.3,
  panorama: -2,
  /** Sand with some shells has the colours of a whole journey, and tells nothing of it. */
  plain: -0.3,
  /** Paper is darker than a screen. */
  dark: -1,
  coarse: -1.5,
} as const;

/** With fewer pixels on an inch edges look torn. */
const COARSE = 100;
/** How many pixels a cover can show. */
const LARGE = 8e6;
/** Darker pictures look gloomy on paper. */
export const DARK = 0.35;

/** By `Image`, how well each photo stands for all of them, where it is shown in this place. */
export function worthForWhole(
  candidates: readonly PhotoRecord[],
  all: readonly PhotoRecord[],
  known: Known,
  place: Size,
): ReadonlyMap<string, number> {
  const qualities = qualitiesOf(known);
  const taken = inTime(all);
  const [shots, share, common] = [shotsOfMoments(taken), sharesOfEvents(taken), commonness(taken, known)];
  return new Map(
    candidates.map((photo) => {
      const { Image } = photo;
      const size = photoSize(photo);
      const { brightness = 1, faces = [] } = known.get(Image) ?? {};
      const sum =
        Math.min(shots.get(Image) ?? 1, WORTH.mostShots) * WORTH.shot +
        (share.get(Image) ?? 0) * WORTH.event +
        common(photo) * WORTH.colours +
        (faces.length && showsAll(spanOf(faces), size, place)
          ? WORTH.heads + (Math.min(faces.length, WORTH.mostHeads) - 1) * WORTH.head
          : 0) +
        Math.min(qualities.get(Image) ?? 0, WORTH.mostQuality) +
        (1 - lossOf(size, place)) * WORTH.shown +
        Math.min((size.width * size.height) / LARGE, 1) * WORTH.size +
        (isPanorama(size) ? WORTH.panorama : 0) +
        (isPlain(known.get(Image)) ? WORTH.plain : 0) +
        (2.54 * Math.min(size.width / place.width, size.height / place.height) < COARSE ? WORTH.coarse : 0) +
        (brightness < DARK ? WORTH.dark : 0);
      return [Image, sum];
    }),
  );
}

/** The photo for the front: a favourite, or the one that stands for the whole. `all` has the shots that were left out, too. */
export function chooseCover(
  photos: readonly PhotoRecord[],
  all: readonly PhotoRecord[],
  known: Known,
  front: Size,
): Cover | undefined {
  const favourites = photos.filter(({ isFavourite }) => isFavourite);
  const candidates = favourites.length ? favourites : photos;
  if (!candidates.length) return undefined;
  const worth = worthForWhole(candidates, all, known, front);
  const photo = candidates.reduce((best, each) => (worth.get(each.Image)! > worth.get(best.Image)! ? each : best));
  if (photos.length === 1) return { photo, reason: 'only' };
  if (favourites.length) return { photo, reason: 'favourite' };
  return { photo, reason: known.get(photo.Image)?.faces?.length ? 'people' : 'whole' };
}

/** By `Image`, how many shots there are of a photo's moment. */
const shotsOfMoments = (photos: readonly PhotoRecord[]): ReadonlyMap<string, number> =>
  new Map(momentsOf(photos).flatMap((moment) => moment.map((index) => [photos[index]!.Image, moment.length])));

/** By `Image`, the share of all photos that were taken at the same event. */
function sharesOfEvents(photos: readonly PhotoRecord[]): ReadonlyMap<string, number> {
  const events: PhotoRecord[][] = [];
  const pauses = pausesBetween(photos);
  photos.forEach((photo, index) => (pauses[index] === 2 ? events.push([photo]) : events.at(-1)!.push(photo)));
  return new Map(events.flatMap((event) => event.map(({ Image }) => [Image, event.length / photos.length])));
}

/** How many of the photos have the colours of one, from 0 to 1. */
function commonness(photos: readonly PhotoRecord[], known: Known): (photo: PhotoRecord) => number {
  const coloursOf = ({ Image }: PhotoRecord) => known.get(Image)?.dominantColors ?? [];
  const counts = new Map<string, number>();
  for (const colour of photos.flatMap(coloursOf)) counts.set(colour, (counts.get(colour) ?? 0) + 1);
  return (photo) => {
    const colours = coloursOf(photo);
    const sum = colours.reduce((all, colour) => all + counts.get(colour)!, 0);
    return sum / (colours.length * photos.length || 1);
  };
}
