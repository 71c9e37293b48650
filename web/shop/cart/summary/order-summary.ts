/*
 * Shows the price rows, the grand total and the contained tax of an order, computed from the
 * totals of CheckoutStore. One input, hasDelivery, switches rows, total and taxes together:
 * without it they cover the products alone. The amounts stay numbers until the template formats
 * them, since the sign of a row also decides its colour.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { PriceService } from '#web/api/price-service';
import { roundToCents } from '#web/api/price';
import { CartStore } from '../cart-store';
import { CheckoutStore } from '../checkout-store';

/** What the order costs, row by row. Before there is an address, without its way there. */
@Component({
  selector: 'app-order-summary',
  imports: [TranslatePipe],
  template: `
    <h2 class="h3 mb-3">{{ 'web.mycart_order_summary' | translate }}</h2>
    <dl class="num">
      @for (row of rows(); track row.text) {
        <dt [class.saved]="row.amount < 0">{{ row.text | translate }}</dt>
        <dd [class.saved]="row.amount < 0">{{ price(row.amount) }}</dd>
      }
      <dt class="total">{{ 'web.checkout_grand_total' | translate }}</dt>
      <dd class="total">{{ price(total()) }}</dd>
    </dl>
    @if (cart.settings().showsTax) {
      <details class="small text-secondary mt-1">
        <summary>
          {{ 'web.checkout_vat_total' | translate: { d: price(tax()) } }}
          @if (!hasDelivery()) {
            <span class="d-block">{{ 'web.checkout_shipping_follows' | translate }}</span>
          }
        </summary>
        @for (each of taxes(); track $index) {
          <span class="d-flex justify-content-between num">
            {{
              (each.kind === 'product' ? 'web.checkout_product_vat' : 'web.checkout_shipping_vat')
                | translate: { d: each.rate + ' %' }
            }}
            <span>{{ price(each.amount) }}</span>
          </span>
        }
      </details>
    } @else if (!hasDelivery()) {
      <p class="small text-secondary mt-1 mb-0">{{ 'web.checkout_shipping_follows' | translate }}</p>
    }
  `,
  styles: `
    .saved {
      color: var(--ok);
    }
    summary {
      list-style: none;
      cursor: pointer;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OrderSummary {
  /**
   * While this is false, the template also says that shipping follows.
   */
  readonly hasDelivery = input(false);
  protected readonly cart = inject(CartStore);
  private readonly checkout = inject(CheckoutStore);
  private readonly prices = inject(PriceService);

  /**
   * Discounts arrive as positive amounts and are negated here, which makes the template mark them
   * as saved. Products of 20, shipping of 5 and a coupon discount of 3 give the rows 20, 5 and -3.
   * Shipping is listed even if it is 0, whereas handling and discounts of 0 get no row. The
   * template tracks rows by their text, so each text may occur only once.
   */
  protected readonly rows = computed(() => {
    const { products, shipping, handling, couponDiscount, pickupDiscount } = this.checkout.totals();
    const all = [
      { text: 'web.checkout_product_sub_total', amount: products },
      ...(this.hasDelivery()
        ? [
            { text: 'web.checkout_shipping_sub_total', amount: shipping },
            ...(handling ? [{ text: 'web.checkout_handling_sub_total', amount: handling }] : []),
            ...(pickupDiscount ? [{ text: 'web.checkout_pickup_discount', amount: -pickupDiscount }] : []),
            ...(couponDiscount ? [{ text: 'web.checkout_coupon_discount', amount: -couponDiscount }] : []),
          ]
        : []),
    ];
    return all;
  });
  /**
   * Without delivery, toPay would not match the single row above it, so the products' amount is
   * shown.
   */
  protected readonly total = computed(() => {
    const { products, toPay } = this.checkout.totals();
    return this.hasDelivery() ? toPay : products;
  });
  /**
   * Taxes of 0 are dropped, and those that aren't for products wait for the delivery.
   */
  protected readonly taxes = computed(() =>
    this.checkout.totals().taxes.filter(({ kind, amount }) => amount && (kind === 'product' || this.hasDelivery())),
  );
  /**
   * Adding fractions leaves tiny errors, as 0.1 + 0.2 gives 0.30000000000000004, hence the
   * rounding. No taxes give 0.
   */
  protected readonly tax = computed(() => roundToCents(this.taxes().reduce((sum, { amount }) => sum + amount, 0)));

  protected price(amount: number): string {
    // Puts a real minus sign in place of the hyphen. Only the first hyphen is replaced.
    return this.prices.formatPrice(amount).replace('-', '−');
  }
}
