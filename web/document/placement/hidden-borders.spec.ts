/*
 * Checks that a photo filling its page keeps the visible border width the customer chose:
 * withHiddenBorders works out the part that gets trimmed, and readHiddenBorders splits a stored
 * total back into the same two parts.
 */
import { expect, it } from 'vitest';
import type { Photo } from '../project';
import { testHolder, testPage, testProduct, testProject } from '../testing';
import { readHiddenBorders, withHiddenBorders } from './hidden-borders';

const product = testProduct('CANVAS');
const blank = testPage(product, 0);
const bordered = testHolder({ currentImageName: 'PHOTO_1', stroke: '#fff', borderWidth: 12 });
const whole = { left: 0, top: 0, width: blank.width, height: blank.height };
/** 3 millimetres in points. */
const BLEED = 8.504;

it.each([
  ['wider by the trimmed part on a full page', whole, 'canvas', 2 * BLEED],
  ['less so if the border lies inside the photo', whole, 'simple', BLEED],
  ['unchanged inside the page', {}, 'canvas', undefined],
] as const)('prints the border of a photo as wide as the customer chose it: %s', (_, place, form, hidden) => {
  const surroundings = { project: testProject(product), product, form };
  // The outdated `hiddenBorder` of 1 must be replaced, or cleared if the photo doesn't fill the
  // page.
  const page = { ...blank, objects: [{ ...bordered, ...place, hiddenBorder: 1 }] };
  const [photo] = withHiddenBorders(page, surroundings).objects as [Photo];
  expect(photo).toMatchObject({ borderWidth: 12, hiddenBorder: hidden && expect.closeTo(hidden, 2) });

  // Stored borders have one total width, on the canvas about 12 + 17.01 = 29.01. Reading subtracts
  // the hidden part and rounds to 12 again.
  const stored = { ...photo, borderWidth: photo.borderWidth! + (photo.hiddenBorder ?? 0), hiddenBorder: undefined };
  expect(readHiddenBorders({ ...blank, objects: [stored] }, surroundings).objects).toEqual([photo]);
});
