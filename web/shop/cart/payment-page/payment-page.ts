/*
 * Builds the rows of the final review from the cart's lines and guards the way into this step.
 * Each row joins the review data of a line with its picture and a formatted piece price, so a
 * change in the cart store or its settings recomputes the rows. The handed-over state of the
 * checkout store decides in the constructor whether the page may stay open.
 */
import { ChangeDetectionStrategy, Component, computed, inject, output } from '@angular/core';
import { Router } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { PriceService } from '#web/api/price-service';
import { Icon } from '#web/core/controls/icon';
import { pageRoute } from '#web/core/edition/globals';
import { CartStore } from '../cart-store';
import { CheckoutStore } from '../checkout-store';
import { lineInReview } from '../model/cart-line';
import { piecePrice } from '../model/line-price';
import { linePicture } from '../steps/line-picture';
import { LinePriceView } from '../steps/line-price-view';
import { ReviewDelivery } from '../steps/review-delivery';
import { CartSummary } from '../summary/cart-summary';
import { CouponField } from '../summary/coupon-field';
import { PaymentArea } from '../summary/payment-area';

/** The last step of the cart as a page of its own. Returns to the cart if the previous steps aren't completed. */
@Component({
  selector: 'app-checkout-page',
  imports: [CouponField, Icon, LinePriceView, CartSummary, PaymentArea, ReviewDelivery, TranslatePipe],
  templateUrl: './payment-page.html',
  styleUrls: ['../steps/review-step.css', './payment-page.css'],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PaymentPage {
  readonly ordered = output<string>();
  readonly outdated = output();
  readonly left = output();

  private readonly cart = inject(CartStore);
  private readonly checkout = inject(CheckoutStore);
  private readonly router = inject(Router);
  private readonly prices = inject(PriceService);
  protected readonly isHandedOver = this.checkout.isHandedOver;

  protected readonly rows = computed(() =>
    this.cart.newestFirst().map((line) => {
      // The piece price may be undefined, which becomes an empty text. A price of 0 is still
      // formatted, because the check is for undefined and not for a falsy value.
      const each = piecePrice(line);
      return {
        ...lineInReview(line),
        picture: linePicture(line, this.cart.settings().loaded),
        each: each === undefined ? '' : this.prices.formatPrice(each),
      };
    }),
  );

  constructor() {
    if (!this.isHandedOver()) this.goBackToCartPage();
  }

  /**
   * Tells the parent before the navigation starts, so that a listener can react while this page
   * still exists.
   */
  protected goBackToCartPage(): void {
    this.left.emit();
    void this.router.navigateByUrl(pageRoute('CART_PREVIEW'));
  }
}
