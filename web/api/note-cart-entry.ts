import { isMeasured, noteProducts } from '#web/core/analytics';
import type { DataService } from './data-service';
import { type ChosenOptions, pricesWith } from './price';

interface Entry {
  readonly code: string;
  readonly name?: string;
  /** The product's fewest pages, when missing. */
  readonly pages?: number;
  readonly options?: ChosenOptions;
}

/** Notes for the shop's analytics that a product went into the cart. Without a price there is nothing to note. */
export async function noteCartEntry(shop: DataService, { code, name = '', pages, options = {} }: Entry): Promise<void> {
  if (!isMeasured) return;
  const reply = await shop.pricelist([{ productCode: code, pageCount: pages, quantity: 1 }]);
  const info = reply.success && reply.data.productInfo[code];
  if (!info) return;
  const { productPrice } = pricesWith(info, pages ?? Number(info.productDetail.minPage), options);
  // With a point in every language, as the containers read it.
  const price = productPrice.toFixed(2);
  await noteProducts('add_to_cart', [{ code, name, category: info.categoryCode, price, quantity: 1 }]);
}
