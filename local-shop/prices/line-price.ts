import { cents } from './money';
import type { PaperRow, PriceLists, PriceRecord } from './price-record';

/** What a cart line's price depends on. */
export interface PricedChoice {
  /** Product kind, as in "PHOTOBOOK". */
  readonly preview: string;
  readonly quantity: number;
  readonly pageCount: number;
  readonly totalPrints: number;
  readonly paperCode: string;
  readonly coverCode: string;
  readonly envelopesCode: string;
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
    const rows = rowsOf(prices.paper, choice.paperCode);
    // Packs have no price per print.
    const isPack = rows.every((each) => !Number(each.additionalPrice));
    const row = isPack ? packFor(rows) : paperFor(prices.paper, choice.paperCode, prints)!;
    return cents(Number(row.paperPrice) + Number(row.additionalPrice) * prints);
  }
  const extra = extraPages(record, choice);
  const first = prices.defaultProductQuantities[0];
  const paper = paperFor(prices.paper, choice.paperCode, choice.quantity);
  // The default cover and envelope have no surcharge.
  const cover = prices.cover.find((each) => each.coverCode === choice.coverCode);
  const envelope = prices.envelope.find((each) => each.envelopesCode === choice.envelopesCode);
  const unit =
    Number(first?.price ?? 0) +
    extra * Number(first?.pricePerPage ?? 0) +
    Number(paper?.paperPrice ?? 0) +
    extra * Number(paper?.additionalPrice ?? 0) +
    Number(cover?.coverPriceString ?? 0) +
    Number(envelope?.envelopePriceString ?? 0) +
    // Customers can't choose a case. The first one comes with the product.
    Number(prices.cases[0]?.casePrice ?? 0);
  return cents(unit) * choice.quantity;
}

/** Price of the pages beyond the included ones, for at most `pages` of them. */
export function extraPagesPrice(record: PriceRecord, choice: PricedChoice, pages = Infinity): number {
  const extra = Math.min(pages, Math.max(0, extraPages(record, choice)));
  const paper = paperFor(record.paper, choice.paperCode, choice.quantity);
  const each = Number(record.defaultProductQuantities[0]?.pricePerPage ?? 0) + Number(paper?.additionalPrice ?? 0);
  return countedByPrint.has(choice.preview) ? 0 : cents(extra * each) * choice.quantity;
}

const extraPages = (record: PriceRecord, choice: PricedChoice): number =>
  paidPages(choice) - record.productDetail.minPage;

/** Number of pages for which the customer pays. */
export const paidPages = ({ preview, pageCount }: Pick<PricedChoice, 'preview' | 'pageCount'>): number =>
  pageCount - (withFrontPage.has(preview) ? 1 : 0);

/** The rows of a paper, or of the default paper if the paper is no longer available. */
function rowsOf(rows: readonly PaperRow[], paperCode: string): readonly PaperRow[] {
  const own = rows.filter((row) => row.paperCode === paperCode);
  return own.length ? own : rows.filter(({ isDefault }) => isDefault === 'Yes');
}

/** The row of a paper for a number of copies: the highest price step that the copies reach, or else the lowest one. */
function paperFor(rows: readonly PaperRow[], paperCode: string, copies: number): PaperRow | undefined {
  const paper = rowsOf(rows, paperCode);
  return paper.findLast((row) => Number(row.quantity) <= copies) ?? paper[0];
}
