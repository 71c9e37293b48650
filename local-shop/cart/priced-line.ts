import type { Shop } from '../area';
import { productOf } from '../catalogue/catalogue';
import { type CatalogPrices, priceRecord } from '../catalogue/prices';
import type { Product } from '../catalogue/products/product';
import { extraPagesPrice, linePrice, type PricedChoice } from '../prices/line-price';
import type { StoredProject } from '../projects/tables';
import type { CartLine } from './tables';

/** A line of the cart with all that its price depends on. The prices are the catalogue's, whatever the page believes. */
export interface PricedLine {
  readonly line: CartLine;
  readonly productCode: string;
  readonly quantity: number;
  readonly product: Product;
  readonly record: CatalogPrices;
  /** Nothing for a product without a design. */
  readonly project: StoredProject | undefined;
  readonly choice: PricedChoice;
  /** In cents, for the whole quantity. */
  readonly price: number;
  readonly isReduced: boolean;
  readonly extraPages: (pages: number) => number;
}

export function pricedLine(shop: Shop, line: CartLine, language: string): PricedLine {
  const product = productOf(line.productCode);
  const record = priceRecord(product, language, true);
  const project = product.plain
    ? undefined
    : shop.database.get<StoredProject>('select * from projects where albumCode = ?', line.albumCode);
  const choice: PricedChoice = {
    preview: product.kind,
    quantity: line.quantity,
    // The project may have grown since it was put into the cart; what is printed is what is paid.
    pageCount: project?.pageCount ?? product.pages[0],
    totalPrints: project?.totalPrints ?? 1,
    paperCode: line.paperCode,
    coverCode: line.coverCode,
    envelopesCode: line.envelopesCode,
  };
  return {
    line,
    productCode: line.productCode,
    quantity: line.quantity,
    product,
    record,
    project,
    choice,
    price: linePrice(record, choice),
    isReduced: !Array.isArray(record.promoInfo),
    extraPages: (pages) => extraPagesPrice(record, choice, pages),
  };
}

export const cartOf = (shop: Shop, userId: string, language: string): PricedLine[] =>
  shop.database
    .all<CartLine>('select * from cartLines where userId = ? order by id', userId)
    .map((line) => pricedLine(shop, line, language));
