/*
 * Asks the shop for the price of one copy of the project's product, and passes it on to the
 * analytics as an "add_to_cart" event. If the request fails or the product is missing from the
 * reply, no event is noted.
 */
import type { DataService } from '#web/api/data-service';
import { formatNumber } from '#editions/prices';
import { productPrices } from '#web/api/price';
import type { ProjectListEntry } from '#web/api/records/projects';
import { noteEvent } from '#web/core/analytics';
import { EnvironmentConfig } from '#web/core/edition/environment';

const { currency, oemCode } = EnvironmentConfig;

/** Notes for the shop's analytics that a project went into the cart. Without a price there is nothing to note. */
export async function noteCartEntry(
  shop: DataService,
  { productCode, productOnlineText }: ProjectListEntry,
): Promise<void> {
  const reply = await shop.pricelist([{ productCode, quantity: 1 }]);
  const info = reply.success && reply.data.productInfo[productCode];
  if (!info) return;
  // The smallest page count serves as both values. With a `minPage` of "24", the price is that for
  // 24 pages, whatever the project contains.
  const pages = Number(info.productDetail.minPage);
  const { productPrice } = productPrices(info, { pages, minPages: pages });
  const product = {
    ...{ item_id: productCode, item_name: productOnlineText, affiliation: '', coupon: '', currency, discount: 0 },
    ...{ index: 0, item_brand: oemCode, item_category: info.categoryCode, item_category2: '', item_category3: '' },
    ...{ item_category4: '', item_category5: '', item_list_id: '', item_list_name: '', item_variant: '' },
    ...{ location_id: '', price: formatNumber(productPrice, EnvironmentConfig), quantity: 1 },
  };
  // Has to come first: it clears the data of an earlier event, so that they don't mix with these.
  noteEvent({ ecommerce: null });
  noteEvent({ ecommerce: { add: { products: [product] }, currencyCode: currency }, event: 'add_to_cart' });
}
