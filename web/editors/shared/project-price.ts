import { computed, effect, inject, type Signal, signal, untracked } from '@angular/core';
import type { ProductPriceResult } from '#web/api/price';
import { PriceService } from '#web/api/price-service';
import { pricedPages } from '#web/document/product-rules';
import type { ProjectSession } from './project-session';

/**
 * What the project costs as it is now, or with another number of pages; missing until the shop has answered. For as long
 * as the calling screen lives.
 */
export function projectPrice(
  session: ProjectSession,
  pageCount: () => number = session.pricedPages,
): Signal<ProductPriceResult | undefined> {
  const prices = inject(PriceService);
  const price = signal<ProductPriceResult | undefined>(undefined);
  // Only what the price depends on: most changes of a project leave it as it is.
  const { project } = session.editor;
  const cover = computed(() => project().cover);
  const paper = computed(() => project().paper);
  const envelope = computed(() => project().envelope);
  effect((onCleanup) => {
    const { productCode } = session.product();
    const pages = pageCount();
    let isLatest = true;
    onCleanup(() => (isLatest = false));
    if (!productCode) return;
    const options = { coverCode: cover(), paperCode: paper(), envelopesCode: envelope() };
    void untracked(() => prices.calculateProductPrice(productCode, pages, options)).then((answer) => {
      if (isLatest) price.set(answer.success ? answer : undefined);
    });
  });
  return price;
}

/** What so many further pages add to the price, as the edition writes it; a dash where the shop doesn't answer. */
export async function priceOfFurther(
  { editor, prices, product, pageCount }: ProjectSession,
  further: number,
): Promise<string> {
  const { productCode, preview } = product();
  const { cover, paper, envelope } = editor.project();
  const options = { coverCode: cover, paperCode: paper, envelopesCode: envelope };
  const [now, then] = await Promise.all(
    [pageCount(), pageCount() + further].map((pages) =>
      prices.calculateProductPrice(productCode, pricedPages(pages, preview), options),
    ),
  );
  return now?.success && then?.success ? prices.formatPrice(then.productPrice - now.productPrice) : '–';
}
