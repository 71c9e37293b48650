/*
 * Checks how a product's features, delivery days and delivery names are put into words, with a
 * small table of texts in place of the shop's.
 */
import { expect, it } from 'vitest';
import type { ProductDetail } from '#web/api/records/product';
import { shippingName } from './delivery/shipping-name';
import { deliveriesOf, featuresOf } from './product-detail';

const texts: Record<string, string> = {
  'web.BOOK_size': 'Format',
  'web.shipping_type_label_mail_express-plus': 'Express',
  'web.shipping_type_mail-premium': '<b>Premium</b>: %d (%e – %f)',
};
/**
 * Gives undefined for an unknown key, which makes `featuresOf` fall back to the bare property
 * name, as for `weight`.
 */
const text = (key: string) => texts[key];

it('names features by category, and leaves out empty and unlisted ones', () => {
  const field = (fieldValue: string, featured = 'Yes') => ({ featured, fieldValue });
  const additionalField = { size: field('A4'), weight: field('1 kg'), paper: field('  '), note: field('x', 'No') };
  expect(featuresOf({ additionalField } as unknown as ProductDetail, 'BOOK', text)).toEqual([
    { name: 'Format', value: 'A4' },
    { name: 'weight', value: '1 kg' },
  ]);
});

it('names the last delivery day that the cart promises', () => {
  // Month 4 is May. An order on Friday 1 May, with 4 days of production and 1 of delivery, is
  // expected by Saturday 9 May.
  const choice = { shippingType: 'MAIL-EXPRESS-PLUS', firstPrice: 9.9, deliveryDays: 1, shippingDaysOffset: 4 };
  const friday = new Date(2026, 4, 1);
  // MAIL is listed without data, so it yields no entry although it is the usual type.
  const info = { data: [choice], shippingTypes: ['MAIL-EXPRESS-PLUS', 'MAIL'], shippingType: 'MAIL' };
  expect(deliveriesOf(info, text, friday)).toEqual([
    { isUsual: false, name: 'Express', price: 9.9, date: new Date(2026, 4, 9) },
  ]);
  expect(deliveriesOf({ ...info, shippingType: '' }, text, friday)).toEqual([]);
});

// BIKE has no text, so its code serves as the name.
it.each([
  ['MAIL-EXPRESS-PLUS', 'Express'],
  ['MAIL-PREMIUM', 'Premium'],
  ['BIKE', 'BIKE'],
])('names the delivery type %s: %s', (type, name) => expect(shippingName(type, text)).toBe(name));
