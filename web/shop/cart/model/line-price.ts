import { priceOf, priceOfPrints, roundToCents } from '#web/api/price';
import type { PriceLists } from '#web/api/records/price';
import { pricedPages } from '#web/document/product-rules';
import { type CartLine, isCountedByPrint, places } from './cart-line';

export interface LinePrice {
  /** For the whole line. */
  readonly toPay: number;
  /** What it would cost without a promotion and without a discount for many copies. */
  readonly regular: number;
  /** Part of `toPay`: pages beyond the included ones. */
  readonly extraPages: number;
  /** Part of `toPay`, for each copy. */
  readonly envelope: number;
}

export function linePrice(line: CartLine): LinePrice {
  const { item, prices } = line;
  const regular = Array.isArray(prices.promoInfo) ? prices : prices.promoInfo;
  const quantity = Math.max(1, Number(item.quantity));
  if (isCountedByPrint(line) && prices.paper.length)
    return { toPay: printPrice(line, prices), regular: printPrice(line, regular), extraPages: 0, envelope: 0 };

  const pages = pricedPages(Number(item.pageCount), line.product?.preview ?? '');
  const minPages = Number(prices.productDetail.minPage);
  const price = (lists: PriceLists, copies: number) =>
    priceOf(lists, { pages, minPages, quantity: copies, ...places(line, lists, copies) });
  const { total: toPay, envelopePrice } = price(prices, quantity);
  const paper = prices.paper[places(line, prices, quantity).paper ?? 0];
  const perPage = Number(prices.defaultProductQuantities[0]?.pricePerPage ?? 0) + Number(paper?.additionalPrice ?? 0);
  return {
    toPay,
    regular: roundToCents(price(regular, 1).total * quantity),
    extraPages: roundToCents(Math.max(0, pages - minPages) * perPage) * quantity,
    envelope: envelopePrice,
  };
}

/** The price of one copy; nothing for prints and packages, which aren't sold by the piece. */
export const piecePrice = (line: CartLine): number | undefined =>
  line.prices.isPackage === 'Yes' || isCountedByPrint(line)
    ? undefined
    : roundToCents(linePrice(line).toPay / Number(line.item.quantity));

const printPrice = ({ item }: CartLine, lists: PriceLists): number =>
  priceOfPrints(lists, item.paperCode, Math.max(1, Number(item.totalPrints)));
