import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { EnvironmentConfig } from '#web/core/edition/environment';
import { type CartLine, isAvailable, isUndecided } from '../model/cart-line';
import { deliveryWindow } from '#web/shop/catalogue/delivery/delivery-window';

const { RESOURCE_URL_AMAZON, PRODUCT_BADGE, oemCode } = EnvironmentConfig;

export interface DeliveryMark {
  readonly isInTime: boolean;
  readonly picture: string;
  readonly text: string;
}

/** What the shop shows of a product that has to be there by a certain day. */
export function deliveryMark(line: CartLine): DeliveryMark | null {
  const { item, product } = line;
  const deadline = item.xmas_order_deadline;
  if (!deadline || !product || !isAvailable(line) || isUndecided(line)) return null;
  const { isInTime } = deliveryWindow(item, new Date());
  const name = isInTime ? product.badgeNameActive || product.badgeName : product.badgeNameInactive;
  const text = isInTime ? product.badgeDescription : product.badgeDescriptionInactive;
  const day = new Intl.DateTimeFormat(EnvironmentConfig.pricetoLocale).format(new Date(deadline));
  const picture = `${RESOURCE_URL_AMAZON}${PRODUCT_BADGE}${oemCode}/${name}`;
  return name ? { isInTime, picture, text: text.replace('%d', day) } : null;
}

/** Whether a product will be there in time, as a picture of the shop. */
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
