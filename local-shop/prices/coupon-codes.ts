import type { Words } from '../catalogue/words';
import type { Coupon } from './coupons';

/** Valid coupons by code. Amounts are in euros; "{value}" stands for the discount. */
export const couponCodes: Readonly<Record<string, Coupon & { readonly message: Words }>> = {
  DANKE5: { kind: 'amount', value: 5, from: 20, message: ['{value} sind abgezogen.', '{value} has been taken off.'] },
  LISTE5: {
    kind: 'amount',
    value: 5,
    applyon: 'List',
    message: ['{value} sind vom Listenpreis abgezogen.', '{value} has been taken off the list price.'],
  },
  WINTER20: {
    kind: 'percent',
    value: 20,
    category: 'PHOTOBOOK',
    applypromoproduct: 'No',
    message: ['20 % auf Fotobücher zum Listenpreis.', '20% off photo books at their list price.'],
  },
  SEITEN24: {
    kind: 'pages',
    value: 24,
    category: 'PHOTOBOOK',
    message: ['24 zusätzliche Seiten sind gratis.', '24 extra pages are free.'],
  },
  POSTFREI: { kind: 'shipping', value: 100, message: ['Der Versand ist kostenlos.', 'Postage is free.'] },
  TESTDRUCK: { kind: 'percent', value: 100, message: ['Diese Bestellung ist kostenlos.', 'This order is free.'] },
  SOMMER26: {
    kind: 'refused',
    message: ['Dieser Gutschein galt bis 31. August 2026.', 'This voucher expired on 31 August 2026.'],
  },
};
