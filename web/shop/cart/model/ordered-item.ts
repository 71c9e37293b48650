import { roundToCents } from '#web/api/price';
import type { CouponDiscount, OrderedItem } from '#web/api/records/cart';
import type { CartLine } from './cart-line';
import { linePrice } from './line-price';

/** Converts a line for the order. The parts of its price add up to what the customer saw. */
export function orderedItem(
  line: CartLine,
  discount?: CouponDiscount,
  toPay: number = linePrice(line).toPay,
): OrderedItem {
  const { item, product } = line;
  const { extraPages, envelope } = linePrice(line);
  return {
    cartId: item.id,
    albumCode: item.albumCode,
    productCode: item.productCode,
    quantity: item.quantity,
    projectPrice: roundToCents(toPay - extraPages - envelope * item.quantity),
    projectAdditionalPagePrice: extraPages,
    envelopesPrice: envelope,
    preview: product?.preview ?? '',
    totalPrints: item.totalPrints,
    couponDiscount: discount?.couponDiscount ?? 0,
    pageDiscount: discount?.pageDiscount ?? 0,
  };
}
