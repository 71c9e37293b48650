import type { DataService } from '#web/api/data-service';
import { EnvironmentConfig, services } from '#web/core/edition/environment';
import { AppGlobals } from '#web/core/edition/globals';
import { keepValue, keptValue } from '#web/core/kept-values';
import { ServiceFrame, tellService } from '#web/core/services/service-frame';
import { offerRequest, saleRecord } from './order-records';

/** Storage key for the number of the last order whose sale was reported to the affiliate partner. */
const toldSaleKey = 'toldSale';

/** Reports the sale to the partner who referred the customer, and shows offers of other shops. */
export async function tellPartners(
  shop: DataService,
  orderNumber: string,
  coupon: string,
  place: HTMLElement,
): Promise<void> {
  const reply = await shop.getOrderTrackingDetail({ orderNumber });
  if (!reply.success) return;
  const { currency, oemCode } = EnvironmentConfig;
  const order = { ...reply.data, currency, orderNumber, coupon };
  const { affiliate, offers } = services;
  // Reloading or revisiting the page must not report the sale again.
  const isNew = keptValue(toldSaleKey) !== orderNumber;
  const sale = affiliate && isNew && { script: affiliate, values: { AWIN: { Tracking: { Sale: saleRecord(order) } } } };
  await tellService(sale || {});
  keepValue(toldSaleKey, orderNumber);
  const source = offers?.sources[AppGlobals.lang.toUpperCase()];
  if (!offers || !source || oemCode === 'NRA-ES') return;
  const frame = new ServiceFrame(place);
  await frame.tell({ script: offers.script, entries: { sovIframes: offerRequest(order, source) } });
}
