import { cents, sum } from './money';
import { type OptionKind, optionKinds, options, type Options } from './options';
import type { PriceLists, PriceRecord } from './price-record';

/** What a cart line's price depends on. */
export interface PricedChoice extends Options {
  /** Product kind, as in "PHOTOBOOK". */
  readonly preview: string;
  readonly quantity: number;
  readonly pageCount: number;
  readonly totalPrints: number;
}

const countedByPrint = new Set(['PRINT', 'RETRO']);
/** Calendars whose front page counts as a page of the project, but not as one of the pages included in the price. */
const withFrontPage = new Set(['WALLCALENDAR', 'DESKCALENDAR']);

/** Price of the whole line in cents, including options and quantity. */
export function linePrice(record: PriceRecord, choice: PricedChoice, prices: PriceLists = record): number {
  if (countedByPrint.has(choice.preview)) {
    const prints = Math.max(1, choice.totalPrints);
    // Prints that don't fill a pack cost as much as the next larger pack.
    const packFor = <Pack extends { readonly quantity: number }>(packs: readonly Pack[]) =>
      packs.find(({ quantity }) => quantity >= prints) ?? packs.at(-1)!;
    if (!prices.paper.length) return cents(packFor(prices.defaultProductQuantities).price);
    const steps = stepsOf(prices, 'paper', choice);
    // Packs have no price per print.
    const isPack = steps.every((each) => !each.additionalPrice);
    const { price, additionalPrice } = isPack ? packFor(steps) : stepFor(steps, prints)!;
    return cents(price + additionalPrice * prints);
  }
  const extra = extraPages(record, choice);
  const first = prices.defaultProductQuantities[0];
  const unit =
    Number(first?.price ?? 0) +
    extra * Number(first?.pricePerPage ?? 0) +
    sum(chosenSteps(prices, choice).map(({ price, additionalPrice }) => price + extra * additionalPrice)) +
    // Customers can't choose a case. The first one comes with the product.
    Number(prices.cases[0]?.casePrice ?? 0);
  return cents(unit) * choice.quantity;
}

/** Price of the pages beyond the included ones, for at most `pages` of them. */
export function extraPagesPrice(record: PriceRecord, choice: PricedChoice, pages = Infinity): number {
  const extra = Math.min(pages, Math.max(0, extraPages(record, choice)));
  const surcharges = chosenSteps(record, choice).map(({ additionalPrice }) => additionalPrice);
  const each = Number(record.defaultProductQuantities[0]?.pricePerPage ?? 0) + sum(surcharges);
  return countedByPrint.has(choice.preview) ? 0 : cents(extra * each) * choice.quantity;
}

const extraPages = (record: PriceRecord, choice: PricedChoice): number =>
  paidPages(choice) - record.productDetail.minPage;

/** Number of pages for which the customer pays. */
export const paidPages = ({ preview, pageCount }: Pick<PricedChoice, 'preview' | 'pageCount'>): number =>
  pageCount - (withFrontPage.has(preview) ? 1 : 0);

interface PriceStep {
  /** The number of copies or prints from which the step applies. */
  readonly quantity: number;
  readonly price: number;
  readonly additionalPrice: number;
}

/** The price steps of the chosen option, or of the default one if the chosen one is no longer available. */
function stepsOf(prices: PriceLists, kind: OptionKind, choice: Options): readonly PriceStep[] {
  const { code, price } = options[kind];
  const rows: readonly Readonly<Record<string, unknown>>[] = prices[kind];
  const own = rows.filter((row) => row[code] === choice[code]);
  return (own.length ? own : rows.filter(({ isDefault }) => isDefault === 'Yes')).map((row) => ({
    quantity: Number(row.quantity ?? 1),
    price: Number(row[price]),
    additionalPrice: Number(row.additionalPrice ?? 0),
  }));
}

/** The price step of each chosen option. */
const chosenSteps = (prices: PriceLists, choice: PricedChoice): readonly PriceStep[] =>
  optionKinds.flatMap((kind) => stepFor(stepsOf(prices, kind, choice), choice.quantity) ?? []);

/** The highest price step that the copies reach, or else the lowest one. */
const stepFor = (steps: readonly PriceStep[], copies: number): PriceStep | undefined =>
  steps.findLast(({ quantity }) => quantity <= copies) ?? steps[0];
