/*
 * Fetches a price entry for each format that lacks one and calculates the prices locally, so a new
 * number of prints or another paper needs no further request. Entries collect in `infos`; `each`
 * combines them with the current project, and `all` adds up the results. `printPrices` has to be
 * called in an injection context, because it uses `inject` and `effect`.
 */
import { computed, effect, inject, signal, untracked } from '@angular/core';
import { retryWhenBack } from '#web/api/mend-when-back';
import { pricesOf, type ProductPriceResult, roundToCents } from '#web/api/price';
import { PriceService } from '#web/api/price-service';
import type { ProductPriceInfo } from '#web/api/records/price';
import { printCount } from '#web/document/changes';
import { printsOf } from '#web/document/prints/prints';
import type { ProjectSession } from '#web/editors/shared/project-session';
import { PrintFormats } from './print-formats';

/** Calculates the price of each format and of all together, for as long as the calling component lives. */
export function printPrices({ editor, get }: ProjectSession) {
  const formats = get(PrintFormats).all;
  const prices = inject(PriceService);
  const infos = signal<ReadonlyMap<string, ProductPriceInfo>>(new Map());
  const lacking = () => formats().filter(({ productCode }) => !infos().has(productCode));
  const ask = () =>
    Promise.all(
      lacking().map(async ({ productCode, product }) => {
        const reply = await prices.priceEntry(productCode, product.minPage);
        // Replies can arrive in any order, so each one extends the latest map. A failed reply adds
        // nothing, which leaves the format in `lacking` for the next attempt.
        if (reply.success) infos.update((known) => new Map(known).set(productCode, reply.entry));
      }),
    );
  effect(() => {
    formats();
    // `lacking` reads `infos`. If that were tracked, every reply would run the effect again and
    // repeat requests that are still pending.
    untracked(() => void ask());
  });
  retryWhenBack(() => lacking().length > 0, ask);
  /** Prices by product code. Formats are missing until the shop has answered. */
  const each = computed((): ReadonlyMap<string, FormatPrice> => {
    const project = editor.project();
    return new Map(
      formats().flatMap(({ productCode, product, paper }) => {
        const count = printCount({ pages: printsOf(project, product) });
        const info = infos().get(productCode);
        // Leaving the format out, rather than giving it a price of 0, lets `all` notice that an
        // answer is outstanding.
        if (!info) return [];
        const price = count
          ? pricesOf(info, { pages: count, isByPrint: true, paperCode: paper })
          : { defaultPrice: 0, promoPrice: false as const, productPrice: 0 };
        return [[productCode, { ...price, count }] as const];
      }),
    );
  });
  const all = computed((): FormatPrice | undefined => {
    const known = [...each().values()];
    // With two formats and one known price there is no total, since a partial sum would look like
    // the full price.
    if (!known.length || known.length < formats().length) return undefined;
    const sum = (of: (price: FormatPrice) => number) =>
      roundToCents(known.reduce((total, price) => total + of(price), 0));
    const [defaultPrice, productPrice] = [sum((price) => price.defaultPrice), sum((price) => price.productPrice)];
    // Default prices of 10 and 5 with product prices of 8 and 5 give 15 and 13, so the promo price
    // is 13. Equal sums give false.
    const promoPrice = productPrice !== defaultPrice && productPrice;
    return { defaultPrice, productPrice, promoPrice, count: sum(({ count }) => count) };
  });
  return { each, all };
}

export interface FormatPrice extends Omit<ProductPriceResult, 'copies'> {
  /** How many prints the format has. */
  readonly count: number;
}
