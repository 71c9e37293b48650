import type { Shop, User } from '../area';
import { productOf } from '../catalogue/catalogue';
import { type CatalogPrices, priceRecord } from '../catalogue/prices';
import type { Product } from '../catalogue/products/product';
import { extraPagesPrice, linePrice, paidPages, type PricedChoice } from '../prices/line-price';
import { optionCodes, type Options } from '../prices/options';
import { mayUse, storedProject } from '../projects/access';
import type { StoredProject } from '../projects/tables';
import { type CartLine, isInCart } from './tables';

/**
 * A cart line with everything that determines its price. All prices come from the catalogue, never from the request.
 */
export interface PricedLine {
  readonly line: CartLine;
  readonly productCode: string;
  readonly quantity: number;
  readonly product: Product;
  readonly record: CatalogPrices;
  /** Undefined for a product without a design. */
  readonly project: StoredProject | undefined;
  readonly choice: PricedChoice;
  /** In cents, for the whole quantity. */
  readonly price: number;
  readonly isReduced: boolean;
  /** The line's price in cents without the promotion. */
  readonly listPrice: number;
  readonly extraPages: (pages: number) => number;
}

export function pricedLine(shop: Shop, user: User, stored: CartLine, language: string): PricedLine {
  const isPlain = productOf(stored.productCode).plain;
  const project = isPlain ? undefined : storedProject(shop, stored.albumCode);
  // The project may have been converted to another product or given another cover since it was added to the cart.
  const productCode = project?.productCode ?? stored.productCode;
  const product = productOf(productCode);
  const pageCount = project?.pageCount ?? product.pages[0]!;
  const pages = paidPages({ preview: product.kind, pageCount });
  const record = priceRecord(product, language, user.oemCode, { forCart: true, pages });
  const asked = { ...stored, coverCode: project?.coverCode || stored.coverCode };
  const options = fittingOptions(record, [asked], productCode === stored.productCode);
  const line: CartLine = { ...stored, productCode, ...options };
  const choice: PricedChoice = {
    preview: product.kind,
    quantity: line.quantity,
    pageCount,
    totalPrints: project?.totalPrints ?? 1,
    ...optionCodes((_, name) => line[name]),
  };
  const price = linePrice(record, choice);
  const regular = 'paper' in record.promoInfo ? record.promoInfo : undefined;
  return {
    line,
    productCode,
    quantity: line.quantity,
    product,
    record,
    project,
    choice,
    price,
    isReduced: regular !== undefined,
    // The list price is based on single copies.
    listPrice: regular ? linePrice(record, { ...choice, quantity: 1 }, regular) * line.quantity : price,
    extraPages: (pages) => extraPagesPrice(record, choice, pages),
  };
}

/**
 * Takes the first of the choices that the product is available with, else the product's default. A withdrawn paper or
 * envelope stays if `keepsWithdrawn`, so that the cart asks the customer for another one.
 */
export const fittingOptions = (record: CatalogPrices, choices: readonly Options[], keepsWithdrawn = false): Options =>
  optionCodes((kind, name) => {
    const offered: readonly Readonly<Record<string, unknown>>[] = record[kind];
    const codes = offered.map((each) => String(each[name]));
    const usual = codes[offered.findIndex(({ isDefault }) => isDefault === 'Yes')] ?? '';
    const wanted = choices.map((choice) => choice[name]);
    const withdrawn = keepsWithdrawn && kind !== 'cover' && codes.length ? wanted.find(Boolean) : undefined;
    return wanted.find((code) => codes.includes(code)) ?? withdrawn ?? usual;
  });

/** The lines of the cart. Removes projects that were deleted or that the customer may no longer order. */
export const cartLinesOf = (shop: Shop, user: User): CartLine[] =>
  shop.database
    .all<CartLine>(`select * from cartLines where userId = ? and ${isInCart} order by id`, user.id)
    .filter((line) => {
      if (productOf(line.productCode).plain) return true;
      const project = storedProject(shop, line.albumCode);
      if (project && !project.deleted && mayUse(shop, user, project, 'allowOrder')) return true;
      shop.database.run('delete from cartLines where id = ?', line.id);
      return false;
    });

export const cartOf = (shop: Shop, user: User, language: string): PricedLine[] =>
  cartLinesOf(shop, user).map((line) => pricedLine(shop, user, line, language));
