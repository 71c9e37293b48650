/*
 * Checks the helpers behind the order pages: pictures, reordering, prices, tracking links, program
 * names and the sum of what is owed. The tables pair an input with the expected result, and the
 * picture and reorder cases start from one shared order line and change only the fields that
 * matter.
 */
import { expect, it } from 'vitest';
import type { OrderLine, OrderListEntry } from '#web/api/records/orders';
import { EnvironmentConfig } from '#web/core/edition/environment';
import { orderedPicture, madeWith, priceIn, reorderItems, safeLink } from './order-records';
import { outstandingOf, unpaidOf } from './outstanding';

/**
 * The cast allows leaving out the fields of an order line that these tests don't need.
 */
const line = {
  OrderNumber: '1001',
  productCode: 'PB',
  albumCode: 'album',
  appVersion: 'ONL v 1.0.0',
  isRenderable: 'Yes',
  preview: 'PHOTOBOOK',
  thumbName: '1.jpg',
  page: '24',
  quantity: 2,
  unitPrice: 19.99,
} as OrderLine;

// The patterns are anchored only at the end, so the part of the address before it may differ
// between environments.
it.each([
  [
    'a product without a design, even when it is a print',
    { isRenderable: 'No', preview: 'PRINT' },
    /PBproduct_preview\.png$/,
  ],
  ['prints', { preview: 'RETRO' }, /web-assets\/PB-cart-thumb\.png$/],
  ['the customer’s project', {}, /album\/Thumb\/1\.jpg$/],
] as const)('finds the picture for %s', (_, changed, address) =>
  expect(orderedPicture({ ...line, ...changed })).toMatch(address),
);

// The expected array has one entry, so the line from the other program has to be dropped. The
// projectPrice is that of one piece, 19.99, not 39.98 for the quantity of 2.
it('orders again only what this program made, and leaves the prices to the cart', () =>
  expect(reorderItems([line, { ...line, appVersion: 'Qarnet 3' }])).toMatchObject([
    { albumCode: 'album', quantity: 2, projectPrice: 19.99, paperPrice: '0.00', reorderId: '1001' },
  ]));

// Compares two calls instead of a written price, so the test holds for whatever currency the
// environment sets.
it('shows the prices of an order without a currency in that of the shop', () =>
  expect(priceIn('', 9.5)).toBe(priceIn(EnvironmentConfig.currency, 9.5)));

// The third address contains the word "https" without starting with it, so a mere search for the
// word would fail here.
it.each([
  ['https://parcel.test/4711', 'https://parcel.test/4711'],
  ['http://parcel.test/4711', null],
  ['javascript:alert("https")', null],
  ['4711', null],
  [undefined, null],
])('turns the tracking address %s into the link %s', (address, link) => expect(safeLink(address)).toBe(link));

it.each([
  ['VIREO-PRO 2', 'web'],
  ['And 4.1', 'android'],
  ['Qarnet 3', 'offline'],
])('names the program behind %s: %s', (version, kind) =>
  expect(madeWith(version)).toBe(`web.my_cart_soft_client_desc_${kind}`),
);

it('sums up what several orders owe, and offers to pay later only if each order allows it', () => {
  // Despite its name, paidAmount is what is still owed, as unpaidOf and outstandingOf read it.
  const order = (OrderNumber: string, paidAmount: number, paymentType: string, more = {}) =>
    ({ OrderNumber, paidAmount, paymentType, currencyCode: 'EUR', isPickup: 'No', ...more }) as OrderListEntry;
  const orders = [order('1001', 0.1, 'repayment'), order('1002', 0, ''), order('1003', 0.2, 'repayment')];
  const owedFor = (...all: OrderListEntry[]) => outstandingOf(unpaidOf(all));
  // In floating point, 0.1 + 0.2 gives 0.30000000000000004, so the exact 0.3 depends on the
  // rounding to cents. Order 1002 owes nothing and is missing from the numbers.
  expect(owedFor(...orders)).toMatchObject({ orderNumber: '1001,1003', amount: 0.3, paymentType: 'repayment' });
  expect(owedFor(...orders, order('1004', 5, 'instant'))).toMatchObject({ paymentType: 'instant' });
  // This order allows paying later as well, but it is picked up and the others aren't, so together
  // they become 'instant'.
  const collected = order('1005', 5, 'repayment', { isPickup: 'Yes' });
  expect(owedFor(collected, ...orders)).toMatchObject({ paymentType: 'instant' });
  expect(owedFor(order('1002', 0, ''))).toBeNull();
});
