/*
 * Checks the price calculation, the starting prices and the price texts. Shortened price lists go
 * through `productPriceInfo.read`, so the functions get entries in the form they have after
 * reading. The tables then compare exact amounts with `toBe` or `toMatchObject`, which also fails
 * on rounding errors that a tolerance would hide.
 */
import { expect, it } from 'vitest';
import { editionOf } from '#editions/editions';
import { formatPrice } from '#editions/prices';
import { environmentOf } from '#web/core/edition/environment';
import { extraPagePrice, type PricedChoice, priceOf, pricesOf, roundToCents, startingPrices } from './price';
import { type ProductPriceInfo, productPriceInfo } from './records/price';

/**
 * The merge is shallow: a case with its own `productDetail` replaces the minimum of 24 pages
 * entirely.
 */
const read = (more: object): ProductPriceInfo => productPriceInfo.read({ productDetail: { minPage: 24 }, ...more });
const [isDefault, isByPrint] = ['Yes', true];
/** The default options are in the middle of the lists. */
const lists = {
  defaultProductQuantities: [{ price: '29.90', pricePerPage: '0.60' }, { price: '27.90' }],
  paper: [
    { paperCode: 'THICK', paperPrice: '2.00', additionalPrice: '0.10' },
    { paperCode: 'SILK', quantity: 1, isDefault },
    { paperCode: 'SILK', quantity: 10, paperPrice: '-1.00', isDefault },
  ],
  cover: [
    { coverCode: 'SOFT', coverPriceString: '-5.00' },
    { coverCode: 'HARD', isDefault },
  ],
};
/**
 * With 30 pages, the 6 extra ones cost 0.60 each: 29.90 + 3.60 = 33.50. From 10 copies the second
 * SILK row takes 1.00 off each: 28.90 × 10 = 289. The tier of 27.90 must never show up, because
 * only the first tier counts.
 */
const book = read(lists);
/**
 * Adds 10.00 for the first case and 0.20 for the default envelope: 40.10. The case for 12.00 must
 * not be charged.
 */
const boxed = read({
  ...lists,
  cases: [{ casePrice: '10.00' }, { casePrice: '12.00' }],
  envelope: [
    { envelopesCode: 'RED', envelopePriceString: '0.35' },
    { isDefault, envelopePriceString: '0.20' },
  ],
});

// In the last row, 10.005 becomes 10.01 before it is tripled. Rounding only at the end would give
// 30.02.
it.each<[string, ProductPriceInfo, Partial<PricedChoice>, number]>([
  ['the minimum, at the first tier', book, {}, 29.9],
  ['extra pages', book, { pages: 30 }, 33.5],
  ['fewer pages than the minimum', book, { pages: 20 }, 27.5],
  ['a paper, charged once and for each extra page', book, { pages: 30, paperCode: 'THICK' }, 36.1],
  ['a cover', book, { coverCode: 'SOFT' }, 24.9],
  ['the usual options instead of discontinued ones', book, { coverCode: 'OLD', paperCode: 'OLD' }, 29.9],
  ['copies', book, { pages: 30, copies: 3 }, 100.5],
  ['many copies', book, { copies: 10 }, 289],
  ['the first case and the usual envelope', boxed, {}, 40.1],
  ['another envelope', boxed, { envelopesCode: 'RED' }, 40.25],
  [
    'one copy is rounded before the multiplication',
    read({ defaultProductQuantities: [{ price: '10.005' }] }),
    { copies: 3 },
    30.03,
  ],
])('prices a product: %s', (_, info, choice, total) =>
  expect(priceOf(info, { pages: 24, isByPrint: false, ...choice }).total).toBe(total),
);

it('rounds halves upwards', () => expect([1.005, 10.125, 2.675].map(roundToCents)).toEqual([1.01, 10.13, 2.68]));

// The default paper comes second, so taking simply the first row would give 0.60 instead of 0.60 +
// 0.10.
it('names the price of an extra page on the usual paper', () => {
  const [usual, other] = [{ isDefault, additionalPrice: '0.10' }, { paperCode: 'THIN' }];
  expect(extraPagePrice(read({ ...lists, paper: [other, usual] }))).toBe(0.7);
});

// An array as `promoInfo` means that there is no promotion. Otherwise its lists replace the
// regular ones completely.
it.each([
  ['none', [], { defaultPrice: 29.9, promoPrice: false, productPrice: 29.9 }],
  ['a lower price', { defaultProductQuantities: [{ price: '19.90' }] }, { promoPrice: 19.9, productPrice: 19.9 }],
  ['none for the same price', lists, { promoPrice: false, productPrice: 29.9 }],
])('shows a promotion: %s', (_, promoInfo, expected) =>
  expect(pricesOf(read({ ...lists, promoInfo }), { pages: 24, isByPrint: false })).toMatchObject(expected),
);

const steps = [
  { quantity: 1, additionalPrice: '0.19' },
  { quantity: 50, additionalPrice: '0.15' },
];
const packs = [
  { quantity: 12, paperPrice: '5.90' },
  { quantity: 24, paperPrice: '9.90' },
];
const bare = {
  productDetail: { minPage: 12 },
  defaultProductQuantities: [{ price: '5.90' }, { quantity: 24, price: '9.90', pricePerPage: '0.40' }],
};
// A single row with a price per print turns off the pack rule. In the third case, 12 prints
// therefore stay on the row from 1 print and cost 5.90, while the pack rule would pick the row for
// 50. In the last case, the print beyond the pack of 24 adds 0.40 to 9.90.
it.each([
  ['below a step', { paper: steps }, 49, 9.31],
  ['at a step', { paper: steps }, 50, 7.5],
  ['a fixed price for a few, a price for each of many', { paper: [{ ...packs[0], quantity: 1 }, steps[1]] }, 12, 5.9],
  ['a full pack', { paper: packs }, 12, 5.9],
  ['one print more than a pack: the next pack', { paper: packs }, 13, 9.9],
  ['a pack without a paper', bare, 13, 9.9],
  ['more than the largest pack without a paper', bare, 25, 10.3],
])('prices prints: %s', (_, info, pages, price) => expect(priceOf(read(info), { pages, isByPrint }).total).toBe(price));

const tiers = [
  { quantity: 10, price: '0.90' },
  { quantity: 50, price: '0.90', isDefault },
];
// The set starts at 10 × 0.90 = 9, although the tier of 50 is the default. By the print, that
// default does count: 50 × 0.15 = 7.50.
it.each([
  ['a product with nothing but a price', { defaultProductQuantities: [{ price: '9.90' }] }, false, 9.9, 1],
  [
    'the smallest set, even if another one sells best',
    { isPackage: 'Yes', defaultProductQuantities: tiers },
    false,
    9,
    10,
  ],
  ['the usual number of prints', { defaultProductQuantities: tiers, paper: steps }, true, 7.5, 1],
])('starts with the price of %s', (_, info, isByPrint, defaultPrice, copies) =>
  expect(startingPrices(read({ productDetail: {}, ...info }), isByPrint)).toMatchObject({ defaultPrice, copies }),
);

// Rows without a third value use 1234.5. The negative amount expects a real minus sign, not a
// hyphen, before the currency.
it.each([
  ['VLK-DE', '1.234,50 €'],
  ['NRA-AT', '1 234,50 €'],
  ['NRA-CH', "CHF 1'234.50"],
  ['NRA-NL', '€ 1.234,50'],
  ['NRA-SE', '1 234,50 kr'],
  ['NRA-UK', '£1,234.50'],
  ['NRA-UK', '−£12.48', -12.48],
])('formats a price for %s', (oemCode, price, amount = 1234.5) => {
  // Some locales separate thousands with a narrow no-break space.
  expect(formatPrice(amount, environmentOf(editionOf(oemCode), '')).replace(/\s/g, ' ')).toBe(price);
});
