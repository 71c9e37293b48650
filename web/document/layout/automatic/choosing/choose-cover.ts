import { isPlain } from '../../../photo-analysis';
import { type PhotoRecord, photoSize } from '../../../photo-record';
import { type PhotoPlace, showsAll, spanOf } from '../../heads';
import { lossOf } from '../planning/side-ways';
import { inTime, type Known } from './choose-photos';
import { isPanorama, momentsOf, pausesBetween, qualitiesOf } from './photo-worth';

export interface Cover {
  readonly photo: PhotoRecord;
  readonly reason: 'favourite' | 'only' | 'people' | 'whole';
}

/**
 * How much each property counts for a photo that represents the whole book. Sharpness alone isn't enough: the sharpest
 * photo may show a bicycle, while the journey was about people.
 */
const WORTH = {
  /** For each shot of the photo's moment, up to `mostShots`, because people photograph again what matters to them. */
  shot: 0.5,
  mostShots: 4,
  /** Multiplied by the share of all photos that were taken at the same event. */
  event: 1.5,
  /** Multiplied by the share of photos that have the same colours. */
  colours: 1,
  heads: 1,
  /** For each further head, up to `mostHeads`, because a whole family represents the book better than one person. */
  head: 0.1,
  mostHeads: 5,
  /** A higher quality makes no visible difference on a cover. */
  mostQuality: 0.85,
  /** Multiplied by the share of the photo that the cover shows. */
  shown: 0.5,
  size: 0.3,
  panorama: -2,
  /** For plain pictures: sand with a few shells has the colours of a whole journey, but says nothing about it. */
  plain: -0.3,
  /** For dark photos, because paper looks darker than a screen. */
  dark: -1,
  coarse: -1.5,
} as const;

/** With fewer pixels per inch, edges look jagged. */
const COARSE = 100;
/** The number of pixels that a cover can show. */
const LARGE = 8e6;
/** Photos below this brightness look gloomy on paper. */
export const DARK = 0.35;

/** Rates how well each candidate represents all photos when it is shown in this place, by `Image`. */
export function worthForWhole(
  candidates: readonly PhotoRecord[],
  all: readonly PhotoRecord[],
  known: Known,
  place: PhotoPlace,
): ReadonlyMap<string, number> {
  const qualities = qualitiesOf(known);
  const taken = inTime(all);
  const [shots, share, common] = [shotsOfMoments(taken, known), sharesOfEvents(taken), commonness(taken, known)];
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

/**
 * Chooses the photo for the front: a favourite if there is one, otherwise the photo that best represents the whole.
 * `all` includes the shots that were left out.
 */
export function chooseCover(
  photos: readonly PhotoRecord[],
  all: readonly PhotoRecord[],
  known: Known,
  front: PhotoPlace,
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

/** The number of shots of each photo's moment, by `Image`. */
const shotsOfMoments = (photos: readonly PhotoRecord[], known: Known): ReadonlyMap<string, number> =>
  new Map(momentsOf(photos, known).flatMap((moment) => moment.map((index) => [photos[index]!.Image, moment.length])));

/** The share of all photos that were taken at the same event as each photo, by `Image`. */
function sharesOfEvents(photos: readonly PhotoRecord[]): ReadonlyMap<string, number> {
  const events: PhotoRecord[][] = [];
  const pauses = pausesBetween(photos);
  photos.forEach((photo, index) => (pauses[index] === 2 ? events.push([photo]) : events.at(-1)!.push(photo)));
  return new Map(events.flatMap((event) => event.map(({ Image }) => [Image, event.length / photos.length])));
}

/** How common the colours of a photo are among all photos, from 0 to 1. */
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
