import { expect, it } from 'vitest';
import { movedTogether } from './wizard-state';

it.each([
  ['a single one', 0, 2, '', 'bcade'],
  ['a single one that is not selected', 0, 2, 'de', 'bcade'],
  ['all selected ones, in their order', 3, 0, 'bd', 'bdace'],
  ['all selected ones to the end', 1, 4, 'bd', 'acebd'],
  ['the other selected ones next to it', 1, 1, 'bd', 'abdce'],
])('moves photos: %s', (_, from, to, together, expected) => {
  expect(movedTogether('abcde'.split(''), from, to, new Set(together.split(''))).join('')).toBe(expected);
});
