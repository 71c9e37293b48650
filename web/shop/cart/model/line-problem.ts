import { type CartLine, isAvailable, isCountedByPrint, isUndecided } from './cart-line';
import { linePrice } from './line-price';

/** Text key for the reason why a line can't be ordered, or an empty string. */
export function lineProblem(line: CartLine): string {
  const { productionChanged, conversionProduct } = line.item;
  if (!isAvailable(line))
    return productionChanged === 'true' && conversionProduct ? 'web.my_cart_replaced' : 'web.my_cart_unavailable';
  if (line.isUnfinished) return 'web.my_cart_unfinished';
  if (isUndecided(line)) return 'web.my_cart_select_options';
  return !isCountedByPrint(line) && linePrice(line).regular === 0 ? 'web.my_cart_no_price' : '';
}
