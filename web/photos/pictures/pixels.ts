import { JUDGED_SIDE, type Pixels } from './analysis';

/** Returns the pixels by which a picture is analysed, and closes the picture. */
export function pixelsOf(picture: ImageBitmap, side = JUDGED_SIDE): Pixels {
  const scale = Math.min(1, side / Math.max(picture.width, picture.height));
  const [width, height] = [Math.ceil(picture.width * scale), Math.ceil(picture.height * scale)];
  const context = new OffscreenCanvas(width, height).getContext('2d', { willReadFrequently: true })!;
  context.imageSmoothingQuality = 'high';
  context.drawImage(picture, 0, 0, width, height);
  picture.close();
  return context.getImageData(0, 0, width, height);
}
