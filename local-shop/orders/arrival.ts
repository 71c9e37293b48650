import { DateFormat, localeOf } from '#editions/dates';
import { deliveryTimes } from '../catalogue/postage';
import { productNamed } from '../catalogue/products/products';
import { message } from '../store/texts';
import type { Order, OrderLine } from './tables';

/** Whether a prepaid order is still unpaid. Production starts only after the payment. */
export const awaitsMoney = ({ status, paymentMethod, stage }: Order): boolean =>
  status === 'postpayment' && paymentMethod === 'Prepayment' && stage === 'INP';

/**
 * Text with the days on which an order is expected to arrive. Empty if printing isn't certain yet, and once the order
 * has been shipped.
 */
export function arrival(order: Order, lines: readonly OrderLine[], language: string): string {
  if (order.pickupShop || awaitsMoney(order) || !['INP', 'IP'].includes(order.stage)) return '';
  const days = lines.flatMap(({ productCode }) => {
    const product = productNamed(productCode);
    const [time] = (product && deliveryTimes(product, order.country)[order.shippingType || 'MAIL']) ?? [];
    return time ? time.productionTimeDays + time.deliveryDays : [];
  });
  if (!days.length) return '';
  const from = new Date(order.placed.replace(' ', 'T'));
  for (let left = Math.max(...days); left > 0;) {
    from.setDate(from.getDate() + 1);
    // Only working days count.
    if (from.getDay() % 6) left--;
  }
  const to = new Date(from);
  to.setDate(to.getDate() + 1);
  const day = new DateFormat(localeOf(language, order.oemCode), { day: 'numeric', month: 'long' });
  return message(language, 'arrival', day.format(from), day.format(to));
}
