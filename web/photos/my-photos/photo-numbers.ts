import type { ProductDetail } from '#web/api/records/product';
import { isSoldByPrint } from '#web/document/product-traits';

type Counted = Pick<ProductDetail, 'preview' | 'MinPage' | 'maxPage' | 'minPhotoCount' | 'maxPhotoCount'>;

/**
 * Returns the limit of a product that this number of photos misses: with too few, pages stay blank, and with too many,
 * they get crowded. Prints take any number.
 */
export function missedLimit(photos: number, product: Counted): { text: string; count: number } | undefined {
  if (isSoldByPrint(product.preview)) return undefined;
  const least = product.MinPage * Number(product.minPhotoCount);
  const most = product.maxPage * Number(product.maxPhotoCount);
  if (photos < least) return { text: 'web.myphotos_best_from', count: least };
  return most && photos > most ? { text: 'web.myphotos_best_up_to', count: most } : undefined;
}
