import type { PriceLists, ProductPriceInfo } from './records/price';

/** What the customer chose, by the codes that projects and carts keep. For a missing one the product's default counts. */
export interface ChosenOptions {
  readonly coverCode?: string;
  readonly paperCode?: string;
  readonly envelopesCode?: string;
}

/** All that the price of a product depends on. */
export interface PricedChoice extends ChosenOptions {
  /** Pages that are paid for, or prints. */
  readonly pages: number;
  /** The product is sold by the print, at the steps of its paper. */
  readonly isByPrint: boolean;
  /** As few as can be ordered, when missing: a set has several. */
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
 * What a product costs by its own price lists, or by those of its promotion. One copy is rounded to the cent first, so that
 * 3 copies cost 3 times one.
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
  // Cases aren't offered for a choice: the first one belongs to the product.
  const whole = [...parts, lists.cases[0]?.casePrice].reduce((sum, part) => sum + amount(part), further * eachPage);
  return {
    total: roundToCents(roundToCents(whole) * copies),
    extraPages: roundToCents(Math.max(0, further) * eachPage) * copies,
    envelope: amount(envelope?.envelopePriceString),
  };
}

/** Sets are sold from their smallest one on. */
export const leastCopies = ({ isPackage, defaultProductQuantities }: ProductPriceInfo): number =>
  (isPackage === 'Yes' && Number(defaultProductQuantities[0]?.quantity)) || 1;

/** The chosen option, or the one that the product comes with. */
const optionOf = <Option extends { readonly isDefault: 'Yes' | 'No' }>(
  options: readonly Option[],
  isChosen: (option: Option) => boolean = () => false,
): Option | undefined => options.find(isChosen) ?? options.find(({ isDefault }) => isDefault === 'Yes') ?? options[0];

type PaperRow = PriceLists['paper'][number];

/** A paper stands in the list once for each number of copies, or of prints, from which it has another price. */
function rowsOfPaper({ paper }: PriceLists, code: string | undefined): readonly PaperRow[] {
  const chosen = optionOf(paper, ({ paperCode }) => paperCode === code);
  return paper.filter(({ paperCode }) => paperCode === chosen?.paperCode);
}

const stepFor = (rows: readonly PaperRow[], count: number): PaperRow | undefined =>
  rows.findLast(({ quantity }) => Number(quantity) <= count) ?? rows[0];

/**
 * What so many prints cost: each row has a price for all prints and one for each. Where none is paid for each, they are sold
 * in packs: one that isn't full costs what the next larger one does.
 */
function priceOfPrints(rows: readonly PaperRow[], prints: number): number {
  const isPack = rows.every(({ additionalPrice }) => !amount(additionalPrice));
  const row = isPack ? packFor(rows, prints) : stepFor(rows, prints);
  return roundToCents(amount(row?.paperPrice) + amount(row?.additionalPrice) * prints);
}

/** Packs of prints without a choice of paper. Prints beyond the largest one cost theirs. */
function priceOfPacks(info: ProductPriceInfo, { defaultProductQuantities }: PriceLists, prints: number): number {
  const pack = packFor(defaultProductQuantities, prints);
  const held = Math.max(Number(pack?.quantity), Number(info.productDetail.minPage));
  return roundToCents(amount(pack?.price) + Math.max(0, prints - held) * amount(pack?.pricePerPage));
}

const packFor = <Pack extends { readonly quantity: number }>(packs: readonly Pack[], prints: number) =>
  packs.find(({ quantity }) => Number(quantity) >= prints) ?? packs.at(-1);

const amount = (price: string | undefined): number => Number.parseFloat(price || '0');

/** Halves go up. Settling the tenth of a cent first keeps 1.005, which is stored a trifle below, from becoming 1.00. */
export const roundToCents = (price: number): number => Math.round(Math.round(price * 1000) / 10) / 100;

/** `promoPrice` is what a running promotion asks, unless that is the same; `productPrice` is what is charged. */
export interface ProductPriceResult {
  readonly defaultPrice: number;
  readonly promoPrice: number | false;
  readonly productPrice: number;
  /** For how many copies: a set has several. */
  readonly copies: number;
}

/** The regular price and that of a promotion, by an entry of the price list. The cart's entries have them the other way round. */
export function pricesOf(info: ProductPriceInfo, choice: PricedChoice): ProductPriceResult {
  const defaultPrice = priceOf(info, choice).total;
  const productPrice = Array.isArray(info.promoInfo) ? defaultPrice : priceOf(info, choice, info.promoInfo).total;
  const copies = choice.isByPrint ? 1 : (choice.copies ?? leastCopies(info));
  return { defaultPrice, promoPrice: productPrice !== defaultPrice && productPrice, productPrice, copies };
}

/**
 * What a product's starting price holds for: its usual paper, and its fewest pages or prints in the number in which they are
 * usually sold.
 */
export function startingChoice(info: ProductPriceInfo, isByPrint: boolean) {
  const usual = optionOf(info.defaultProductQuantities);
  return {
    pages: Number(isByPrint ? usual?.quantity : info.productDetail.minPage) || 1,
    isByPrint,
    copies: leastCopies(info),
    paperCode: optionOf(info.paper)?.paperCode ?? '',
  } satisfies PricedChoice;
}

/** What a product costs at least; 0 where the shop names no price. */
export const startingPrices = (info: ProductPriceInfo, isByPrint: boolean): ProductPriceResult =>
  pricesOf(info, startingChoice(info, isByPrint));

/** What a page beyond those included costs now. */
export function extraPagePrice(info: ProductPriceInfo): number {
  const price = (pages: number) => pricesOf(info, { pages, isByPrint: false, copies: 1 }).productPrice;
  const included = Number(info.productDetail.minPage);
  return roundToCents(price(included + 1) - price(included));
}
