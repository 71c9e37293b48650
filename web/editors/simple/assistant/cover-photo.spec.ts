/*
 * Checks what becomes of a cover when a new photo is put on it: whether the present holder is kept
 * or a layout of another shape takes over, and where the photo lands.
 */
import { expect, it } from 'vitest';
import { type Layout, LayoutIndex } from '#web/document/layout/layout-index';
import { testHolder, testPhoto, testProduct, testProject } from '#web/document/testing';
import { withCoverPhoto } from './cover-photo';

it.each([
  ['of the same shape replaces the current one', { width: 3000, height: 2000 }, false],
  ['in portrait format gets its own layout, and the border of the current one', { width: 2000, height: 3000 }, true],
])('a cover photo %s', (_, size, isUpright) => {
  const product = testProduct('PHOTOBOOK');
  // At 12 by 8 this has the 3:2 shape of the 3000 by 2000 photo. The border is set here and not in
  // the layout, so a 6 in the result must have been carried over.
  const former = testHolder({
    left: 27,
    width: 12,
    height: 8,
    stroke: '#ffffff',
    borderWidth: 6,
    currentImageName: 'A',
  });
  const upright: Layout = {
    ...{ ID: 'U', layoutType: 'hardcover-front', photoCount: 1, lCounter: 0, pCounter: 1, textCount: 0 },
    ...{ isDefault: true, isUniversal: true, page: { w: 43, h: 22, b: 1.5, s: 0.9 } as Layout['page'] },
    elements: [{ type: 'image', x: 28, y: 3, w: 10, h: 15, r: 0, zIndex: 1 }],
  };
  // A constant random source keeps the result repeatable.
  const way = { product, layouts: new LayoutIndex([upright]), random: () => 0 };
  const [cover] = withCoverPhoto(testProject(product, [former], []), testPhoto('B', size), 'right', way).pages;
  const [photo, ...others] = cover!.objects;
  expect(others).toEqual([]);
  expect(photo).toMatchObject({ currentImageName: 'B', borderWidth: 6 });
  expect(photo!.height > photo!.width).toBe(isUpright);
});

it('puts the photo on the front of a cover with a window, which has no back', () => {
  const product = testProduct('ALBUMBOOK-PRO-LINE');
  const front = testHolder({ left: 27, width: 12, height: 8, currentImageName: 'A' });
  // Without layouts the holder at 27 is the one to fill, even though the call below asks for the
  // left side.
  const way = { product, layouts: new LayoutIndex([]), random: () => 0 };
  const [cover] = withCoverPhoto(testProject(product, [front], []), testPhoto('B'), 'left', way).pages;
  expect(cover!.objects).toEqual([expect.objectContaining({ left: 27, currentImageName: 'B' })]);
});
