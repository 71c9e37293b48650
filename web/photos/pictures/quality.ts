import type { PhotoRecord } from '#web/document/photo-record';
import { analysePhotos } from './analyse-photos';
import type { Pictures } from './pictures';

/** From this brightness on a picture isn't too dark. */
const LIGHT = 0.4;

/** How well each photo came out beside others of its moment, by `Image`: sharp, and light enough. */
export async function judgePhotos(
  pictures: Pictures,
  photos: readonly PhotoRecord[],
): Promise<ReadonlyMap<string, number>> {
  const known = [...(await analysePhotos(pictures, photos))];
  return new Map(
    known.flatMap(([image, { sharpness, brightness = 1 }]) =>
      sharpness ? [[image, (sharpness / 100) * Math.min(1, brightness / LIGHT)]] : [],
    ),
  );
}
