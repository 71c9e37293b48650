/*
 * Checks prices, postage, coupons and currency conversion against amounts worked out by hand. The
 * fixtures build on one book record; variants spread it and replace what their cases need, so
 * changing an amount of the book shifts expected values in several tables. Records hold decimal
 * texts in euros, whereas expected line prices, postage and totals are whole cents. The last table
 * alone expects amounts in units of the local currency.
 */
import { expect, it } from 'vitest';
import { type Coupon, couponDiscounts } from './coupons';
import { linePrice, type PricedChoice } from './line-price';
import { localPrice } from './local-price';
import { optionCodes, optionKinds } from './options';
import { orderTotal } from './order-total';
import type { PriceLists, PriceRecord } from './price-record';
import { shippingCosts } from './shipping';

/**
 * `quantity` is the number of copies from which the row applies. Rows are default papers unless
 * told otherwise, so GLOSS can stand in for the discontinued paper.
 */
const paper = (
  paperCode: string,
  quantity: number,
  paperPrice: string,
  additionalPrice: string,
  isDefault = 'Yes',
) => ({
  paperCode,
  paperName: paperCode,
  paperPrice,
  additionalPrice,
  quantity,
  isDefault,
});
/**
 * A fee other than '0' also sets 2.50 for further pieces.
 */
const zone = (countryCode: string, shippingType: string, firstPrice: string, additionalPrice: string, fee = '0') => ({
  countryCode,
  shippingType,
  productVat: '7',
  firstPrice,
  additionalPrice,
  handlingFee: fee,
  additionalHandlingFee: fee === '0' ? '0' : '2.50',
});
/**
 * Gives each option kind an empty list, so that records state only the options they need. The cast
 * is necessary because `Object.fromEntries` loses the key names and the lists that aren't options
 * are still absent.
 */
const noOptions = Object.fromEntries(optionKinds.map((kind) => [kind, []])) as unknown as PriceLists;
/**
 * Includes 24 pages. With 30 pages on PHOTO paper, the 6 extra ones add 6 × 0.60 for the pages,
 * and 9.00 + 6 × 0.35 for the paper.
 */
const book: PriceRecord = {
  ...noOptions,
  defaultProductQuantities: [{ quantity: 1, price: '29.90', pricePerPage: '0.60' }],
  paper: [paper('PHOTO', 1, '9.00', '0.35', 'No'), paper('SILK', 1, '0.00', '0.00')],
  cover: [
    { coverCode: 'HARD', coverPriceString: '0.00', isDefault: 'Yes' },
    { coverCode: 'PADDED', coverPriceString: '6.00', isDefault: 'No' },
  ],
  cases: [
    { caseCode: 'NONE', casePrice: '0.00' },
    { caseCode: 'BOX', casePrice: '14.95' },
  ],
  promoInfo: [],
  productDetail: { minPage: 24 },
  isPackage: 'No',
  categoryCode: 'PHOTOBOOK',
  shippingGroup: 'PARCEL',
  handlingGroup: '',
  productZone: [zone('DE', 'MAIL', '4.90', '1.00'), zone('DE', 'MAIL-EXPRESS', '9.90', '1.00')],
};
/**
 * 49 GLOSS prints cost 49 × 0.19 = 9.31, while 50 reach the next row and cost 50 × 0.15 = 7.50.
 */
const prints: PriceRecord = {
  ...book,
  paper: [
    paper('SATIN', 1, '0.00', '0.22', 'No'),
    paper('GLOSS', 1, '0.00', '0.19'),
    paper('GLOSS', 50, '0.00', '0.15'),
  ],
};
/**
 * Here the rows are packs with a fixed price: 33 prints exceed the pack of 20, so they cost the
 * 6.95 of the pack of 40.
 */
const packs = { ...book, paper: [paper('SATIN', 20, '3.95', '0.00'), paper('SATIN', 40, '6.95', '0.00')] };
/**
 * The negative paper price is a quantity discount: from 50 cards, each costs 1.79 - 0.55 = 1.24,
 * so 2500 cost 3100.00.
 */
const cards: PriceRecord = {
  ...book,
  isPackage: 'Yes',
  defaultProductQuantities: [{ quantity: 10, price: '1.79', pricePerPage: '0' }],
  paper: [paper('CARD', 1, '0.00', '0.00'), paper('CARD', 50, '-0.55', '0.00')],
};
/**
 * The order matters: the blank codes come first, then the usual paper and cover, and `more` last
 * so that a case can override them.
 */
const choice = (more: Partial<PricedChoice>): PricedChoice => ({
  preview: 'PHOTOBOOK',
  quantity: 1,
  pageCount: 24,
  totalPrints: 1,
  ...optionCodes(() => ''),
  paperCode: 'SILK',
  coverCode: 'HARD',
  ...more,
});

// Rounding comes before multiplying: 10.005 becomes 10.01, and three copies cost 30.03. Rounding
// the product 30.015 would give 30.02.
it.each<[string, PriceRecord, Partial<PricedChoice>, number]>([
  ['smallest book', book, {}, 2990],
  ['extra pages, each with its paper', book, { pageCount: 30, paperCode: 'PHOTO' }, 2990 + 360 + 900 + 210],
  ['two copies with the more expensive cover', book, { quantity: 2, coverCode: 'PADDED' }, 7180],
  ['front page of a calendar is included', book, { preview: 'WALLCALENDAR', pageCount: 25 }, 2990],
  [
    'half a cent is rounded up before the multiplication',
    { ...book, defaultProductQuantities: [{ quantity: 1, price: '10.005', pricePerPage: '0' }] },
    { quantity: 3 },
    3003,
  ],
  ['prints below the step', prints, { preview: 'PRINT', paperCode: 'GLOSS', totalPrints: 49 }, 931],
  ['prints at the step', prints, { preview: 'PRINT', paperCode: 'GLOSS', totalPrints: 50 }, 750],
  ['a pack that is not full', packs, { preview: 'PRINT', paperCode: 'SATIN', totalPrints: 33 }, 695],
  ['more than the largest pack', packs, { preview: 'PRINT', paperCode: 'SATIN', totalPrints: 41 }, 695],
  ['the usual paper instead of a discontinued one', prints, { preview: 'PRINT', paperCode: 'OLD', totalPrints: 1 }, 19],
  ['a set of cards over 1000 €', cards, { preview: 'CARD-SINGLE', quantity: 2500, paperCode: 'CARD' }, 310000],
])('price: %s', (_, record, more, expected) => expect(linePrice(record, choice(more))).toBe(expected));

/**
 * Shares the book's shipping group but has a cheaper first piece, so next to a book it pays only
 * its additional price.
 */
const other = { ...book, productZone: [zone('DE', 'MAIL', '3.90', '0.50')] };
const glass = { ...book, handlingGroup: 'GLASS', productZone: [zone('DE', 'MAIL', '7.95', '2.50', '4.90')] };
const parcel = (productCode: string, quantity: number, record = book) => ({ productCode, quantity, record });

// In the first case the book leads with 4.90 + 1.00 for its second copy, and the three cheaper
// pieces add 3 × 0.50, which makes 7.40. The crate's handling is charged separately: 4.90 + 2.50.
it.each([
  ['a group pays for one first piece', [parcel('A', 2), parcel('B', 3, other)], 'MAIL', 740, 0],
  ['one product in two lines', [parcel('A', 1), parcel('A', 2)], 'MAIL', 690, 0],
  ['a set counts as one piece', [parcel('C', 50, cards)], 'MAIL', 490, 0],
  ['express', [parcel('A', 1)], 'MAIL-EXPRESS', 990, 0],
  ['a padded crate', [parcel('G', 2, glass)], 'MAIL', 1045, 740],
])('postage: %s', (_, lines, type, shipping, handling) =>
  expect(orderTotal([], shippingCosts(lines, 'DE', type)!)).toMatchObject({ shipping, handling }),
);

it('has no postage for a country without delivery', () =>
  expect(shippingCosts([parcel('A', 1)], 'XX', 'MAIL')).toBeUndefined());

/**
 * Serves both as a line for the coupons and as a shipping cost for `orderTotal`, hence the two
 * postage fields. Amounts are in cents.
 */
const line = (more = {}) => ({
  category: 'PHOTOBOOK',
  isReduced: false,
  price: 5000,
  // This line has six extra pages at 60 cents, so a coupon for 24 free pages takes off 360 and not
  // 1440.
  extraPages: (pages: number) => Math.min(pages, 6) * 60,
  shipping: 490,
  handling: 0,
  ...more,
});
const calendar = line({ category: 'CALENDAR', price: 2000, shipping: 0 });
/**
 * Coupon amounts are in euros, unlike the lines: 5 takes off 500 cents, and 20 requires 2000 cents
 * of products.
 */
const five: Coupon = { kind: 'amount', value: 5, from: 20 };
const free: Coupon = { kind: 'percent', value: 100 };
const books: Coupon = { kind: 'percent', value: 20, category: 'PHOTOBOOK', applypromoproduct: 'No' };
const pages: Coupon = { kind: 'pages', value: 24, category: 'PHOTOBOOK' };
const postage: Coupon = { kind: 'shipping', value: 100 };

// The number before the expected total is the percentage of postage refunded at pickup. Undefined
// means that the coupon can't be used, which differs from a total of 0.
it.each<[string, Coupon[], ReturnType<typeof line>[], number, number | undefined]>([
  ['none, with half the postage refunded at the collection shop', [], [line()], 50, 5000 + 245],
  ['an amount', [five], [line(), calendar], 0, 6990],
  ['an amount, with the postage refunded once', [five], [line()], 50, 4500 + 245],
  ['an amount, below the minimum order', [five], [line({ price: 1999 })], 0, undefined],
  ['a percentage of one kind of product', [books], [line(), calendar], 0, 6490],
  ['nothing off reduced products', [books], [line({ isReduced: true })], 0, undefined],
  ['free pages', [pages], [line()], 0, 5130],
  ['free postage replaces the refund of the collection shop', [postage], [line()], 50, 5000],
  ['everything free, but never less than nothing', [free, five], [line({ handling: 740 })], 0, 0],
  ['a refused coupon', [{ kind: 'refused' }], [line()], 0, undefined],
])('coupon: %s', (_, coupons, lines, percent, toPay) => {
  // Undefined has to skip `orderTotal`, whose default parameter would otherwise treat a refused
  // coupon as no coupon.
  const discounts = couponDiscounts(coupons, lines);
  expect(
    discounts &&
      orderTotal(
        lines.map((each) => each.price),
        lines,
        discounts,
        percent,
      ).toPay,
  ).toBe(toPay);
});

// 29.95 € at 0.9 is 26.955, which rounds to 26.95 in steps of 0.05. The negative amount shows that
// the step depends on the absolute value: -6.325 is rounded to tenths.
it.each([
  ['VLK-DE', 14.95, 14.95],
  ['NRA-UK', 29.95, 26.95],
  ['NRA-CH', 0.19, 0.21],
  ['NRA-DK', 29.95, 225],
  ['NRA-SE', -0.55, -6.3],
])('converts to the local price: %s, %d €', (oemCode, euros, price) => expect(localPrice(euros, oemCode)).toBe(price));
