/*
 * Checks which fixtures a page gets and in what order they are drawn, under before over. Each
 * fixture is compared by its picture's file or, without a picture, by its name. The last table
 * covers `withMasks`, which trades cut lines for masks.
 */
import { describe, expect, it } from 'vitest';
import { testProduct, testProject } from '../testing';
import { fixtures, withMasks } from './fixtures';

describe('fixtures', () => {
  // `setSize` goes in as the only page count on offer, so it decides after how many pages the mask
  // numbers start again.
  const names = (preview: string, index: number, setSize = 4) => {
    const product = testProduct(preview, { settings: { showMask: true }, pageRange: [setSize] });
    const project = testProject(product, [], [], [], []);
    const { under, over } = fixtures(project.pages[index]!, project, product);
    return [...under, ...over].map(({ name, picture }) => picture?.file ?? name);
  };
  it.each([
    ['PHOTOBOOK', 0, ['jointset-area', 'spine-area', 'cut_area', 'TEST_backcoverlogo.png', 'TEST_frontcoverlogo.png']],
    ['PHOTOBOOK', 1, ['TEST_front_bleedline.svg', 'TEST_frontpagelogo.png']],
    ['PHOTOBOOK', 2, ['TEST_bleedline.svg']],
    ['PHOTOBOOK', 3, ['TEST_back_bleedline.svg', 'TEST_backpagelogo.png']],
    ['RINGBOOK', 2, ['TEST_book_ring.png', 'TEST_bleedline.svg']],
    ['CANVAS', 3, ['TEST_bleedline.svg', 'TEST_backpagelogo.png', 'TEST_mask_4.png']],
    ['MASKEDPAGE', 3, ['TEST_backpagelogo.png', 'TEST_mask_4.png']],
  ])('are found for %s, page %i', (preview, index, expected) => expect(names(preview, index)).toEqual(expected));

  // Index 3 in sets of two is the back of the second card: 3 % 2 + 1 = 2.
  it('masks the second card of a set like the first', () =>
    expect(names('MASKEDPAGE', 3, 2)).toContain('TEST_mask_2.png'));

  // Without masks, the cover keeps its cut line because its bleed is folded around the product. An
  // inner spread loses it.
  it.each([
    [true, 0, ['TEST_preview_backcover.svg', 'TEST_preview_frontcover.svg', 'TEST_preview_spine.svg']],
    [true, 1, ['TEST_preview_firstpage.svg']],
    [false, 0, ['cut_area']],
    [false, 2, []],
  ])('shows masks (%s) instead of cut lines on page %i', (showMask, index, expected) => {
    const product = testProduct('PHOTOBOOK', { settings: { showMask } });
    const project = testProject(product, [], [], [], []);
    const shown = withMasks(project.pages[index]!, project, product).over.map(
      ({ name, picture }) => picture?.file ?? name,
    );
    expect(shown.filter((name) => !name.includes('logo'))).toEqual(expected);
  });
});
