import { EnvironmentConfig } from '#web/core/edition/environment';
import { AppGlobals } from '#web/core/edition/globals';

/** Key of the name of a way of sending: "MAIL-EXPRESS" is "…_mail_express". */
export const shippingName = (type: string): string =>
  `web.shipping_type_label_${type.toLowerCase().replaceAll('-', '_')}`;

const locale = `${AppGlobals.lang}-${EnvironmentConfig.defaultCountryCode}`;
const days = new Intl.DateTimeFormat(locale, { day: 'numeric', month: 'long' });
export const dayText = (date: Date): string => days.format(date);
