import type { ProductInfo } from '../context';
import type { Size } from '../project';
import type { PrintQuality } from './resolution';

type Print = Pick<ProductInfo, 'previewType' | 'width' | 'height' | 'bleed' | 'dpi'> &
  Pick<ProductInfo, 'minWidth' | 'minHeight' | 'maxWidth' | 'maxHeight'>;

/**
 * The size of the paper for a photo, in the photo's orientation. Square photos count as landscape. Prints of variable
 * length keep their short side, and the photo's proportions determine the long one within the limits of the product.
 */
export function printSize(photo: Size, product: Print): Size {
  const [short, long] = [Math.min(product.width, product.height), Math.max(product.width, product.height)];
  const length = product.previewType === 'VARIABLE' ? short * variableShape(photo, product) : long;
  return photo.width >= photo.height ? { width: length, height: short } : { width: short, height: length };
}

/** Whether a photo is longer than the longest paper of a print that follows its length. */
export const isTooLong = (photo: Size, product: Print): boolean =>
  product.previewType === 'VARIABLE' && shapeOf(photo) > variableShape(photo, product);

const shapeOf = ({ width, height }: Size): number => Math.max(width, height) / (Math.min(width, height) || 1);

function variableShape(photo: Size, { minWidth, minHeight, maxWidth, maxHeight }: Print): number {
  const ratio = (width: number, height: number, missing: number) =>
    width && height ? Math.max(width, height) / Math.min(width, height) : missing;
  return Math.min(Math.max(shapeOf(photo), ratio(minWidth, minHeight, 1)), ratio(maxWidth, maxHeight, Infinity));
}

/** The resolution limits of prints. Prints are held at arm's length, so half the resolution is enough. */
export const printResolutions = <T extends Pick<Print, 'dpi'>>(product: T): T => ({ ...product, dpi: product.dpi / 2 });

export function ratePrint(photo: Size, product: Print): PrintQuality {
  if (!photo.width || !photo.height) return 'good';
  const paper = printSize(photo, product);
  const shareOf = (dpi: number) => {
    const pixels = (side: number) => ((side + 2 * product.bleed) * dpi) / 2.54;
    return Math.min(photo.width / pixels(paper.width), photo.height / pixels(paper.height));
  };
  if (shareOf(printResolutions(product).dpi) < 1) return 'bad';
  return shareOf(product.dpi) <= 1 ? 'limit' : 'good';
}
