/*
 * Checks all layouts built from the text file, so a mistake in one row shows up with its ID.
 */
import { expect, it } from 'vitest';
import { formats } from './formats';
import { allLayouts } from './layout-list';

it('keeps every photo inside the page, and has default layouts for every format', () => {
  for (const { entry, body } of allLayouts()) {
    const { w, h, b, s } = body.page;
    for (const { x, y, w: width, h: height } of body.elements) {
      expect(Math.min(x, y, width, height), entry.ID).toBeGreaterThanOrEqual(0);
      // A layout with a page position spans two pages. The small allowance lets elements end
      // exactly at the edge.
      expect(x + width, entry.ID).toBeLessThan((entry.pagePosition ? 2 : 1) * w + s + 2 * b + 0.02);
      expect(y + height, entry.ID).toBeLessThan(h + 2 * b + 0.02);
    }
  }
  const automatic = allLayouts().filter(({ entry }) => entry.isDefault === 'Yes' && entry.layoutType === 'page');
  expect(new Set(automatic.map(({ entry }) => entry.groupCode))).toEqual(new Set(Object.keys(formats)));
});
