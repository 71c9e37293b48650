import type { ProductInfo } from '#web/document/context';
import type { Size } from '#web/document/project';

/** The largest print that photos are meant for, in centimetres. */
export interface PrintBox extends Size {
  readonly dpi: number;
}

const DEFAULT_BOX: PrintBox = { width: 30, height: 21, dpi: 300 };

/** Photos are uploaded large enough for their product, and always large enough for a common page. */
export function printBoxFor(product?: Pick<ProductInfo, 'width' | 'height' | 'outputDpi' | 'settings'>): PrintBox {
  if (!product) return DEFAULT_BOX;
  // Large wall pictures need the full resolution of the camera.
  if (product.settings['isUploadOriginal'] === true) return { width: Infinity, height: Infinity, dpi: DEFAULT_BOX.dpi };
  const { width, height } = DEFAULT_BOX;
  const isLarger = product.width > width || product.height > height;
  const size = isLarger ? { width: product.width, height: product.height } : { width, height };
  return { ...size, dpi: Math.floor(product.outputDpi) || DEFAULT_BOX.dpi };
}

/**
 * Returns the size in which a photo is uploaded. It still covers the box, which is turned to the photo's orientation,
 * and never exceeds the photo's own size.
 */
export function getUploadSize(photo: Size, box: PrintBox): Size {
  const sides = [box.width, box.height].map((side) => (side * box.dpi) / 2.54) as [number, number];
  const [width, height] = photo.width < photo.height ? [sides[1], sides[0]] : sides;
  const scale = Math.min(photo.width / width, photo.height / height);
  if (scale <= 1) return { width: photo.width, height: photo.height };
  return { width: Math.round(photo.width / scale), height: Math.round(photo.height / scale) };
}
