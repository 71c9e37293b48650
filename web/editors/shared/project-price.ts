import { computed, effect, inject, type Signal, signal, untracked } from '@angular/core';
import { retryWhenBack } from '#web/api/mend-when-back';
import type { ProductPriceResult } from '#web/api/price';
import { PriceService } from '#web/api/price-service';
import { pricedChoice } from '#web/document/priced-choice';
import { paidPages } from '#web/document/prints/prints';
import { pricedPages } from '#web/document/product-rules';
import { productKind } from '#web/document/product-traits';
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
  const choice = computed(() => pricedChoice(session.editor.project(), session.context(), pageCount()), {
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

/** How much further pages add to the price, formatted for the edition. A dash if the shop doesn't answer. */
export async function priceOfFurther(session: ProjectSession, further: number): Promise<string> {
  const pages = pricedPages(session.pageCount() + further, session.product().preview);
  return formatted(session, await priceDifference(session, pages));
}

/**
 * Asks before the project gets more pages, prints or months if that costs more, and names the price. `pages` is the new
 * number to pay for. With a `title` of its own, the question is also asked if they are free.
 */
export async function mayCostMore(session: ProjectSession, pages: number, title?: string): Promise<boolean> {
  const { editor, product } = session;
  const further = pages - paidPages(editor.project(), product());
  // Customers order each photo print by itself.
  if (further <= 0 || productKind(product().preview) === 'PRINT') return true;
  const more = await priceDifference(session, pages);
  if (!title && more !== undefined && more < 0.005) return true;
  const answer = await session.ask({
    title: title ?? 'se.modal.confirmation_add_extra_page_title',
    text: 'se.modal.confirmation_add_extra_page_text',
    values: { value1: further, value2: formatted(session, more) },
    buttons: [
      { answer: 'no', text: 'se.modal.confirmation_add_extra_page_cancel_cta' },
      { answer: 'add', text: 'se.modal.confirmation_add_extra_page_ok_cta' },
    ],
  });
  return answer === 'add';
}

/** How much more the project costs with this number of pages to pay for. Undefined if the shop doesn't answer. */
async function priceDifference({ context, editor, prices, product }: ProjectSession, pages: number) {
  const [now, then] = await Promise.all(
    [undefined, pages].map((count) =>
      prices.calculateProductPrice(product().productCode, pricedChoice(editor.project(), context(), count)),
    ),
  );
  return now!.success && then!.success ? then!.productPrice - now!.productPrice : undefined;
}

const formatted = ({ prices }: ProjectSession, price: number | undefined): string =>
  price === undefined ? '–' : prices.formatPrice(price);
