import type { PhotoRecord } from '#web/document/photo-record';
import { photoSource } from './addresses';
import type { Pixels } from './analysis';
import type { Pictures } from './pictures';

/** Longer side of the copy in pixels. No page prints more of a photo. */
const LONGEST_SIDE = 4000;
/** Longer side, in pixels, at which the tones of a picture are measured. */
const JUDGED_SIDE = 160;
/** Share of the darkest and of the brightest pixels that may lose their detail. */
const LOST = 0.002;
/** Limits the correction, so that a photo of fog doesn't look like night. */
const FURTHEST = 0.15;
/** Restores faded colours a little. */
const SATURATION = 1.06;

/** Returns the darkest and the brightest tone of a picture, from 0 to 1, which are to become black and white. */
export function tonesOf({ data }: Pick<Pixels, 'data'>): { readonly dark: number; readonly bright: number } {
  const tones = new Uint32Array(256);
  for (let at = 0; at < data.length; at += 4)
    tones[Math.round(0.299 * data[at]! + 0.587 * data[at + 1]! + 0.114 * data[at + 2]!)]! += 1;
  const most = (LOST * data.length) / 4;
  const reached = (order: readonly number[]): number => {
    let sum = 0;
    return (order.find((tone) => (sum += tones[tone]!) > most) ?? 0) / 255;
  };
  const up = Array.from(tones.keys());
  return { dark: Math.min(reached(up), FURTHEST), bright: Math.max(reached(up.toReversed()), 1 - FURTHEST) };
}

/** Returns the canvas filter that turns these tones into black and white. */
function filterFor({ dark, bright }: ReturnType<typeof tonesOf>): string {
  const gain = 1 / (bright - dark);
  const contrast = 1 + 2 * dark * gain;
  return `brightness(${gain / contrast}) contrast(${contrast}) saturate(${SATURATION})`;
}

/** Returns an upright copy of a photo as a new file, with the full range of tones and fresher colours. */
export async function enhancedCopy(pictures: Pictures, photo: PhotoRecord): Promise<File> {
  const picture = await pictures.load(pictures.address(photoSource(photo), LONGEST_SIDE));
  const { width, height } = picture;
  const scale = Math.min(1, JUDGED_SIDE / Math.max(width, height));
  const [across, down] = [Math.ceil(width * scale), Math.ceil(height * scale)];
  const small = new OffscreenCanvas(across, down).getContext('2d', { willReadFrequently: true })!;
  small.drawImage(picture, 0, 0, across, down);
  const tones = tonesOf(small.getImageData(0, 0, across, down));

  const isAcross = photo.rotation % 180 !== 0;
  const canvas = new OffscreenCanvas(isAcross ? height : width, isAcross ? width : height);
  const surface = canvas.getContext('2d')!;
  surface.translate(canvas.width / 2, canvas.height / 2);
  surface.rotate((photo.rotation * Math.PI) / 180);
  surface.filter = filterFor(tones);
  surface.drawImage(picture, -width / 2, -height / 2);
  const copy = await canvas.convertToBlob({ type: 'image/jpeg', quality: 0.93 });
  // The copy gets the date of the photo.
  const taken = new Date(photo.imageDate.replace(' ', 'T')).getTime();
  const name = `${photo.imageName.replace(/\.[^.]*$/, '') || 'photo'}-enhanced.jpg`;
  return new File([copy], name, { type: copy.type, lastModified: taken || Date.now() });
}
