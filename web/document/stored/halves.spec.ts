import { expect, it } from 'vitest';
import { testHolder, testPage, testProduct } from '../testing';
import { halvesOf, joinHalves } from './halves';
import { PIXEL } from './node';

const page = testPage(testProduct('PHOTOBOOK'), 1);
const fold = page.width / 2;

it.each([
  ['just at the fold', -2 * PIXEL, 4, 0, 'right'],
  ['left of it, reaching up to it', -4, 4 + 2 * PIXEL, 0, 'left'],
  ['over it', -3 * PIXEL, 4, 0, 'both'],
  ['right of it', 1, 4, 0, 'right'],
  ['turned away from it', -5, 6, 90, 'left'],
  ['turned over it', -2.4, 2, 90, 'both'],
])('%s', (_, left, width, angle, halves) =>
  expect(halvesOf(testHolder({ left: fold + left, width, angle, height: 3 }), page)).toBe(halves),
);

it('what lies on a panorama stays on it, however many depths each half counts', () => {
  const found = (name: string, depth: number, key?: string) => ({ object: testHolder({ name }), depth, key });
  const left = [found('a', 1), found('b', 2), found('panorama', 3, 'p')];
  const right = [found('under', 1), found('panorama', 2, 'p'), found('on it', 3)];
  expect(joinHalves(left, right).map(({ name }) => name)).toEqual(['a', 'under', 'b', 'panorama', 'on it']);
});
