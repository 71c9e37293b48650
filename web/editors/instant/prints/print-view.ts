import type { Box, Page, Photo, Size } from '#web/document/project';

/**
 * How to show a print without drawing it: the whole photo, with a frame around the part that remains after trimming.
 */
export interface PrintView {
  /** Size of the photo, in percent of the area in which it is shown. */
  readonly photo: Size;
  /** The part that remains after trimming, in percent of the visible photo. */
  readonly cut: Box;
}

/** Returns undefined if the print is more than a plain photo that covers the paper. Such a print has to be drawn. */
export function viewOfPrint(page: Page, photo: Photo | undefined, bleed: number, place: Size): PrintView | undefined {
  const { objects, width, height } = page;
  if (!photo?.imageWidth || !photo.imageHeight || objects.length > 1 || photo.filters?.length) return undefined;
  const covers = photo.width > width - HAIR && photo.height > height - HAIR && !photo.angle;
  if (!covers || photo.maskImage || photo.borderWidth) return undefined;
  const { imageWidth, imageHeight, cropX = 0, cropY = 0, flipX, flipY } = photo;
  const scale = Math.min(place.width / imageWidth, place.height / imageHeight);
  const cut = { width: (photo.width - 2 * bleed) / imageWidth, height: (photo.height - 2 * bleed) / imageHeight };
  const [left, top] = [(cropX + bleed) / imageWidth, (cropY + bleed) / imageHeight];
  return {
    photo: {
      width: (100 * imageWidth * scale) / place.width,
      height: (100 * imageHeight * scale) / place.height,
    },
    cut: {
      left: 100 * (flipX ? 1 - left - cut.width : left),
      top: 100 * (flipY ? 1 - top - cut.height : top),
      width: 100 * cut.width,
      height: 100 * cut.height,
    },
  };
}

const HAIR = 0.01;
