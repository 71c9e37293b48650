import { byOptionKind, type OptionCode, optionKinds } from './options';
import type { PricedOption, PriceLists, ProductPriceInfo } from './records/price';

/** The customer's options, by the codes in projects and carts. If one is missing, the product's default applies. */
export type ChosenOptions = Readonly<Partial<Record<OptionCode, string>>>;

/** Everything that affects the price of a product. */
export interface PricedChoice extends ChosenOptions {
  /** Number of pages or prints to pay for. */
  readonly pages: number;
  /** Whether the product is sold by the print, with the price steps of its paper. */
  readonly isByPrint: boolean;
  /** Defaults to the smallest number that can be ordered, which is more than 1 for a set. */
  readonly copies?: number;
}

export interface Price {
  /** For all copies. */
  readonly total: number;
  /** Part of `total`: pages beyond the included ones. */
  readonly extraPages: number;
  /** Part of the price of each copy. */
  readonly envelope: number;
}

/**
 * The price of a product from its regular price lists or those of a promotion. The price of one copy is rounded to the
 * cent first, so that 3 copies cost exactly 3 times as much.
 */
export function priceOf(info: ProductPriceInfo, choice: PricedChoice, lists: PriceLists = info): Price {
  const { pages, isByPrint } = choice;
  const rows = byOptionKind((kind, code) => rowsOf(lists[kind], choice[code]));
  if (isByPrint) {
    const total = rows.paper.length ? priceOfPrints(rows.paper, pages) : priceOfPacks(info, lists, pages);
    return { total, extraPages: 0, envelope: 0 };
  }
  const { copies = leastCopies(info) } = choice;
  const [tier] = lists.defaultProductQuantities;
  const chosen = optionKinds.map((kind) => stepFor(rows[kind], copies));
  const further = pages - Number(info.productDetail.minPage);
  const eachPage = sumOf([tier?.pricePerPage, ...chosen.map((option) => option?.additionalPrice)]);
  // Customers can't choose a case. The first one belongs to the product.
  const parts = [tier?.price, ...chosen.map((option) => option?.price), lists.cases[0]?.casePrice];
  return {
    total: roundToCents(roundToCents(sumOf(parts) + further * eachPage) * copies),
    extraPages: roundToCents(Math.max(0, further) * eachPage) * copies,
    envelope: amount(stepFor(rows.envelope, copies)?.price),
  };
}

/** The smallest number of copies that can be ordered. For sets, the size of the smallest set. */
export const leastCopies = ({ isPackage, defaultProductQuantities }: ProductPriceInfo): number =>
  (isPackage === 'Yes' && Number(defaultProductQuantities[0]?.quantity)) || 1;

const usualOf = <Option extends { readonly isDefault: 'Yes' | 'No' }>(offered: readonly Option[]): Option | undefined =>
  offered.find(({ isDefault }) => isDefault === 'Yes') ?? offered[0];

/**
 * The rows of the chosen option in the price list, or else of the product's default: one for each number of copies or
 * prints from which the price changes.
 */
function rowsOf(offered: readonly PricedOption[], wanted: string | undefined): readonly PricedOption[] {
  const chosen = offered.find(({ code }) => code === wanted) ?? usualOf(offered);
  return offered.filter(({ code }) => code === chosen?.code);
}

const stepFor = (rows: readonly PricedOption[], count: number): PricedOption | undefined =>
  rows.findLast(({ quantity }) => Number(quantity) <= count) ?? rows[0];

/**
 * The price of a number of prints. Each row has a price for all prints and a price per print. If no row has a price per
 * print, prints are sold in packs, and a pack that isn't full costs the same as a full one.
 */
function priceOfPrints(rows: readonly PricedOption[], prints: number): number {
  const isPack = rows.every(({ additionalPrice }) => !amount(additionalPrice));
  const row = isPack ? packFor(rows, prints) : stepFor(rows, prints);
  return roundToCents(amount(row?.price) + amount(row?.additionalPrice) * prints);
}

/** The price of prints in packs, without a choice of paper. Prints beyond the largest pack are charged one by one. */
function priceOfPacks(info: ProductPriceInfo, { defaultProductQuantities }: PriceLists, prints: number): number {
  const pack = packFor(defaultProductQuantities, prints);
  const held = Math.max(Number(pack?.quantity), Number(info.productDetail.minPage));
  return roundToCents(amount(pack?.price) + Math.max(0, prints - held) * amount(pack?.pricePerPage));
}

const packFor = <Pack extends { readonly quantity: number }>(packs: readonly Pack[], prints: number) =>
  packs.find(({ quantity }) => Number(quantity) >= prints) ?? packs.at(-1);

const amount = (price: string | undefined): number => Number.parseFloat(price || '0');
const sumOf = (prices: readonly (string | undefined)[]): number =>
  prices.reduce((sum, price) => sum + amount(price), 0);

/** Rounds half a cent up. Rounding to 0.1 cents first keeps 1.005, which is stored as a bit less, from becoming 1. */
export const roundToCents = (price: number): number => Math.round(Math.round(price * 1000) / 10) / 100;

/** `promoPrice` is the price in a promotion, unless it equals the regular one. `productPrice` is the price to pay. */
export interface ProductPriceResult {
  readonly defaultPrice: number;
  readonly promoPrice: number | false;
  readonly productPrice: number;
  /** Number of copies that the prices are for. A set has several. */
  readonly copies: number;
}

/** The regular and the promotional price, from an entry of the price list. In the cart's entries, they are swapped. */
export function pricesOf(info: ProductPriceInfo, choice: PricedChoice): ProductPriceResult {
  const defaultPrice = priceOf(info, choice).total;
  const productPrice = Array.isArray(info.promoInfo) ? defaultPrice : priceOf(info, choice, info.promoInfo).total;
  const copies = choice.isByPrint ? 1 : (choice.copies ?? leastCopies(info));
  return { defaultPrice, promoPrice: productPrice !== defaultPrice && productPrice, productPrice, copies };
}

/** The choice behind a starting price: the default paper, with the fewest pages or the usual number of prints. */
export function startingChoice(info: ProductPriceInfo, isByPrint: boolean) {
  const usual = usualOf(info.defaultProductQuantities);
  return {
    pages: Number(isByPrint ? usual?.quantity : info.productDetail.minPage) || 1,
    isByPrint,
    copies: leastCopies(info),
    paperCode: usualOf(info.paper)?.code ?? '',
  } satisfies PricedChoice;
}

/** The starting price of a product. 0 if the shop has no price. */
export const startingPrices = (info: ProductPriceInfo, isByPrint: boolean): ProductPriceResult =>
  pricesOf(info, startingChoice(info, isByPrint));

/** The current price of a page beyond the included ones. */
export function extraPagePrice(info: ProductPriceInfo): number {
  const price = (pages: number) => pricesOf(info, { pages, isByPrint: false, copies: 1 }).productPrice;
  const included = Number(info.productDetail.minPage);
  return roundToCents(price(included + 1) - price(included));
}
