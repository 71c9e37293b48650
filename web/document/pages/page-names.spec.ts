/*
 * Checks the names of both halves of each page for books with and without printed end sheets, and
 * for a product without page names.
 */
import { expect, it } from 'vitest';
import { testProduct, testProject } from '../testing';
import { pageNames } from './page-names';

it.each([
  [
    'PHOTOBOOK',
    [
      ['back-cover', 'front-cover'],
      ['-', 1],
      [2, 3],
      [4, '-'],
    ],
  ],
  [
    'SOFTBOOK',
    [
      ['back-cover', 'front-cover'],
      [1, 2],
      [3, 4],
      [5, 6],
    ],
  ],
  ['CANVAS', Array<string[]>(4).fill(['-', '-'])],
])('names the pages of %s', (preview, expected) => {
  const product = testProduct(preview);
  const names = pageNames(testProject(product, [], [], [], []), product);
  // A dash marks a half without a name, such as an end sheet.
  expect(names.map(({ left, right }) => [left ?? '-', right ?? '-'])).toEqual(expected);
});
