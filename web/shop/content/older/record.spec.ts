/*
 * Checks how the records of older pages are read: colours, looks of covers, tiles, pictures,
 * buttons and texts. Most cases are incomplete or empty records, which have to be skipped instead
 * of failing.
 */
import { expect, it } from 'vitest';
import { olderTiles } from '../blocks/older-records';
import { categoryOf, ctaKind, productOf } from '../cta/kind';
import { coverLook } from './looks';
import { buttonsOf, hasOlderText, hexToRgba, picturesOf } from './record';

// The name after the underscore is ignored, and each pair of digits is one channel: `1a` is 26,
// `2b` is 43 and `3c` is 60.
it.each([
  ['1a2b3c_Dark blue', 'rgba(26, 43, 60, 0.7)'],
  ['nonsense', null],
  [undefined, null],
])('makes the background colour %s translucent', (code, colour) => expect(hexToRgba(code, 0.7)).toBe(colour));

// Numbers 1 and 5 keep the solid colour, 6 gets an opacity of 0.25 and the others 0.7, also
// without a code. Fields that a case doesn't list, such as the side for `C`, aren't compared.
it.each([
  ['Hero-Cover-L-1-v1', { words: 'beside', side: 'left', isFramed: true, ground: '#29b7c1' }],
  ['Hero-Cover-R3-v1', { words: 'beside', side: 'right', isFramed: false, ground: 'rgba(41, 183, 193, 0.7)' }],
  ['Hero-Cover-L-5-v1', { words: 'over', ground: '#29b7c1' }],
  ['Hero-Cover-C-6-v1', { words: 'card', ground: 'rgba(41, 183, 193, 0.25)' }],
  [undefined, { words: 'beside', ground: 'rgba(41, 183, 193, 0.7)' }],
])('finds the look of the cover %s', (code, look) => expect(coverLook(code, '29b7c1_Teal')).toMatchObject(look));

// The first tile is excluded by the name of an edition, so the result depends on the edition that
// the tests run with.
it('leaves out tiles that this edition must not show', () => {
  const imageBoxes = [{ fields: { doNotDisplayOn: ['VLK-DE'] } }, { fields: { imageLinkUrl: '/cards' } }];
  expect(olderTiles({ imageBoxes })).toHaveLength(1);
});

/**
 * The content type makes this a film. A picture in the same place gives null instead, as the
 * second entry of the next test shows.
 */
const film = { fields: { file: { url: '/film.webm', contentType: 'video/webm' } } };

it('finds pictures that have a file, and videos that can be played', () => {
  const picture = { file: { url: '/a.jpg', contentType: 'image/jpeg' }, description: 'A' };
  expect(
    picturesOf([
      { fields: { ...picture, topSectionBg: film } },
      { fields: { ...picture, topSectionBg: { fields: picture } } },
      { fields: { title: 'no file' } },
      null,
      {},
    ]),
  ).toMatchObject([
    { media: { url: '/a.jpg', alternativeText: 'A' }, film: { photo: { url: '/film.webm' } } },
    { media: { url: '/a.jpg' }, film: null },
  ]);
});

// The second field wins over the first, so `GIFT` is ignored. An empty second field doesn't count.
it.each([
  ['in the second field', { variableInfo: 'GIFT', variableInfo2: 'GB-21' }, 'GB-21'],
  ['in the first field, if it is alone', { variableInfo: 'GB-21', variableInfo2: '' }, 'GB-21'],
  ['in the newer field', { productCode: 'PB' }, 'PB'],
])('finds the product of a button: %s', (_, fields, product) => {
  // The empty record and null must not become buttons, as the next line expects exactly one.
  const buttons = buttonsOf([{ fields: { ctaText: 'Buy', ...fields } }, {}, null]);
  expect(buttons).toMatchObject([{ text: 'Buy', note: null }]);
  expect(productOf(buttons[0]!)).toBe(product);
});

// Here `variableInfo2` is the category, not the product as in the test before. The difference is
// that the button has a link and `imageVariableInfo`, which name the product.
it('offers the product that a button links to', () => {
  const fields = { ctaText: 'Buy', imageLinkUrl: 'PB-A4', imageVariableInfo: 'PB-A4', variableInfo2: 'PHOTOBOOK' };
  const [button] = buttonsOf({ fields });
  expect([ctaKind(button!), categoryOf(button!), productOf(button!)]).toEqual(['product', 'PHOTOBOOK', 'PB-A4']);
});

// Markup and spaces alone don't count as text. Components ask this before they draw a title or
// paragraph.
it.each([
  ['<p> </p>', false],
  ['<p>a</p>', true],
  [{ nodeType: 'document', content: [] }, false],
  [null, false],
])('knows whether %j contains text', (text, hasWords) => expect(hasOlderText(text)).toBe(hasWords));
