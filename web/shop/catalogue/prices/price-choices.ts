import type { CategoryProduct } from '#web/api/records/files';
import type { ProductDetail } from '#web/api/records/product';
import { countedPages } from '../product-detail';

export interface PriceChoices {
  /** `count` is what is priced, `shown` what customers count. */
  readonly pages: readonly { readonly count: number; readonly shown: number }[];
  readonly papers: readonly { readonly code: string; readonly name: string }[];
  /** Numbers in which the product is sold, or from which each costs less. */
  readonly copies: readonly number[];
}

/** What besides the product itself decides its price. */
export function choicesOf(detail: ProductDetail): PriceChoices {
  const { paper, defaultProductQuantities, isPackage } = detail.priceDefault;
  const notCounted = countedPages(detail) - Number(detail.MinPage);
  const counts = detail.PageRange.split(',').map(Number).filter(Boolean);
  const steps = isPackage === 'Yes' ? defaultProductQuantities : paper;
  return {
    pages: (counts.length ? counts : [Number(detail.MinPage)]).map((count) => ({ count, shown: count + notCounted })),
    papers: [...new Map(paper.map(({ paperCode, paperName }) => [paperCode, paperName]))].map(([code, name]) => ({
      code,
      name,
    })),
    copies: [...new Set(steps.map(({ quantity }) => Number(quantity)))].sort((a, b) => a - b),
  };
}

/** Where a folded card opens, by the shop's name of its kind: at the side ("CARD-ALF") or at the top ("CARD-ATF"). */
export type CardFold = 'LF' | 'TF';
export const cardFoldOf = ({ preview_type }: Pick<CategoryProduct, 'preview_type'>): CardFold | undefined =>
  /^.{6}(LF|TF)/.exec(preview_type)?.[1] as CardFold | undefined;
