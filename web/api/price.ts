import type { PriceLists, ProductPriceInfo } from './records/price';

/** What a product is priced by. Options are places in the lists of the price record; the first where none is given. */
export interface PriceChoice {
  readonly pages: number;
  /** Pages that the price of the product includes. */
  readonly minPages: number;
  readonly paper?: number;
  readonly cover?: number;
  readonly case?: number;
  /** -1: none. */
  readonly envelope?: number;
  readonly quantity?: number;
}

/** What the customer chose, by the codes that projects and carts keep. A missing one is the product's first. */
export interface ChosenOptions {
  readonly coverCode?: string;
  readonly paperCode?: string;
  readonly envelopesCode?: string;
}

/** The places of chosen options in the price record. A paper stands there once for each number of copies. */
export function placesOf(
  prices: Prices,
  options: ChosenOptions,
  copies = 1,
): Pick<PriceChoice, 'paper' | 'cover' | 'envelope'> {
  const { paper = [], cover = [], envelope = [] } = prices;
  const paperCode = options.paperCode || paper[0]?.paperCode;
  const isChosen = (each: (typeof paper)[number]) => each.paperCode === paperCode;
  const step = paper.findLastIndex((each) => isChosen(each) && Number(each.quantity ?? 0) <= copies);
  return {
    paper: Math.max(0, step < 0 ? paper.findIndex(isChosen) : step),
    cover: Math.max(
      0,
      cover.findIndex(({ coverCode }) => coverCode === options.coverCode),
    ),
    envelope: Math.max(
      0,
      envelope.findIndex(({ envelopesCode }) => envelopesCode === options.envelopesCode),
    ),
  };
}

/** The parts are those of one copy, `total` is that of all. */
export interface PriceBreakdown {
  readonly basePrice: number;
  readonly coverPrice: number;
  readonly paperPrice: number;
  readonly casesPrice: number;
  readonly envelopePrice: number;
  readonly total: number;
}

/** Any list may be missing or empty: the product has no such option then. */
type Prices = { readonly [List in keyof PriceLists]?: readonly Partial<PriceLists[List][number]>[] };

/** The price of a product with its options. One copy is rounded to the cent first, so that 3 copies cost 3 times one. */
export function priceOf(prices: Prices, choice: PriceChoice): PriceBreakdown {
  const { paper = 0, cover = 0, envelope = 0, quantity = 1 } = choice;
  const extraPages = choice.pages - choice.minPages;
  const tier = prices.defaultProductQuantities?.[0];
  const chosenPaper = prices.paper?.[paper];
  const parts = {
    basePrice: amount(tier?.price) + extraPages * amount(tier?.pricePerPage),
    coverPrice: amount(prices.cover?.[cover]?.coverPriceString),
    paperPrice: amount(chosenPaper?.paperPrice) + extraPages * amount(chosenPaper?.additionalPrice),
    casesPrice: amount(prices.cases?.[choice.case ?? 0]?.casePrice),
    envelopePrice: amount(prices.envelope?.[envelope]?.envelopePriceString),
  };
  const one = roundToCents(Object.values(parts).reduce((sum, part) => sum + part));
  return { ...parts, total: roundToCents(one * quantity) };
}

const amount = (price: string | undefined): number => Number.parseFloat(price || '0');

/** Halves go up. Settling the tenth of a cent first keeps 1.005, which is stored a trifle below, from becoming 1.00. */
export const roundToCents = (price: number): number => Math.round(Math.round(price * 1000) / 10) / 100;

/** `promoPrice` is what a running promotion asks, unless that is the same; `productPrice` is what is charged. */
export interface ProductPriceResult {
  readonly defaultPrice: number;
  readonly promoPrice: number | false;
  readonly productPrice: number;
}

/** The regular price and that of a promotion, from an entry of the price list. */
export function productPrices(
  info: Prices & { readonly promoInfo?: ProductPriceInfo['promoInfo'] },
  choice: PriceChoice,
): ProductPriceResult {
  const defaultPrice = priceOf(info, choice).total;
  const promotion = info.promoInfo;
  const productPrice = promotion && !Array.isArray(promotion) ? priceOf(promotion, choice).total : defaultPrice;
  return { defaultPrice, promoPrice: productPrice !== defaultPrice && productPrice, productPrice };
}

/**
 * What so many prints cost by the rows of their paper, each with a price for all prints and one for each. Where none is
 * paid for each, they are sold in packs: one that isn't full costs what the next larger one does.
 */
export function priceOfPrints({ paper = [] }: Prices, paperCode: string | undefined, prints: number): number {
  const chosen = paper.filter((row) => row.paperCode === paperCode);
  const rows = chosen.length ? chosen : paper.filter((row) => row.paperCode === paper[0]?.paperCode);
  const isPack = rows.every(({ additionalPrice }) => !amount(additionalPrice));
  const row = isPack
    ? (rows.find(({ quantity = 0 }) => Number(quantity) >= prints) ?? rows.at(-1))
    : (rows.findLast(({ quantity = 0 }) => Number(quantity) <= prints) ?? rows[0]);
  return roundToCents(amount(row?.paperPrice) + amount(row?.additionalPrice) * prints);
}

/** What so many copies cost. Prints cost by steps of their number, which stand in the rows of their paper. */
export function pricesOfCopies(
  info: ProductPriceInfo,
  { pages, copies, ...options }: ChosenOptions & { readonly pages: number; readonly copies: number },
): ProductPriceResult {
  const minPages = Number(info.productDetail.minPage);
  const price = (prices: Prices) => {
    if (info.categoryCode === 'PRINT' && prices.paper?.length) return priceOfPrints(prices, options.paperCode, copies);
    return priceOf(prices, { pages, minPages, quantity: copies, ...placesOf(prices, options, copies) }).total;
  };
  const defaultPrice = price(info);
  const productPrice = Array.isArray(info.promoInfo) ? defaultPrice : price(info.promoInfo);
  return { defaultPrice, promoPrice: productPrice !== defaultPrice && productPrice, productPrice };
}

/** What a project costs with so many pages and these options. */
export function pricesWith(entry: ProductPriceInfo, pages: number, options: ChosenOptions): ProductPriceResult {
  // Each page is a print.
  if (entry.categoryCode === 'PRINT') return pricesOfCopies(entry, { pages, copies: pages, ...options });
  const minPages = Number(entry.productDetail.minPage);
  return productPrices(entry, { pages, minPages, ...placesOf(entry, options) });
}

/**
 * What a product's starting price holds for: its usual options, and prints in the number in which they are usually sold. A
 * set is the smallest one, with which the cart begins as well.
 */
export function startingChoice(info: ProductPriceInfo) {
  const tiers = info.defaultProductQuantities;
  const usual = info.categoryCode === 'PRINT' ? tiers.find(({ isDefault }) => isDefault === 'Yes') : undefined;
  const isCounted = info.categoryCode === 'PRINT' || info.isPackage === 'Yes';
  const copies = Number((usual ?? tiers[0])?.quantity) || 1;
  const { paperCode } = info.paper.find(({ isDefault }) => isDefault === 'Yes') ?? info.paper[0] ?? {};
  return { pages: Number(info.productDetail.minPage), paperCode, copies: isCounted ? copies : 1 };
}

/** What a product costs at least; 0 where the shop names no price. */
export const startingPrices = (info: ProductPriceInfo): ProductPriceResult =>
  pricesOfCopies(info, startingChoice(info));

/** What a page beyond those included costs now, with the product's first paper. */
export function extraPagePrice(info: ProductPriceInfo): number {
  const price = (pages: number) => productPrices(info, { pages, minPages: 0 }).productPrice;
  return roundToCents(price(1) - price(0));
}
