import type { PictureSource } from './addresses';
import type { Drawable } from './drawable';
import type { Pictures } from './pictures';

/** What a picture looks like from afar; nothing where it can't be had. */
export const seenColour = (pictures: Pictures, source: PictureSource): Promise<string | undefined> =>
  pictures.load(pictures.address(source, 200)).then(mixedColour, () => undefined);

/** Points along each side that a picture is looked at in. */
const POINTS = 16;

function mixedColour(picture: Drawable): string {
  const surface = new OffscreenCanvas(POINTS, POINTS).getContext('2d', { willReadFrequently: true })!;
  surface.imageSmoothingQuality = 'high';
  surface.drawImage(picture, 0, 0, POINTS, POINTS);
  const { data } = surface.getImageData(0, 0, POINTS, POINTS);
  const part = (first: number): string => {
    const sum = data.reduce((total, value, index) => (index % 4 === first ? total + value : total), 0);
    return Math.round(sum / POINTS ** 2)
      .toString(16)
      .padStart(2, '0');
  };
  return `#${part(0)}${part(1)}${part(2)}`;
}
