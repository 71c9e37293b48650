/*
 * Checks the rules that decide where the create button leads, which features are listed and at
 * which side a card folds. The button's cases vary one sample product and the place where the shop
 * runs.
 */
import { expect, it } from 'vitest';
import type { ProductDetail } from '#web/api/records/product';
import { createAction } from './create-action';
import { foldOf } from './prices/price-choices';
import { deliveriesOf, featuresOf } from './product-detail';

/**
 * Phones are off unless a case adds them, as the ones with `iOS: true` do.
 */
const clients = (Online: boolean, Offline: boolean) => ({ Online, Offline, iOS: false, Android: false });
/**
 * A product that can be made and designed everywhere but on phones. Each case below changes at
 * most one of its properties, so the result can be traced to that change.
 */
const made = { status: 'Yes', isRenderable: 'Yes', availableClients: clients(true, true) } as const;

// Each row holds the expected action, a description for the test's title, the product and the
// place. The same product can lead elsewhere by place: with only `Offline` set, the program opens
// the editor, a browser points to the program and a phone points to the computer.
it.each([
  ['editor', 'a product to design', made, 'program'],
  ['cart', 'nothing to design', { ...made, isRenderable: 'No' }, 'program'],
  ['none', 'no longer made', { ...made, status: 'Notavailable' }, 'program'],
  ['website', 'for the website alone', { ...made, availableClients: clients(true, false) }, 'program'],
  ['editor', 'only for the program, in it', { ...made, availableClients: clients(false, true) }, 'program'],
  ['program', 'only for the program, in a browser', { ...made, availableClients: clients(false, true) }, 'browser'],
  [
    'editor',
    'for phones alone, on one',
    { ...made, availableClients: { ...clients(false, true), iOS: true } },
    'phone',
  ],
  ['phone', 'for phones alone', { ...made, availableClients: { ...clients(false, false), iOS: true } }, 'program'],
  ['computer', 'for the program, on a phone', { ...made, availableClients: clients(false, true) }, 'phone'],
  ['none', 'nowhere', { ...made, availableClients: clients(false, false) }, 'browser'],
] as const)('the create button leads to %s: %s', (expected, _, detail, place) =>
  expect(createAction(detail, place)).toBe(expected),
);

const texts: Record<string, string> = {
  'web.BOOK_size': 'Format',
  'web.shipping_type_label_mail_express-plus': 'Express',
};
/**
 * Unlisted keys give undefined, so `weight` below keeps its property name.
 */
const text = (key: string) => texts[key];

it('names features by their category, and leaves out what is empty or not for the list', () => {
  const field = (fieldValue: string, featured = 'Yes') => ({ featured, fieldValue });
  // `paper` holds only spaces and `note` isn't featured, so each is left out for a different
  // reason.
  const additionalField = { size: field('A4'), weight: field('1 kg'), paper: field('  '), note: field('x', 'No') };
  expect(featuresOf({ additionalField } as unknown as ProductDetail, 'BOOK', text)).toEqual([
    { name: 'Format', value: 'A4' },
    { name: 'weight', value: '1 kg' },
  ]);
});

it('names the last of the days that the cart promises', () => {
  const choice = { shippingType: 'MAIL-EXPRESS-PLUS', firstPrice: 9.9, deliveryDays: 1, shippingDaysOffset: 4 };
  const friday = new Date(2026, 4, 1);
  expect(deliveriesOf({ data: [choice], shippingTypes: ['MAIL-EXPRESS-PLUS', 'MAIL'] }, text, friday)).toEqual([
    { name: 'Express', price: 9.9, date: new Date(2026, 4, 9) },
  ]);
});

// In these rows the side is recognised with or without an ending such as `-2`. A kind that names
// no side gives undefined instead of a default.
it.each([
  ['CARD-ALF', 'LF'],
  ['CARD-ATF-2', 'TF'],
  ['VARIABLE', undefined],
])('a card of the kind %s folds at %s', (preview_type, fold) => expect(foldOf({ preview_type })).toBe(fold));
