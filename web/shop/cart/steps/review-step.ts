/*
 * Lists the cart's lines in their review form, newest first, and leaves prices, delivery badges
 * and addresses to child components.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { CartStore } from '../cart-store';
import { lineInReview } from '../model/cart-line';
import { DeliveryBadge } from './delivery-badge';
import { LinePriceView } from './line-price-view';
import { ReviewDelivery } from './review-delivery';

/** Shows the whole order once more before payment. */
@Component({
  selector: 'app-review-step',
  imports: [DeliveryBadge, LinePriceView, ReviewDelivery, TranslatePipe],
  templateUrl: './review-step.html',
  styleUrl: './review-step.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ReviewStep {
  private readonly cart = inject(CartStore);
  /**
   * `map` also passes the index, so an optional second parameter added to `lineInReview` would
   * receive it unnoticed.
   */
  protected readonly rows = computed(() => this.cart.newestFirst().map(lineInReview));
}
