import { atMost } from '#web/core/at-most';
import type { Size } from '#web/document/project';
import { decoding, SHOWN_SIDE } from './look-at-photo';

/** Bytes that each pixel needs at the same time. */
const BYTES = 10;

/** After so long nobody waits for the picture any more, so that the next ones are made. */
const LONGEST_MS = 60_000;

let last: Promise<unknown> = Promise.resolve();

/**
 * A picture of a phone's photo that browsers can show; nothing when it couldn't be made. One after the other, because
 * each takes seconds and much memory, and only while it is still wanted.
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
  const made = last.then(() => decoding.run(bytes, () => atMost(LONGEST_MS, make())));
  const settled = made.catch(() => undefined);
  last = settled;
  return settled;
}
