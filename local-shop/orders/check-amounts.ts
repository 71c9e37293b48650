import { type Fields, Refusal } from '../fields';
import { cents } from '../prices/money';

/**
 * Refuses an order whose total is correct but whose parts aren't: goods, shipping costs and discounts. Each part is
 * booked separately.
 */
export function checkAmounts(order: Fields, goods: number, total: number): void {
  const amount = (name: string): number => {
    const sent = cents(order.number(name, 0));
    if (sent < 0) throw new Refusal(`"${name}" is less than nothing.`);
    return sent;
  };
  const [postage, packing] = [amount('shippingFee'), amount('handlingFee')];
  const [coupon, offPostage] = [amount('couponAmount'), amount('shippingDiscount')];
  if (coupon > goods + packing) throw new Refusal('The coupon takes off more than the goods are worth.');
  if (offPostage > postage) throw new Refusal('More is taken off the postage than it costs.');
  if (goods + postage + packing - coupon - offPostage !== total)
    throw new Refusal('The amounts of this order don’t make its total.');
}
