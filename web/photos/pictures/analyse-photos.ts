import type { PhotoAnalysis } from '#web/document/photo-analysis';
import type { PhotoRecord } from '#web/document/photo-record';
import { photoSource } from './addresses';
import { analysePixels, JUDGED_SIDE, type Pixels } from './analysis';
import type { Drawable, Pictures } from './pictures';

/** So many pictures are fetched and decoded at once; more would only wait in the browser. */
const AT_ONCE = 6;

/**
 * What the pictures of these photos tell, by `Image`. Photos whose picture can't be had are left out, and so are those
 * that weren't looked at yet when `signal` stopped it.
 */
export async function analysePhotos(
  pictures: Pictures,
  photos: readonly PhotoRecord[],
  onProgress?: (done: number, total: number) => void,
  signal?: AbortSignal,
): Promise<ReadonlyMap<string, PhotoAnalysis>> {
  const known = new Map<string, PhotoAnalysis>();
  const waiting = photos.values();
  let done = 0;
  const work = async () => {
    for (const photo of waiting) {
      if (signal?.aborted) return;
      const analysis = await analyse(pictures, photo).catch(() => photo.analysis);
      if (analysis) known.set(photo.Image, analysis);
      onProgress?.(++done, photos.length);
    }
  };
  await Promise.all(Array.from({ length: AT_ONCE }, work));
  return known;
}

async function analyse(pictures: Pictures, photo: PhotoRecord): Promise<PhotoAnalysis> {
  // The file alone may have told of heads.
  if (photo.analysis?.phash) return photo.analysis;
  const picture = await pictures.load(pictures.address(photoSource(photo), JUDGED_SIDE));
  return { ...photo.analysis, ...analysePixels(pixelsOf(picture)) };
}

function pixelsOf(picture: Drawable): Pixels {
  const scale = Math.min(1, JUDGED_SIDE / Math.max(picture.width, picture.height));
  const [width, height] = [picture.width, picture.height].map((side) => Math.max(1, Math.round(side * scale))) as [
    number,
    number,
  ];
  const context = new OffscreenCanvas(width, height).getContext('2d', { willReadFrequently: true })!;
  context.imageSmoothingQuality = 'high';
  context.drawImage(picture, 0, 0, width, height);
  return context.getImageData(0, 0, width, height);
}
