import type { DataService } from '#web/api/data-service';
import { EnvironmentConfig, services } from '#web/core/edition/environment';
import { AppGlobals } from '#web/core/edition/globals';
import { ServiceFrame, tellService } from '#web/core/services/service-frame';
import { offerRequest, saleRecord } from './order-records';

/** The order whose sale the partner has heard of last. */
const toldSaleKey = 'toldSale';

/** Tells the partner who sent the customer, and shows what other shops offer after this order. */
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
  // The page may be loaded anew, or come back.
  const isNew = localStorage.getItem(toldSaleKey) !== orderNumber;
  const sale = affiliate && isNew && { script: affiliate, values: { AWIN: { Tracking: { Sale: saleRecord(order) } } } };
  await tellService(sale || {});
  localStorage.setItem(toldSaleKey, orderNumber);
  const source = offers?.sources[AppGlobals.lang.toUpperCase()];
  if (!offers || !source || oemCode === 'NRA-ES') return;
  const frame = new ServiceFrame(place);
  await frame.tell({ script: offers.script, entries: { sovIframes: offerRequest(order, source) } });
}
