import { isAdventCalendar } from './advent';
import type { ProductInfo } from './context';
import { setSize } from './product-rules';
import { productKind } from './product-traits';

/**
 * What a page of a card is for: its picture, more photos, photos beside words, or words alone. These may be written by hand,
 * and the last page of a folded card is blank.
 */
export type CardPart = 'front' | 'photos' | 'beside' | 'words' | 'blank';

/** By how many pages a card has: flat ones have two, folded ones four. */
const parts: Readonly<Record<number, readonly CardPart[]>> = {
  2: ['front', 'beside'],
  4: ['front', 'photos', 'words', 'blank'],
};

/** What the page with that index is for, where several cards can follow one another. Nothing for products that are no cards. */
export function partOfCard(product: ProductInfo, index: number): CardPart | undefined {
  if (productKind(product.preview) !== 'INPAGE' || isAdventCalendar(product)) return undefined;
  const size = setSize(product);
  return parts[size]?.[index % size];
}
