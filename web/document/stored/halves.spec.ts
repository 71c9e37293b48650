/*
 * Checks which halves of a spread an object is printed on, and how the objects of both halves are
 * merged into one order.
 */
import { expect, it } from 'vitest';
import { testHolder, testPage, testProduct } from '../testing';
import { printedHalvesOf, joinHalves } from './halves';
import { PIXEL } from './node';

const page = testPage(testProduct('PHOTOBOOK'), 1);
const fold = page.width / 2;

// Positions count from the fold. With a height of 3, the object at -5 with width 6 reaches from
// -3.5 to -0.5 once turned by 90 degrees about its centre, so it stays on the left.
it.each([
  ['finds an object just at the fold on the right half', -2 * PIXEL, 4, 0, 'right'],
  ['finds an object up to the fold on the left half', -4, 4 + 2 * PIXEL, 0, 'left'],
  ['finds an object across the fold on both halves', -3 * PIXEL, 4, 0, 'both'],
  ['finds an object right of the fold on the right half', 1, 4, 0, 'right'],
  ['finds an object turned away from the fold on the left half', -5, 6, 90, 'left'],
  ['finds an object turned across the fold on both halves', -2.4, 2, 90, 'both'],
])('%s', (_, left, width, angle, halves) =>
  expect(printedHalvesOf(testHolder({ left: fold + left, width, angle, height: 3 }), page)).toBe(halves),
);

// The shared key matches the two panoramas despite their depths 3 and 2. What lies below either
// copy is sorted by depth and goes first, with the left half leading on equal depths.
it('keeps objects on top of a panorama, though each half counts its layers differently', () => {
  const found = (name: string, depth: number, key?: string) => ({ object: testHolder({ name }), depth, key });
  const left = [found('a', 1), found('b', 2), found('panorama', 3, 'p')];
  const right = [found('under', 1), found('panorama', 2, 'p'), found('on it', 3)];
  expect(joinHalves(left, right).map(({ name }) => name)).toEqual(['a', 'under', 'b', 'panorama', 'on it']);
});
