/*
 * Scales photos away from the page's thread: answerTasks hands each task from scalePhoto to
 * `scale`, whose blob or undefined is the answer. On undefined, preparePhoto falls back to the
 * chosen file.
 */
import { answerTasks } from '#web/core/worker-tasks';
import { decodeAtLeast } from '../pictures/decode';
import type { ScaleTask } from './scale-photo';

answerTasks(scale);

/** Scales the upright photo. Returns undefined if the result is black, which happens when memory runs short. */
async function scale({ file, full, wanted: { width, height } }: ScaleTask): Promise<Blob | undefined> {
  const photo = await decodeAtLeast(file, full, { width, height });
  const surface = new OffscreenCanvas(width, height);
  const smaller = await createImageBitmap(photo, { resizeWidth: width, resizeHeight: height, resizeQuality: 'high' });
  surface.getContext('2d')!.drawImage(smaller, 0, 0);
  // Bitmaps hold their pixels until closed, and waiting for garbage collection could exhaust the
  // memory.
  photo.close();
  smaller.close();
  return isBlack(surface)
    ? undefined
    : surface.convertToBlob({ type: file.type === 'image/png' ? file.type : 'image/jpeg', quality: 0.92 });
}

function isBlack(picture: OffscreenCanvas): boolean {
  const context = new OffscreenCanvas(20, 20).getContext('2d', { willReadFrequently: true })!;
  context.drawImage(picture, 0, 0, 20, 20);
  const { data } = context.getImageData(0, 0, 20, 20);
  // Every fourth value is opacity and is skipped. A photo that really is black also counts as
  // failed.
  return data.every((value, index) => index % 4 === 3 || value === 0);
}
