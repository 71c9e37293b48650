import { DateFormat } from '#editions/dates';
import { EnvironmentConfig } from '#web/core/edition/environment';
import { dateLocale } from '#web/core/edition/globals';
import { endOfDay, today } from '#web/core/today';
import { type DeliveryTimes, deliveryWindow } from './delivery-window';

const { PRODUCT_BADGE, oemCode } = EnvironmentConfig;

export interface DeliveryMark {
  readonly isInTime: boolean;
  readonly picture: string;
  readonly text: string;
}

/** Badges for products that have to arrive by a certain day. "%d" in the texts stands for that day. */
interface Badges {
  readonly badgeName: string;
  readonly badgeNameActive: string | null;
  readonly badgeNameInactive: string | null;
  readonly badgeDescription?: string;
  readonly badgeDescriptionInactive: string;
}

export const badgePicture = (name: string): string =>
  `${EnvironmentConfig.RESOURCE_URL_AMAZON}${PRODUCT_BADGE}${oemCode}/${name}`;

/** Returns the badge that shows whether a product will arrive in time. */
export function markOf(times: DeliveryTimes, badges: Badges): DeliveryMark | null {
  if (!times.xmas_order_deadline) return null;
  const { isInTime } = deliveryWindow(times, today());
  const name = isInTime ? badges.badgeNameActive || badges.badgeName : badges.badgeNameInactive;
  const text = (isInTime ? badges.badgeDescription : badges.badgeDescriptionInactive) ?? '';
  const day = new DateFormat(dateLocale).format(endOfDay(times.xmas_order_deadline));
  return name ? { isInTime, picture: badgePicture(name), text: text.replace('%d', day) } : null;
}
