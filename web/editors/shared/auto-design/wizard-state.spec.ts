import { expect, it } from 'vitest';
import { movedTogether } from './wizard-state';

it.each([
  ['one alone', 0, 2, '', 'bcade'],
  ['the others when it is none of them', 0, 2, 'de', 'bcade'],
  ['all together, in their order', 3, 0, 'bd', 'bdace'],
  ['behind all others', 1, 4, 'bd', 'acebd'],
  ['where it is: the others come to it', 1, 1, 'bd', 'abdce'],
])('moves %s', (_, from, to, together, expected) => {
  expect(movedTogether('abcde'.split(''), from, to, new Set(together.split(''))).join('')).toBe(expected);
});
