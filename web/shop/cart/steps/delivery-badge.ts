import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { type DeliveryMark, markOf } from '#web/shop/catalogue/delivery/delivery-mark';
import { type CartLine, isAvailable, isUndecided } from '../model/cart-line';

/** The badge for a line that has to arrive by a certain day. */
export const deliveryMark = (line: CartLine): DeliveryMark | null =>
  line.product && isAvailable(line) && !isUndecided(line) ? markOf(line.item, line.product) : null;

/** Shows with a picture of the shop whether a product will arrive in time. */
@Component({
  selector: 'app-delivery-badge',
  template: `
    @if (badge(); as badge) {
      <img [src]="badge.picture" [alt]="badge.text" [title]="badge.text" height="28" />
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DeliveryBadge {
  readonly line = input.required<CartLine>();
  protected readonly badge = computed(() => deliveryMark(this.line()));
}
