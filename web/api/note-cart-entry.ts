import { isMeasured, noteProducts } from '#web/core/analytics';
import type { DataService } from './data-service';
import { type PricedChoice, pricesOf, startingChoice } from './price';

interface Entry {
  readonly code: string;
  readonly name?: string;
  /** Missing for a product that needs no design. */
  readonly choice?: PricedChoice;
}

/** Records for the shop's analytics that a product was added to the cart. Without a price, nothing is recorded. */
export async function noteCartEntry(shop: DataService, { code, name = '', choice }: Entry): Promise<void> {
  if (!isMeasured) return;
  const reply = await shop.pricelist([{ productCode: code, pageCount: choice?.pages, quantity: 1 }]);
  const info = reply.success && reply.data.productInfo[code];
  if (!info) return;
  const { productPrice } = pricesOf(info, choice ?? startingChoice(info, false));
  // The tag manager containers expect a decimal point in every language.
  const price = productPrice.toFixed(2);
  await noteProducts('add_to_cart', [{ code, name, category: info.categoryCode, price, quantity: 1 }]);
}
