/*
 * Fetches an order's details and hands its products to the analytics with `sku` renamed to `code`;
 * without a successful reply, nothing is noted.
 */
import type { DataService } from '#web/api/data-service';
import { noteProducts } from '#web/core/analytics';

/** Notes a purchase for the shop's analytics. */
export async function notePurchase(shop: DataService, orderNumber: string): Promise<void> {
  const reply = await shop.getOrderTrackingDetail({ orderNumber });
  if (!reply.success) return;
  const items = reply.data.transactionProducts.map(({ sku, ...item }) => ({ ...item, code: sku }));
  await noteProducts('purchase', items, reply.data);
}
