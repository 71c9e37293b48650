/*
 * Checks which paper a photo gets and how its print is rated, with one 15 by 10 cm product that
 * has either a fixed or a variable length.
 */
import { expect, it } from 'vitest';
import { printSize, ratePrint } from './print-size';

const fixed = { previewType: 'FIX', width: 15, height: 10, bleed: 0, dpi: 300 };
const product = { ...fixed, minWidth: 10, minHeight: 10, maxWidth: 20, maxHeight: 10 };
const variable = { ...product, previewType: 'VARIABLE' };

it.each([
  ['lying', product, [1800, 1200], [15, 10]],
  ['standing', product, [1200, 1800], [10, 15]],
  ['as long as the photo', variable, [1600, 1000], [16, 10]],
  ['no longer than the product allows', variable, [1000, 9000], [10, 20]],
])('chooses the paper for a photo: %s', (_, print, [width, height], [across, down]) => {
  expect(printSize({ width: width!, height: height! }, print)).toEqual({ width: across, height: down });
});

// At 300 dpi, 15 cm take 1771.65 pixels, so 1771 just misses "good". At half that resolution 10 cm
// take 590.55, so 590 is bad. A photo of unknown size isn't rated down.
it.each([
  [1800, 1200, 'good'],
  [1771, 1200, 'limit'],
  [1800, 590, 'bad'],
  [0, 0, 'good'],
])('a photo of %i by %i pixels on 15 by 10 cm is %s', (width, height, expected) => {
  expect(ratePrint({ width, height }, product)).toBe(expected);
});
