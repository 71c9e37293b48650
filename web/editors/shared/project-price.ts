import { computed, effect, inject, type Signal, signal, untracked } from '@angular/core';
import { retryWhenBack } from '#web/api/mend-when-back';
import type { ProductPriceResult } from '#web/api/price';
import { PriceService } from '#web/api/price-service';
import { pricedChoice } from '#web/document/priced-choice';
import { pricedPages } from '#web/document/product-rules';
import { productKind } from '#web/document/product-traits';
import type { Project } from '#web/document/project';
import type { ProjectSession } from './project-session';

/**
 * The price of the project, as it is now or with another number of pages. Undefined until the shop has answered.
 * Updated as long as the calling component exists.
 */
export function projectPrice(
  session: ProjectSession,
  pageCount: () => number = session.pricedPages,
): Signal<ProductPriceResult | undefined> {
  const prices = inject(PriceService);
  const price = signal<ProductPriceResult | undefined>(undefined);
  // Only contains what the price depends on, because most changes of a project don't affect it.
  const choice = computed(() => pricedChoice(session.editor.project(), session.product(), pageCount()), {
    equal: (a, b) => JSON.stringify(a) === JSON.stringify(b),
  });
  const isMissing = signal(false);
  const turn = signal(0);
  retryWhenBack(isMissing, () => turn.update((count) => count + 1));
  effect((onCleanup) => {
    const { productCode } = session.product();
    const wanted = choice();
    let isLatest = true;
    turn();
    onCleanup(() => (isLatest = false));
    if (!productCode) return;
    void untracked(() => prices.calculateProductPrice(productCode, wanted)).then((answer) => {
      if (!isLatest) return;
      price.set(answer.success ? answer : undefined);
      isMissing.set(!answer.success);
    });
  });
  return price;
}

/** The price of the project with this number of pages. Undefined if the shop doesn't answer. */
export async function priceWithPages(
  { editor, prices, product }: ProjectSession,
  pageCount: number,
): Promise<number | undefined> {
  const { productCode, preview } = product();
  const choice = pricedChoice(editor.project(), product(), pricedPages(pageCount, preview));
  const price = await prices.calculateProductPrice(productCode, choice);
  return price.success ? price.productPrice : undefined;
}

/** How much further pages add to the price, formatted for the edition. A dash if the shop doesn't answer. */
export async function priceOfFurther(session: ProjectSession, further: number): Promise<string> {
  const count = session.pageCount();
  const [now, then] = await Promise.all([count, count + further].map((pages) => priceWithPages(session, pages)));
  return now === undefined || then === undefined ? '–' : session.prices.formatPrice(then - now);
}

/**
 * Asks before the project becomes longer if that costs more, and names the price. With a `title` of its own, the
 * question is also asked if further pages are free.
 */
export async function mayCostMore(session: ProjectSession, after: Project, title?: string): Promise<boolean> {
  const { ask, editor, prices, product } = session;
  const { preview, productCode } = product();
  const [now, then] = [pricedChoice(editor.project(), product()), pricedChoice(after, product())];
  const further = then.pages - now.pages;
  // Customers order each photo print by itself.
  if (further <= 0 || productKind(preview) === 'PRINT') return true;
  const [price, longer] = await Promise.all([
    prices.calculateProductPrice(productCode, now),
    prices.calculateProductPrice(productCode, then),
  ]);
  const more = price.success && longer.success ? longer.productPrice - price.productPrice : undefined;
  if (!title && more !== undefined && more < 0.005) return true;
  const answer = await ask({
    title: title ?? 'se.modal.confirmation_add_extra_page_title',
    text: 'se.modal.confirmation_add_extra_page_text',
    values: { value1: further, value2: more === undefined ? '–' : prices.formatPrice(more) },
    buttons: [
      { answer: 'no', text: 'se.modal.confirmation_add_extra_page_cancel_cta' },
      { answer: 'add', text: 'se.modal.confirmation_add_extra_page_ok_cta' },
    ],
  });
  return answer === 'add';
}
