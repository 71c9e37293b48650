import type { PhotoRecord } from '#web/document/photo-record';
import { photoSource } from './addresses';
import type { Drawable, Pictures } from './pictures';

/** Pictures are compared at this width: smaller ones look sharp in any case. */
const WIDTH = 600;
/** Mean brightness, from 0 to 1, from which on a picture isn't too dark. */
const LIGHT = 0.3;

/** How sharp and light each photo is, by `Image`. Those whose picture can't be had are left out. */
export async function judgePhotos(
  pictures: Pictures,
  photos: readonly PhotoRecord[],
): Promise<ReadonlyMap<string, number>> {
  const judged = await Promise.all(
    photos.map(async (photo) => {
      const picture = await pictures.load(pictures.address(photoSource(photo), WIDTH)).catch(() => undefined);
      return picture ? ([photo.Image, qualityOf(picture)] as const) : undefined;
    }),
  );
  return new Map(judged.filter((each) => each !== undefined));
}

/** How steep the steepest hundredth of all edges is, less where the picture is dark. */
export function qualityOf(picture: Drawable): number {
  const height = Math.max(1, Math.round((WIDTH * picture.height) / picture.width));
  const context = new OffscreenCanvas(WIDTH, height).getContext('2d', { willReadFrequently: true })!;
  context.drawImage(picture, 0, 0, WIDTH, height);
  const { data } = context.getImageData(0, 0, WIDTH, height);
  const steps = new Uint32Array(256);
  let [sum, before] = [0, 0];
  for (let at = 0; at < WIDTH * height; at++) {
    const grey = Math.round(0.3 * data[at * 4]! + 0.59 * data[at * 4 + 1]! + 0.11 * data[at * 4 + 2]!);
    sum += grey;
    if (at % WIDTH) steps[Math.abs(grey - before)]!++;
    before = grey;
  }
  let [steepest, left] = [255, (WIDTH - 1) * height * 0.01];
  while (steepest > 0 && (left -= steps[steepest]!) > 0) steepest--;
  return (steepest / 255) * Math.min(1, sum / (WIDTH * height) / 255 / LIGHT);
}
