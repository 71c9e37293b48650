/*
 * Checks the ranking by count: b occurs twice, while a and c tie and keep their order.
 */
import { expect, it } from 'vitest';
import { rankColorsByFrequency } from './common-colours';

it('ranks colours by how many photos have them', () => {
  expect(
    rankColorsByFrequency([
      ['a', 'b'],
      ['b', 'c'],
    ]),
  ).toEqual(['b', 'a', 'c']);
});
