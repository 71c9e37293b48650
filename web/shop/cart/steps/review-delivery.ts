import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { AddressCard } from '#web/account/addresses/address-card';
import { DeliveryStore } from '../delivery-store';
import { dayText, shippingName } from './delivery-texts';

/** Where the order goes, who gets the bill, and when it arrives. */
@Component({
  selector: 'app-review-delivery',
  imports: [AddressCard, TranslatePipe],
  templateUrl: './review-delivery.html',
  styleUrl: './review-delivery.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ReviewDelivery {
  protected readonly delivery = inject(DeliveryStore);
  protected readonly way = computed(() => {
    const type = this.delivery.shippingType();
    const window = this.delivery.choices().find((choice) => choice.type === type)?.window;
    return { name: shippingName(type), days: window && { e: dayText(window.from), f: dayText(window.to) } };
  });
}
