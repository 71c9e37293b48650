import { expect, it } from 'vitest';
import { editionOf } from '#editions/editions';
import { formatPrice } from '#editions/prices';
import { environmentOf } from '#web/core/edition/environment';
import {
  priceOf,
  priceOfPrints,
  pricesWith,
  productPrices,
  roundToCents,
  startingChoice,
  startingPrices,
} from './price';
import { productPriceInfo } from './records/price';

const book = {
  defaultProductQuantities: [{ price: '29.90', pricePerPage: '0.60' }, { price: '27.90' }],
  paper: [{ paperPrice: '0.00' }, { paperPrice: '2.00', additionalPrice: '0.10' }],
  cover: [{ coverPriceString: '0.00' }, { coverPriceString: '5.50' }],
  cases: [{ casePrice: '10.00' }, { casePrice: '12.00' }],
  envelope: [{ envelopePriceString: '0.35' }],
};
const bare = { ...book, cases: [], envelope: [] };

it.each([
  ['at the minimum: the first tier alone', { pages: 24 }, 29.9],
  ['extra pages cost theirs', { pages: 30 }, 33.5],
  ['fewer pages than the minimum take off', { pages: 20 }, 27.5],
  ['a paper costs once and for each extra page', { pages: 30, paper: 1 }, 36.1],
  ['a cover', { pages: 24, cover: 1 }, 35.4],
  ['a quantity', { pages: 30, cover: 1, quantity: 3 }, 117],
])('prices a book: %s', (_, choice, total) => expect(priceOf(bare, { minPages: 24, ...choice }).total).toBe(total));

it.each([
  ['case and envelope belong to the first choice', {}, 40.25],
  ['no envelope', { envelope: -1 }, 39.9],
  ['another case', { case: 1, envelope: -1 }, 41.9],
])('prices what comes with a product: %s', (_, choice, total) =>
  expect(priceOf(book, { pages: 24, minPages: 24, ...choice }).total).toBe(total),
);

it('rounds one copy before it counts them, and a half upwards', () => {
  const card = { defaultProductQuantities: [{ price: '10.005' }] };
  expect(priceOf(card, { pages: 1, minPages: 1, quantity: 3 }).total).toBe(30.03);
  expect([1.005, 10.125, 2.675].map(roundToCents)).toEqual([1.01, 10.13, 2.68]);
});

it.each([
  ['none', [], { defaultPrice: 29.9, promoPrice: false, productPrice: 29.9 }],
  [
    'a lower price',
    { ...bare, defaultProductQuantities: [{ price: '19.90' }] },
    { promoPrice: 19.9, productPrice: 19.9 },
  ],
  ['the same price: nothing to show', bare, { promoPrice: false, productPrice: 29.9 }],
])('knows a promotion: %s', (_, promoInfo, expected) =>
  expect(productPrices({ ...bare, promoInfo: promoInfo as never }, { pages: 24, minPages: 24 })).toMatchObject(
    expected,
  ),
);

it('prices a product of which the shop names nothing but its price', () =>
  expect(
    startingPrices(
      productPriceInfo.read({
        defaultProductQuantities: [{ quantity: 1, price: '9.90', pricePerPage: '0.00', isDefault: 'Yes' }],
      }),
    ),
  ).toEqual({ defaultPrice: 9.9, promoPrice: false, productPrice: 9.9 }));

it('begins with the smallest set, whichever the shop sells most', () =>
  expect(
    startingPrices(
      productPriceInfo.read({
        isPackage: 'Yes',
        defaultProductQuantities: [
          { quantity: 10, price: '0.90', pricePerPage: '0.00', isDefault: 'No' },
          { quantity: 25, price: '0.90', pricePerPage: '0.00', isDefault: 'Yes' },
        ],
      }),
    ).defaultPrice,
  ).toBe(9));

const steps = [
  { quantity: 1, additionalPrice: '0.19' },
  { quantity: 50, additionalPrice: '0.15' },
];
const packs = [
  { quantity: 12, paperPrice: '5.90' },
  { quantity: 24, paperPrice: '9.90' },
];
it.each([
  ['below a step', steps, 49, 9.31],
  ['at a step', steps, 50, 7.5],
  ['a full pack', packs, 12, 5.9],
  ['a print more than a pack: the next one', packs, 13, 9.9],
])('prices prints: %s', (_, paper, prints, price) =>
  expect(priceOfPrints({ paper } as never, undefined, prints)).toBe(price),
);

it('prices a project by its pages, which of prints are as many copies', () => {
  const productDetail = { minPage: 24 };
  const quantities = [
    { quantity: 1, price: '29.90', pricePerPage: '0.60', isDefault: 'No' },
    { quantity: 50, price: '29.90', pricePerPage: '0.60', isDefault: 'Yes' },
  ];
  const info = productPriceInfo.read({ productDetail, defaultProductQuantities: quantities });
  const prints = productPriceInfo.read({ ...info, categoryCode: 'PRINT', paper: steps });
  expect([info, prints].map((each) => pricesWith(each, 50, {}).productPrice)).toEqual([45.5, 7.5]);
  expect(startingChoice(prints).copies).toBe(50);
});

it.each([
  ['VLK-DE', '1.234,50 €'],
  ['NRA-AT', '1 234,50 €'],
  ['NRA-CH', "CHF 1'234.50"],
  ['NRA-NL', '€ 1.234,50'],
  ['NRA-SE', '1 234,50 kr'],
  ['NRA-UK', '£1,234.50'],
  ['NRA-UK', '−£12.48', -12.48],
])('writes a price as customers of %s do', (oemCode, price, amount = 1234.5) => {
  // Some locales part thousands by a narrow blank that doesn't break.
  expect(formatPrice(amount, environmentOf(editionOf(oemCode), '')).replace(/\s/g, ' ')).toBe(price);
});
