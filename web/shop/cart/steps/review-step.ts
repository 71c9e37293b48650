import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { AddressCard } from '#web/account/addresses/address-card';
import { CartStore } from '../cart-store';
import { DeliveryStore } from '../delivery-store';
import { isCountedByPrint } from '../model/cart-line';
import { DeliveryBadge } from './delivery-badge';
import { dayText, shippingName } from './delivery-texts';
import { LinePriceView } from './line-price-view';

/** Everything once more, before it is paid. */
@Component({
  selector: 'app-review-step',
  imports: [AddressCard, DeliveryBadge, LinePriceView, TranslatePipe],
  templateUrl: './review-step.html',
  styleUrl: './review-step.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ReviewStep {
  protected readonly delivery = inject(DeliveryStore);
  private readonly cart = inject(CartStore);
  protected readonly rows = computed(() =>
    this.cart.lines().map((line) => ({
      line,
      name: line.product?.online_text ?? '',
      project: line.product?.ProductCat === 'PRINT' ? '' : line.item.projectName,
      quantity: isCountedByPrint(line) ? line.item.totalPrints : line.item.quantity,
    })),
  );
  protected readonly way = computed(() => {
    const type = this.delivery.shippingType();
    const window = this.delivery.choices().find((choice) => choice.type === type)?.window;
    return { name: shippingName(type), days: window && { e: dayText(window.from), f: dayText(window.to) } };
  });
}
