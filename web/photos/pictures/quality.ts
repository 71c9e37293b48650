import type { PhotoAnalysis } from '#web/document/photo-analysis';
import type { PhotoRecord } from '#web/document/photo-record';
import { analysePhotos } from './analyse-photos';
import type { Pictures } from './pictures';

/** From this brightness on a picture isn't too dark. */
const LIGHT = 0.5;

/** How well each photo came out beside others of its moment, by `Image`: sharp, and light enough. */
export const judgePhotos = async (
  pictures: Pictures,
  photos: readonly PhotoRecord[],
): Promise<ReadonlyMap<string, number>> => qualitiesOf(await analysePhotos(pictures, photos));

export const qualitiesOf = (known: ReadonlyMap<string, PhotoAnalysis>): ReadonlyMap<string, number> =>
  new Map(
    [...known].flatMap(([image, { sharpness, brightness = 1 }]) =>
      sharpness ? [[image, (sharpness / 100) * Math.min(1, brightness / LIGHT)]] : [],
    ),
  );
