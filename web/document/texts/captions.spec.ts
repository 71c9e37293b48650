/*
 * Checks that captions follow their photos when a page changes and when photos swap holders. The
 * specs share one photo and its caption, build a former and a changed page from them, and compare
 * where the caption ends up.
 */
import { expect, it } from 'vitest';
import type { Page, Text } from '../project';
import { testHolder, testPage, testProduct, testProject } from '../testing';
import { withCaptions, withCaptionsMoved } from './captions';
import { newCaption } from './text-roles';

const product = testProduct('PHOTOBOOK');
const photo = testHolder({ currentImageName: 'PHOTO_1', left: 25, top: 3, width: 6, height: 4 });
const caption = newCaption(photo, 'Text', product);
const texts = ({ objects }: Page) => objects.filter((object): object is Text => object.elementType === 'text');

// The caption is 1.5 high and first ends at the photo's lower edge, 7. In the last two rows it
// starts at 7.2, below that edge, while the photo grows from 4 to 6. By hand, it keeps its
// distance and lands at 9.2. Otherwise it is pulled back to end at the new edge, 9, so it starts
// at 7.5.
it.each([
  ['across its lower edge', {}, { top: 8, width: 9 }, false, { left: 25, top: 10.5, width: 9 }],
  // Turned by a quarter, the photo's lower edge is on the left.
  ['when it is rotated', {}, { angle: 90 }, false, { left: 23.75, top: 4.25, angle: 90 }],
  ['where the customer put it', { left: 26, top: 4 }, { left: 24.9 }, false, { left: 25.9, top: 4 }],
  ['at its upper edge', { top: 3 }, { height: 3 }, false, { top: 3 }],
  ['at its upper edge when it is rotated', { top: 3 }, { angle: 180 }, false, { top: 5.5, angle: 180 }],
  ['below it, when the customer resizes it', { top: 7.2 }, { height: 6 }, true, { top: 9.2 }],
  ['and not on the next one, in another layout', { top: 7.2 }, { height: 6 }, false, { top: 7.5 }],
] as const)('keeps a caption with its photo: %s', (_, put, change, isByHand, expected) => {
  const former = { ...testPage(product, 1), objects: [photo, { ...caption, ...put }] };
  // Only the photo changes here. It keeps its name, by which `withCaptions` pairs it with the
  // caption.
  const page = { ...former, objects: [{ ...photo, ...change }, former.objects[1]!] };
  const [followed] = texts(withCaptions(page, former, { product, isByHand }, testProject(product)));
  for (const [side, value] of Object.entries(expected)) expect(followed![side as 'left'], side).toBeCloseTo(value);
});

it.each([
  ['at the lower edge', caption],
  ['at the upper edge', { ...caption, top: 3 }],
])('moves a caption %s only once if it was moved together with its photo, and deletes it with the photo', (_, text) => {
  const former = { ...testPage(product, 1), objects: [photo, text] };
  const after = (objects: Page['objects']) =>
    withCaptions({ ...former, objects }, former, { product }, testProject(product)).objects;
  // Both objects move by 1, so the caption has left its former box and counts as already moved.
  // Carrying the one at the upper edge again would shift it by 2.
  const both = former.objects.map((object) => ({ ...object, left: object.left + 1 }));
  expect(after(both)).toEqual(both);
  expect(after([former.objects[1]!])).toEqual([]);
});

it('moves captions along when photos are swapped, also between pages', () => {
  const other = testHolder({ currentImageName: 'PHOTO_2', left: 2, top: 9, width: 8 });
  const project = testProject(product, [], [photo, { ...caption, text: 'Oslo' }], [other], []);
  const moves = [[photo, other] as const, [other, photo] as const];
  const [, first, second] = withCaptionsMoved(project, product, moves).pages;
  expect(texts(first!)).toEqual([]);
  // The other holder ends at 9 + 4 = 13, so the caption starts at 11.5 and takes over the width of
  // 8.
  expect(texts(second!)).toMatchObject([{ text: 'Oslo', left: 2, width: 8, top: 11.5 }]);
  expect(withCaptions(second!, second, { product }, project)).toBe(second);
});
