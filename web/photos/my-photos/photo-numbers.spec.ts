import { expect, it } from 'vitest';
import { missedLimit } from './photo-numbers';

const book = { preview: 'ALBUMBOOK', MinPage: 24, maxPage: 100, minPhotoCount: '1', maxPhotoCount: '5' };
const picture = { preview: 'WALLART', MinPage: 1, maxPage: 1, minPhotoCount: '1', maxPhotoCount: '5' };

it.each([
  ['a few for a book', 10, book, 24],
  ['a book full', 500, book, undefined],
  ['more than any book takes', 501, book, 500],
  ['one for a wall picture', 1, picture, undefined],
  ['a journey for a wall picture', 80, picture, 5],
  ['any number of prints', 80, { ...picture, preview: 'PRINT' }, undefined],
  ['a box without photos', 80, { ...picture, minPhotoCount: '0', maxPhotoCount: '0' }, undefined],
])('%s', (_, photos, product, limit) => expect(missedLimit(photos, product)?.count).toBe(limit));
