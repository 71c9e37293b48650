import type { SoldItem } from '#web/core/services/shop-events';
import type { CartLine } from './cart-line';
import { linePrice } from './line-price';

/** Converts a line for the shop's analytics, without anything that the customer wrote. */
export const soldItem = (line: CartLine): SoldItem => ({
  code: line.item.productCode,
  name: line.product?.online_text ?? '',
  category: line.product?.ProductCat ?? '',
  price: linePrice(line).toPay,
  quantity: Number(line.item.quantity),
});
