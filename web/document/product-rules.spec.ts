/*
 * Runs tables of product codes and page counts through the rules for page numbers, spines and
 * options. The code in `preview` selects the behaviour, while spine widths and papers come from a
 * test product.
 */
import { describe, expect, it } from 'vitest';
import { getCoverSpineWidth, movablePages, pageRangeState, replacedOptions, shownPages } from './product-rules';
import { productKind } from './product-traits';
import { testProduct } from './testing';

describe('page counts', () => {
  // Some books count two inside pages more, so 24 become 26. A 0 hides the count, for prints and
  // for anything with at most 4 pages.
  it.each([
    ['SOFTBOOK-', 24, 26],
    ['PHOTOBOOK', 5, 5],
    ['PRINT', 24, 0],
    ['RETRO', 12, 0],
    ['CARD-SINGLE', 4, 0],
  ])('%s shows its %d pages as %d', (preview, pageCount, shown) => expect(shownPages(pageCount, preview)).toBe(shown));

  const range = [24, 26, 28, 36];
  it.each([
    [26, range, { allowed: true, toAdd: 0, toDelete: 0 }],
    [30, range, { allowed: false, toAdd: 6, toDelete: 2, nearestValues: [28, 36] }],
    [20, range, { allowed: false, toAdd: 4, toDelete: 0, nearestValues: [undefined, 24] }],
    [40, range, { allowed: false, toAdd: 0, toDelete: 4, nearestValues: [36, undefined] }],
    [7, [], { allowed: true, toAdd: 0, toDelete: 0 }],
  ])('checks %i pages against the allowed counts %j', (count, allowed, expected) =>
    expect(pageRangeState(count, allowed)).toMatchObject(expected),
  );

  // Both ends are indexes and included. `[0, -1]` is an empty range, so nothing can be moved.
  it.each([
    ['PHOTOBOOK', [2, 4]],
    ['SOFTBOOK', [1, 5]],
    ['WALLCALENDAR', [1, 5]],
    ['CANVAS', [0, 5]],
    ['ADVENTSCAL', [0, -1]],
  ])('%s: knows which pages can be moved', (preview, expected) => expect(movablePages(6, preview)).toEqual(expected));
});

it.each([
  ['PHOTOBOOK-', 'BOOK'],
  ['YEARPLANNER', 'CALENDAR'],
  ['ADVENTSCAL', 'INPAGE'],
])('%s is edited as %s', (preview, type) => expect(productKind(preview)).toBe(type));

// No row of the spine table covers 500 pages, so the width of the first row is used.
it.each([
  [24, 0.9],
  [61, 1.6],
  [500, 0.9],
])('a book of %i pages has a spine of %f cm', (pages, width) =>
  expect(getCoverSpineWidth(testProduct('PHOTOBOOK').covers[0]!.spineThickness, pages)).toBe(width),
);

// An option that was never chosen isn't replaced, although the product's default applies.
it.each([
  ['that the product still has', 'MATT', []],
  ['that was withdrawn', 'SILK', ['paper']],
  ['that was never chosen', undefined, []],
])('finds replaced options: a paper %s', (_, paper, expected) => {
  const papers = ['GLOSS', 'MATT'].map((code, index) => ({ code, name: code, description: '', isDefault: !index }));
  expect(replacedOptions(testProduct('PHOTOBOOK', { papers }), { paper })).toEqual(expected);
});
