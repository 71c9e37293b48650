import { startingChoice } from '#web/api/price';
import type { CategoryProduct } from '#web/api/records/files';
import type { ProductDetail } from '#web/api/records/product';
import { isSoldByPrint, productKind } from '#web/document/product-traits';
import { countedPages } from '../product-detail';

export interface PriceChoices {
  /** Numbers of pages, months or prints. `count` determines the price, `shown` is what customers see. */
  readonly pages: readonly { readonly count: number; readonly shown: number }[];
  readonly papers: readonly { readonly code: string; readonly name: string }[];
  /**
   * Quantities in which the product is sold, or from which each copy costs less. Empty for prints, which are counted as
   * pages.
   */
  readonly copies: readonly number[];
  /** The choice whose price is shown on the product's page. */
  readonly usual: ReturnType<typeof startingChoice>;
}

/** Returns the choices that affect the price of a product. */
export function choicesOf(detail: ProductDetail): PriceChoices {
  const { priceDefault: info, preview, MinPage, PageRange } = detail;
  const isByPrint = isSoldByPrint(preview);
  const notCounted = countedPages(detail) - Number(MinPage);
  // Further pages of a card are other cards in the same project.
  const range = productKind(preview) === 'INPAGE' ? [] : PageRange.split(',').map(Number).filter(Boolean);
  const steps = info.isPackage === 'Yes' ? info.defaultProductQuantities : info.paper;
  const copies = [...new Set(steps.map(({ quantity }) => Number(quantity)))].sort((a, b) => a - b);
  // Prints that aren't sold in packs can be ordered in any number.
  const counts = isByPrint && range.length < 2 ? copies : range;
  const usual = startingChoice(info, isByPrint);
  return {
    pages: (counts.length ? counts : [usual.pages]).map((count) => ({ count, shown: count + notCounted })),
    papers: [...new Map(info.paper.map(({ code, name }) => [code, name]))].map(([code, name]) => ({ code, name })),
    copies: isByPrint ? [] : copies,
    usual,
  };
}

/** Where a folded card opens, from the shop's preview type: at the side ("CARD-ALF") or at the top ("CARD-ATF"). */
export type CardFold = 'LF' | 'TF';
export const cardFoldOf = ({ preview_type }: Pick<CategoryProduct, 'preview_type'>): CardFold | undefined =>
  /^.{6}(LF|TF)/.exec(preview_type)?.[1] as CardFold | undefined;
