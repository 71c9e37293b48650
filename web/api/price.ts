import type { OptionCode } from './options';
import type { PriceLists, ProductPriceInfo } from './records/price';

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
  const papers = rowsOfPaper(lists, choice.paperCode);
  if (isByPrint) {
    const total = papers.length ? priceOfPrints(papers, pages) : priceOfPacks(info, lists, pages);
    return { total, extraPages: 0, envelope: 0 };
  }
  const { copies = leastCopies(info) } = choice;
  const [tier] = lists.defaultProductQuantities;
  const paper = stepFor(papers, copies);
  const cover = optionOf(lists.cover, ({ coverCode }) => coverCode === choice.coverCode);
  const envelope = optionOf(lists.envelope, ({ envelopesCode }) => envelopesCode === choice.envelopesCode);
  const further = pages - Number(info.productDetail.minPage);
  const eachPage = amount(tier?.pricePerPage) + amount(paper?.additionalPrice);
  const parts = [tier?.price, paper?.paperPrice, cover?.coverPriceString, envelope?.envelopePriceString];
  // Customers can't choose a case. The first one belongs to the product.
  const whole = [...parts, lists.cases[0]?.casePrice].reduce((sum, part) => sum + amount(part), further * eachPage);
  return {
    total: roundToCents(roundToCents(whole) * copies),
    extraPages: roundToCents(Math.max(0, further) * eachPage) * copies,
    envelope: amount(envelope?.envelopePriceString),
  };
}

/** The smallest number of copies that can be ordered. For sets, the size of the smallest set. */
export const leastCopies = ({ isPackage, defaultProductQuantities }: ProductPriceInfo): number =>
  (isPackage === 'Yes' && Number(defaultProductQuantities[0]?.quantity)) || 1;

/** The chosen option, or else the product's default. */
const optionOf = <Option extends { readonly isDefault: 'Yes' | 'No' }>(
  options: readonly Option[],
  isChosen: (option: Option) => boolean = () => false,
): Option | undefined => options.find(isChosen) ?? options.find(({ isDefault }) => isDefault === 'Yes') ?? options[0];

type PaperRow = PriceLists['paper'][number];

/** The rows of a paper in the price list: one for each number of copies or prints from which the price changes. */
function rowsOfPaper({ paper }: PriceLists, code: string | undefined): readonly PaperRow[] {
  const chosen = optionOf(paper, ({ paperCode }) => paperCode === code);
  return paper.filter(({ paperCode }) => paperCode === chosen?.paperCode);
}

const stepFor = (rows: readonly PaperRow[], count: number): PaperRow | undefined =>
  rows.findLast(({ quantity }) => Number(quantity) <= count) ?? rows[0];

/**
 * The price of a number of prints. Each row has a price for all prints and a price per print. If no row has a price per
 * print, prints are sold in packs, and a pack that isn't full costs the same as a full one.
 */
function priceOfPrints(rows: readonly PaperRow[], prints: number): number {
  const isPack = rows.every(({ additionalPrice }) => !amount(additionalPrice));
  const row = isPack ? packFor(rows, prints) : stepFor(rows, prints);
  return roundToCents(amount(row?.paperPrice) + amount(row?.additionalPrice) * prints);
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
  const usual = optionOf(info.defaultProductQuantities);
  return {
    pages: Number(isByPrint ? usual?.quantity : info.productDetail.minPage) || 1,
    isByPrint,
    copies: leastCopies(info),
    paperCode: optionOf(info.paper)?.paperCode ?? '',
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
