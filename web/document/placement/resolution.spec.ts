/*
 * Checks the rating of a picture from its stored pixels, its printed width and the product's
 * limits, and the largest zoom that follows from them.
 */
import { expect, it } from 'vitest';
import type { PageObject } from '../project';
import { maxZoom, printQuality } from './resolution';

const product = { ldpi: 100, dpi: 150, hdpi: 300 };
/** 10 inches wide. */
const photo = {
  elementType: 'image',
  currentImageName: 'a',
  width: 25.4,
  height: 12.7,
  imageWidth: 25.4,
  imageHeight: 12.7,
};

// Over 10 inches, the limits of 150 and 300 dpi are 1500 and 3000 pixels, and a value exactly at a
// limit gets the lower rating. Backgrounds use 100 and 150 dpi, so 1200 pixels are enough for
// "limit". After a quarter turn the stored height counts: 2000 pixels instead of 4000.
it.each([
  ['exactly at the lower limit', 1500, {}, 'bad'],
  ['one pixel above it', 1501, {}, 'limit'],
  ['exactly at the upper limit', 3000, {}, 'limit'],
  ['enough', 3001, {}, 'good'],
  ['a background, which may be softer', 1200, { elementType: 'background', owner: 'user' }, 'limit'],
  [
    'a blurred background',
    10,
    { elementType: 'background', owner: 'user', filters: [{ type: 'Blur', value: 0.9 }] },
    'good',
  ],
  ['a picture of a design, which is always good', 10, { elementType: 'background', owner: 'admin' }, 'good'],
  ['a sticker, which is always good', 10, { elementType: 'clipart' }, 'good'],
  ['an empty holder', 10, { currentImageName: undefined }, 'good'],
  ['a photo turned by a quarter, by its height', 4000, { rotation: 90 }, 'limit'],
])('rates the print quality: %s', (_, width, more, expected) => {
  expect(printQuality({ ...photo, ...more } as PageObject, { width, height: width / 2 }, product)).toBe(expected);
});

it('limits the zoom of a photo to where it still prints well', () => {
  // 4000 pixels at 150 dpi fill about 67.7 cm, which is 2.7 times the 25.4 cm holder.
  expect(maxZoom(photo as PageObject, { width: 4000, height: 2000 }, product)).toBe(2.7);
  // The picture is already zoomed to double size, but the result is the same because it is
  // relative to the picture at zoom 1.
  const zoomed = { ...photo, imageWidth: 50.8, imageHeight: 25.4 } as PageObject;
  expect(maxZoom(zoomed, { width: 4000, height: 2000 }, product)).toBe(2.7);
});
