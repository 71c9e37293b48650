/*
 * Checks how the maker's logo on the second page of a canvas affects the footer and the photos
 * there. One test takes the footer's place from `roleBox`, runs the order check on it, and then
 * adds the footer with `addRoleText` over a photo. The other passes a project with new photos
 * through `applyRules` and reads the first photo's width.
 */
import { expect, it } from 'vitest';
import { applyRules } from '../after-change';
import { addRoleText, roleBox } from '../layout/add-role-text';
import { LayoutIndex } from '../layout/layout-index';
import { checkPages } from '../order-check';
import type { Page, Photo } from '../project';
import { testContext, testHolder, testProduct, testProject, testText } from '../testing';

it("places a footer above the maker's logo, and warns about texts under it", () => {
  // Fractions of the logo picture's own box, not of the page: the visible mark fills only its
  // middle fifth across.
  const signs = { 'TEST_backpagelogo.png': { left: 0.4, top: 0.9, width: 0.2, height: 0.05 } };
  const product = testProduct('CANVAS', { signs });
  const last = (objects: Parameters<typeof testProject>[1]) => testProject(product, [testText('Vorn')], objects);
  const project = last([]);
  const box = roleBox({ project, product, page: project.pages[1]!, side: 'left' }, 'footer');
  const found = (changes: object) => {
    const words = testText('Mit ganz viel Liebe', { textAlign: 'center', boxFill: 'transparent', ...changes });
    return checkPages(last([words]), testContext('CANVAS', { product })).map((issue) => issue.case);
  };
  expect(found(box)).toEqual([]);
  // The same box moved down to 19.3 puts the words under the logo, which shows that the empty
  // result above depends on the position.
  expect(found({ ...box, top: 19.3 })).toEqual(['underSign']);

  // A photo that ends under the footer makes room for it. A photo that fills the page stays.
  const heightWith = (height: number) => {
    const { pages } = last([testHolder({ currentImageName: 'PHOTO_1', left: 2, top: 2, width: 9, height })]);
    const place = { project, product, page: pages[1]!, side: 'left' } as const;
    const page = addRoleText(place, 'footer', 'Text', { layouts: new LayoutIndex([]), random: () => 0 }) as Page;
    return (page.objects[0] as Photo).height;
  };
  // The photo starts at 2 and ends at `box.top + 1`, so it loses 1 and ends where the footer
  // begins.
  expect(heightWith(box.top - 1)).toBeCloseTo(box.top - 2);
  expect(heightWith(30)).toBe(30);
});

// The logo begins at 8.7, so a photo 10.8 wide overlaps it by 2.1, less than the 30% (3.24) that
// may be cut off. At 18, the photo spans the logo's full width and no side qualifies for a cut.
it.each<[string, number, number, Photo?]>([
  ['half on a photo: the photo ends beside it', 10.8, 8.7],
  ['on a photo: the photo stays', 18, 18],
  ['half on a photo and half on another: both stay', 10.8, 10.8, testHolder({ left: 10.9, top: 0, height: 21.6 })],
])("the maker's logo lies %s", (_, width, expected, other) => {
  const signs = { 'TEST_backpagelogo.png': { left: 0.4, top: 0.9, width: 0.2, height: 0.05 } };
  const product = testProduct('CANVAS', { signs });
  // This page has no photo yet, so the one in `after` counts as new. A photo whose place is
  // unchanged isn't cut.
  const before = testProject(product, [testText('Vorn')], []);
  const photo = testHolder({ left: 0, top: 0, width, height: 21.6, currentImageName: 'PHOTO_1' });
  const after = {
    ...before,
    pages: before.pages.with(1, { ...before.pages[1]!, objects: other ? [photo, other] : [photo] }),
  };
  const [placed] = applyRules(after, before, testContext('CANVAS', { product })).pages[1]!.objects;
  expect(placed!.width).toBeCloseTo(expected);
});
