import { type OptionKind, optionKinds, productOptions } from '#web/api/options';
import type { CartItem } from '#web/api/records/cart';
import type { PricedOption, ProductPriceInfo } from '#web/api/records/price';
import type { ProductInformation } from '#web/api/records/product';
import { shownPages } from '#web/document/product-rules';
import { isSoldByPrint } from '#web/document/product-traits';

/** A line of the cart with the product information of the catalogue. */
export interface CartLine {
  readonly item: CartItem;
  readonly product: ProductInformation | undefined;
  /** The current prices. During a promotion, `promoInfo` contains the regular ones. */
  readonly prices: ProductPriceInfo;
  /** Whether the project would be printed incompletely, which only its owner can fix. */
  readonly isUnfinished?: boolean;
}

/** Whether the line has a project. Products without a design use their product code as album code. */
export const isDesigned = ({ albumCode, productCode }: CartItem): boolean => albumCode !== productCode;

/** Whether the line is counted in prints instead of copies. */
export const isCountedByPrint = ({ product }: CartLine): boolean => isSoldByPrint(product?.preview ?? '');

export const isAvailable = ({ item }: CartLine): boolean => item.productStatus === 'Active';

/** Whether the customer can order any number of copies. */
export const hasQuantity = (line: CartLine): boolean =>
  line.prices.isPackage !== 'Yes' && !isCountedByPrint(line) && isAvailable(line);

/**
 * The project's own title. Empty for single prints, whose project may have several lines, and for projects that are
 * named after their product.
 */
export const projectTitle = (line: CartLine): string =>
  isCountedByPrint(line) || line.item.projectName === line.product?.online_text ? '' : line.item.projectName;

/** What a line orders, for the review before payment. */
export const lineInReview = (line: CartLine) => ({
  line,
  name: line.product?.online_text ?? '',
  project: projectTitle(line),
  quantity: isCountedByPrint(line) ? line.item.totalPrints : line.item.quantity,
  pages: shownPages(Number(line.item.pageCount), line.product?.preview ?? ''),
  options: optionGroups(line).flatMap(({ chosen }) => chosen?.name ?? []),
});

export interface OptionGroup {
  readonly kind: OptionKind;
  readonly choices: readonly PricedOption[];
  readonly chosen: PricedOption | undefined;
  readonly isFixed: boolean;
}

/** The options of a line, each once. Envelopes are only shown if there are several. */
export const optionGroups = ({ item, prices }: CartLine): OptionGroup[] =>
  optionKinds
    .map((kind) => {
      const { code, mayChange } = productOptions[kind];
      const choices = [...new Map(prices[kind].map((option) => [option.code, option])).values()];
      const chosen = choices.length === 1 ? choices[0] : choices.find((choice) => choice.code === item[code]);
      return { kind, choices, chosen, isFixed: !!chosen && (choices.length < 2 || item[mayChange] === 'No') };
    })
    .filter(({ kind, choices }) => choices.length > (kind === 'envelope' ? 1 : 0));

/**
 * Whether an option still has to be chosen before the line has a price. Covers don't count, because they are part of
 * the design.
 */
export const isUndecided = (line: CartLine): boolean =>
  optionGroups(line).some(({ kind, chosen }) => kind !== 'cover' && !chosen);

/** The quantities in which a package is sold, plus the line's own, which an older order may have set. */
export const packagesOf = ({ item, prices }: CartLine): number[] =>
  prices.isPackage === 'Yes'
    ? [...new Set([...prices.defaultProductQuantities, item].map(({ quantity }) => Number(quantity)))].toSorted(
        (one, other) => one - other,
      )
    : [];
