import { expect, test } from 'vitest';
import { nextLeaf } from './leaves';

test('stops at the covers of a book, but goes round in a calendar', () => {
  expect([nextLeaf(0, -1, 5, false), nextLeaf(4, 1, 5, false)]).toEqual([0, 4]);
  expect([nextLeaf(0, -1, 5, true), nextLeaf(4, 1, 5, true)]).toEqual([4, 0]);
});
