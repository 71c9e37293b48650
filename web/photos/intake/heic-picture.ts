import { withTimeout } from '#web/core/with-timeout';
import type { Size } from '#web/document/project';
import { decoding, SHOWN_SIDE } from './look-at-photo';

/** Bytes of memory that converting needs for each pixel. */
const BYTES = 10;

/** Gives up on a picture after this long, so that the next ones are converted. */
const LONGEST_MS = 60_000;

let last: Promise<unknown> = Promise.resolve();

/**
 * Converts a HEIC photo into a small JPEG that every browser can show. Returns undefined if that fails. Photos are
 * converted one at a time, because each takes seconds and much memory, and only if still wanted.
 */
export function heicPicture(file: Blob, { width, height }: Size, isWanted: () => boolean): Promise<Blob | undefined> {
  const bytes = width * height * BYTES;
  if (!decoding.fits(bytes)) return Promise.resolve(undefined);
  const make = async () => {
    if (!isWanted()) return undefined;
    const { heicTo } = await import('heic-to/csp');
    const photo = await heicTo({ blob: file, type: 'bitmap' });
    const scale = Math.min(1, SHOWN_SIDE / Math.max(photo.width, photo.height));
    const surface = new OffscreenCanvas(Math.round(photo.width * scale), Math.round(photo.height * scale));
    surface.getContext('2d')!.drawImage(photo, 0, 0, surface.width, surface.height);
    photo.close();
    return surface.convertToBlob({ type: 'image/jpeg', quality: 0.8 });
  };
  const made = last.then(() => decoding.run(bytes, () => withTimeout(LONGEST_MS, make())));
  const settled = made.catch(() => undefined);
  last = settled;
  return settled;
}
