import type { SoldItem } from '#web/core/services/shop-events';
import type { CartLine } from './cart-line';
import { linePrice } from './line-price';

/** A line as the shop's analytics know it: nothing that the customer wrote. */
export const soldItem = (line: CartLine): SoldItem => ({
  code: line.item.productCode,
  name: line.product?.online_text ?? '',
  category: line.product?.ProductCat ?? '',
  price: linePrice(line).toPay,
  quantity: Number(line.item.quantity),
});
