/*
 * Examines photos in a worker: each task decodes one at reduced size and looks for missing parts,
 * and large photos also yield an analysis and a preview.
 */
import { answerTasks } from '#web/core/worker-tasks';
import { analysePixels, hasHole } from '../pictures/analysis';
import { decodeAtLeast } from '../pictures/decode';
import { pixelsOf } from '../pictures/pixels';
import { type SeenPhoto, type LookTask, SHOWN_SIDE } from './look-at-photo';

// SMALL and GLANCE are set only after this call, so no task may start during it.
answerTasks(look);

/** Photos with a longer side than this get a preview. */
const SMALL = 2 * SHOWN_SIDE;
/** Size in pixels that is enough to check whether a photo is complete. */
const GLANCE = 100;

async function look({ file, data }: LookTask): Promise<SeenPhoto> {
  const longest = Math.max(data.width, data.height);
  const isLarge = longest > SMALL;
  // A side of 4000 shrinks to 1000, one of 1600 to 100; small photos are never enlarged. Rounding
  // up below keeps narrow sides at one pixel or more.
  const scale = Math.min(1, (isLarge ? SHOWN_SIDE : GLANCE) / longest);
  const size = { width: Math.ceil(data.width * scale), height: Math.ceil(data.height * scale) };
  const photo = await decodeAtLeast(file, data, size).catch(() => undefined);
  if (!photo) return { isDamaged: true };
  const surface = isLarge ? new OffscreenCanvas(size.width, size.height) : undefined;
  surface?.getContext('2d', { willReadFrequently: true })!.drawImage(photo, 0, 0, size.width, size.height);
  const pixels = pixelsOf(photo, isLarge ? undefined : GLANCE);
  if (hasHole(pixels)) return { isDamaged: true };
  if (!surface) return {};
  // Keeps transparency.
  const type = file.type === 'image/png' ? 'image/webp' : 'image/jpeg';
  return { analysis: analysePixels(pixels), picture: await surface.convertToBlob({ type, quality: 0.8 }) };
}
