import { dateLocale } from '#web/core/edition/globals';

/** Key of the name of a way of sending: "MAIL-EXPRESS" is "…_mail_express". */
export const shippingName = (type: string): string =>
  `web.shipping_type_label_${type.toLowerCase().replaceAll('-', '_')}`;

const days = new Intl.DateTimeFormat(dateLocale, { day: 'numeric', month: 'long' });
export const dayText = (date: Date): string => days.format(date);
