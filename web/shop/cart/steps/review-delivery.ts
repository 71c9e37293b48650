/*
 * Prepares the chosen delivery type for display, next to the addresses that the template takes
 * from the delivery store. The name and the dates follow the store, so a changed type or window
 * shows up without further calls.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { AddressCard } from '#web/account/addresses/address-card';
import { shownPhone } from '#web/account/addresses/address-records';
import { textFinder } from '#web/core/language/find-text';
import { shippingName } from '#web/shop/catalogue/delivery/shipping-name';
import { DeliveryStore } from '../delivery-store';
import { dayText } from './delivery-texts';

/** Shows the addresses and the delivery dates for the review before payment. */
@Component({
  selector: 'app-review-delivery',
  imports: [AddressCard, TranslatePipe],
  templateUrl: './review-delivery.html',
  styleUrl: './review-delivery.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ReviewDelivery {
  protected readonly delivery = inject(DeliveryStore);
  protected readonly shownPhone = shownPhone;
  private readonly text = textFinder(inject(TranslateService));
  protected readonly way = computed(() => {
    const type = this.delivery.shippingType();
    // The window belongs to the choice with the selected type. If no choice matches or it has no
    // window, `days` is undefined while the name is still given.
    const window = this.delivery.choices().find((choice) => choice.type === type)?.window;
    return { name: shippingName(type, this.text), days: window && { e: dayText(window.from), f: dayText(window.to) } };
  });
}
