import { isMeasured, noteProducts } from '#web/core/analytics';
import type { DataService } from './data-service';
import { productPrices } from './price';

interface Entry {
  readonly code: string;
  readonly name?: string;
  /** The least that the product has, when missing. */
  readonly pages?: number;
}

/** Notes for the shop's analytics that a product went into the cart. Without a price there is nothing to note. */
export async function noteCartEntry(shop: DataService, { code, name = '', pages }: Entry): Promise<void> {
  if (!isMeasured) return;
  const reply = await shop.pricelist([{ productCode: code, quantity: 1 }]);
  const info = reply.success && reply.data.productInfo[code];
  if (!info) return;
  const minPages = Number(info.productDetail.minPage);
  const { productPrice } = productPrices(info, { pages: pages ?? minPages, minPages });
  // With a point in every language, as the containers read it.
  const price = productPrice.toFixed(2);
  await noteProducts('add_to_cart', [{ code, name, category: info.categoryCode, price, quantity: 1 }]);
}
