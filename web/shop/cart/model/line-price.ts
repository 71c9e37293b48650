import { optionCodes } from '#web/api/options';
import { type Price, priceOf, type PricedChoice, roundToCents } from '#web/api/price';
import { pricedPages } from '#web/document/product-rules';
import { type CartLine, isCountedByPrint } from './cart-line';

export interface LinePrice extends Omit<Price, 'total'> {
  /** Price of the whole line. */
  readonly toPay: number;
  /** Price of the line without promotions and quantity discounts. */
  readonly regular: number;
}

export function linePrice(line: CartLine): LinePrice {
  const { item, product, prices } = line;
  const isByPrint = isCountedByPrint(line);
  const pages = isByPrint ? Number(item.totalPrints) : pricedPages(Number(item.pageCount), product?.preview ?? '');
  const copies = isByPrint ? 1 : Math.max(1, Number(item.quantity));
  const choice: PricedChoice = { pages: Math.max(1, pages), isByPrint, copies, ...optionCodes(item) };
  const { total, extraPages, envelope } = priceOf(prices, choice);
  const regular = Array.isArray(prices.promoInfo) ? prices : prices.promoInfo;
  const single = priceOf(prices, { ...choice, copies: 1 }, regular).total;
  // An amount that the shop itself adds to each copy.
  const own = Number(item.envelopesPrice);
  return {
    toPay: roundToCents(total + own * copies),
    regular: roundToCents((single + own) * copies),
    extraPages,
    envelope: roundToCents(envelope + own),
  };
}

/** The price of one copy; nothing for prints and packages, which aren't sold by the piece. */
export const piecePrice = (line: CartLine): number | undefined =>
  line.prices.isPackage === 'Yes' || isCountedByPrint(line)
    ? undefined
    : roundToCents(linePrice(line).toPay / Number(line.item.quantity));
