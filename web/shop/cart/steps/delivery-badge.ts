import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { EnvironmentConfig } from '#web/core/edition/environment';
import { type CartLine, isAvailable, isUndecided } from '../model/cart-line';
import { deliveryWindow } from '../model/delivery-window';

const { RESOURCE_URL_AMAZON, PRODUCT_BADGE, oemCode } = EnvironmentConfig;

/** Whether a product that has to be there by a certain day will be, as a picture of the shop. */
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
  protected readonly badge = computed(() => {
    const { item, product } = this.line();
    const deadline = item.xmas_order_deadline;
    if (!deadline || !product || !isAvailable(this.line()) || isUndecided(this.line())) return null;
    const { isInTime } = deliveryWindow(item, new Date());
    const name = isInTime ? product.badgeNameActive || product.badgeName : product.badgeNameInactive;
    const text = isInTime ? product.badgeDescription : product.badgeDescriptionInactive;
    const day = new Intl.DateTimeFormat(EnvironmentConfig.pricetoLocale).format(new Date(deadline));
    return name
      ? { picture: `${RESOURCE_URL_AMAZON}${PRODUCT_BADGE}${oemCode}/${name}`, text: text.replace('%d', day) }
      : null;
  });
}
