import { hexOf } from '#web/document/designs/packs/palette';
import type { PictureSource } from './addresses';
import type { Drawable } from './drawable';
import type { Pictures } from './pictures';

/** Returns the average colour of a picture, or undefined if it can't be loaded. */
export const averageColour = (pictures: Pictures, source: PictureSource): Promise<string | undefined> =>
  pictures.load(pictures.address(source, 200)).then(mixedColour, () => undefined);

/** Number of pixels along each side to which a picture is reduced. */
const POINTS = 16;

function mixedColour(picture: Drawable): string {
  const surface = new OffscreenCanvas(POINTS, POINTS).getContext('2d', { willReadFrequently: true })!;
  surface.imageSmoothingQuality = 'high';
  surface.drawImage(picture, 0, 0, POINTS, POINTS);
  const { data } = surface.getImageData(0, 0, POINTS, POINTS);
  const mean = (part: number): number =>
    data.reduce((sum, value, index) => (index % 4 === part ? sum + value : sum), 0) / POINTS ** 2;
  return hexOf([0, 1, 2].map(mean));
}
