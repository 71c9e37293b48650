/*
 * Derives the rows of the cost table, the tax details and the postage per product from the totals
 * of the checkout store. Nothing is calculated here apart from signs and the sum of the taxes, so
 * the rows and the grand total share one source. The cart store adds product names and settings,
 * the delivery store the country for an estimate. The template formats amounts through `price`.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { roundToCents } from '#web/api/price';
import { PriceService } from '#web/api/price-service';
import { Problem } from '#web/core/controls/problem';
import { EnvironmentConfig } from '#web/core/edition/environment';
import { percent } from '#web/core/language/percent';
import { CartStore } from '../cart-store';
import { CheckoutStore } from '../checkout-store';
import { DeliveryStore } from '../delivery-store';

/** Lists the costs of the order. Without an address, it shows the postage for the shop's own country. */
@Component({
  selector: 'app-order-summary',
  imports: [Problem, TranslatePipe],
  template: `
    <h2 class="h3 mb-3">{{ 'web.mycart_order_summary' | translate }}</h2>
    <dl class="num">
      @for (row of rows(); track row.text) {
        <dt [class.saved]="row.amount < 0">{{ row.text | translate }}</dt>
        <dd [class.saved]="row.amount < 0">{{ price(row.amount) }}</dd>
      }
      <dt class="total">{{ 'web.checkout_grand_total' | translate }}</dt>
      <dd class="total" aria-live="polite">{{ checkout.hasTotal() ? price(checkout.totals().toPay) : '–' }}</dd>
    </dl>
    @if (cart.settings().showsTax && tax()) {
      <details class="small text-secondary mt-1">
        <summary>{{ 'web.checkout_vat_total' | translate: { d: price(tax()) } }}</summary>
        @for (each of taxes(); track $index) {
          <span class="d-flex justify-content-between num">
            {{
              (each.kind === 'product' ? 'web.checkout_product_vat' : 'web.checkout_shipping_vat')
                | translate: { d: percent(each.rate / 100, 1) }
            }}
            <span>{{ price(each.amount) }}</span>
          </span>
        }
      </details>
    }
    @if (parcels().length > 1) {
      <details class="small text-secondary mt-1">
        <summary>{{ 'web.checkout_shipping_parts' | translate }}</summary>
        @for (parcel of parcels(); track $index) {
          <span class="d-flex justify-content-between gap-3 num">
            {{ parcel.name }} <span>{{ price(parcel.cost) }}</span>
          </span>
        }
      </details>
    }
    @if (isEstimate() && delivery.isSentAsUsual() && delivery.country(); as country) {
      <p class="small text-secondary mt-1 mb-0">{{ 'web.checkout_shipping_to' | translate: { d: country.name } }}</p>
    }
    @if (checkout.totals().toPay > limit) {
      <app-problem class="d-block mt-2" [text]="'web.cart_limit_text' | translate: { d: price(limit) }" />
    }
  `,
  styles: `
    .saved {
      color: var(--ok);
    }
    summary {
      cursor: pointer;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CartSummary {
  /** Whether the shipping address isn't known yet. */
  readonly isEstimate = input(false);
  protected readonly cart = inject(CartStore);
  protected readonly checkout = inject(CheckoutStore);
  protected readonly delivery = inject(DeliveryStore);
  private readonly prices = inject(PriceService);
  protected readonly percent = percent;
  /**
   * The warning appears when the total is above this value; a total equal to it shows none. The
   * component displays the text and doesn't block the order.
   */
  protected readonly limit = EnvironmentConfig.maxCartValue;

  /**
   * Products and postage are listed even at 0, the other rows only if they have an amount.
   * Discounts arrive as positive numbers and are negated here, which also makes the template
   * colour them as savings. Products of 30, postage of 5 and a coupon of 4 give the rows 30, 5 and
   * -4. The template tracks rows by their text, so each text may occur once.
   */
  protected readonly rows = computed(() => {
    const { products, shipping, handling, lostPromotion, couponDiscount, pickupDiscount } = this.checkout.totals();
    return [
      { text: 'web.checkout_product_sub_total', amount: products },
      { text: 'web.checkout_shipping_sub_total', amount: shipping },
      ...(handling ? [{ text: 'web.checkout_handling_sub_total', amount: handling }] : []),
      ...(pickupDiscount ? [{ text: 'web.checkout_pickup_discount', amount: -pickupDiscount }] : []),
      ...(lostPromotion ? [{ text: 'web.checkout_promotion_lost', amount: lostPromotion }] : []),
      ...(couponDiscount ? [{ text: 'web.checkout_coupon_discount', amount: -couponDiscount }] : []),
    ];
  });
  /** The share of each product in the postage. */
  protected readonly parcels = computed(() =>
    this.cart.lines().flatMap((line, index) => {
      // The costs are matched to the lines by position, so this has to go through `lines()` in the
      // store's order and not through the newest first. A line without costs is skipped.
      const cost = this.checkout.totals().costs[index]?.shipping;
      // Postage of 3, 0 and 2 for three lines leaves two parcels. The template shows the list from
      // two parcels on, because a single one would repeat the postage row.
      return cost ? [{ name: line.product?.online_text ?? '', cost }] : [];
    }),
  );
  /**
   * Entries without an amount are left out, so that the details don't list rates that add nothing.
   */
  protected readonly taxes = computed(() => this.checkout.totals().taxes.filter(({ amount }) => amount));
  /**
   * Rounding removes the traces of binary fractions: 0.1 and 0.2 add up to slightly more than 0.3.
   * A sum of 0 hides the tax details in the template.
   */
  protected readonly tax = computed(() => roundToCents(this.taxes().reduce((sum, { amount }) => sum + amount, 0)));

  protected price(amount: number): string {
    return this.prices.formatPrice(amount);
  }
}
