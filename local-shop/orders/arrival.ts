import { DateFormat, localeOf } from '#editions/dates';
import { deliveryTimes } from '../catalogue/postage';
import { productNamed } from '../catalogue/products/products';
import { message } from '../store/texts';
import type { Order, OrderLine } from './tables';

/** Whether an order that is paid in advance waits for its money: nothing is made before. */
export const awaitsMoney = ({ status, paymentMethod, stage }: Order): boolean =>
  status === 'postpayment' && paymentMethod === 'Prepayment' && stage === 'INP';

/** Between which days an order arrives; nothing before it is printed for sure, or once it has left. */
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
    // Nobody works on a weekend.
    if (from.getDay() % 6) left--;
  }
  const to = new Date(from);
  to.setDate(to.getDate() + 1);
  const day = new DateFormat(localeOf(language, order.oemCode), { day: 'numeric', month: 'long' });
  return message(language, 'arrival', day.format(from), day.format(to));
}
