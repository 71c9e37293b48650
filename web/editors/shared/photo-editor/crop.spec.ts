/*
 * Checks the crop calculations with one picture whose fractions can be worked out by hand. The
 * first test goes from crop to frame and back, also mirrored, and the second pushes the frame
 * against its limits.
 */
import { expect, it } from 'vitest';
import { cropTo, shownPartOf, largestFrame, type Mirrored, moveFrame, pullFrame } from './crop';

/** A picture of 12 by 8 cm in a square holder, which shows the middle of its left half. */
const picture: Mirrored = { width: 4, height: 4, imageWidth: 12, imageHeight: 8, cropX: 1, cropY: 2 };
const box = (left: number, top: number, width: number, height: number) => ({
  left: expect.closeTo(left),
  top: expect.closeTo(top),
  width: expect.closeTo(width),
  height: expect.closeTo(height),
});

it.each([
  ['as it is', {}, box(1 / 12, 0.25, 1 / 3, 0.5)],
  ['mirrored', { flipX: true }, box(7 / 12, 0.25, 1 / 3, 0.5)],
])('keeps the crop of a picture in the crop frame: %s', (_, flips, frame) => {
  // Unmirrored, the left edge is 1/12. Mirrored, it is 1 - 1/12 - 1/3 = 7/12.
  const mirrored = { ...picture, ...flips };
  expect(shownPartOf(mirrored)).toEqual(frame);
  const back = cropTo(mirrored, shownPartOf(mirrored));
  for (const field of ['imageWidth', 'imageHeight', 'cropX', 'cropY'] as const)
    expect(back[field]).toBeCloseTo(picture[field]);
  // The largest frame is 2/3 wide and as high as the picture, so the picture becomes 4 / (2/3) = 6
  // wide.
  expect(cropTo(mirrored, largestFrame(mirrored))).toMatchObject({ imageWidth: 6, cropX: expect.closeTo(1), cropY: 0 });
});

it('keeps the shape of the crop frame, and the frame inside the picture', () => {
  const frame = shownPartOf(picture);
  expect(moveFrame(frame, -1, 1)).toEqual(box(0, 0.5, 1 / 3, 0.5));
  const pull = (x: 0 | 1, y: 0 | 1, to: readonly [number, number]) =>
    pullFrame(frame, { x, y }, { x: to[0], y: to[1] }, 0.2);
  // The height runs out first: 0.75 is left below the fixed corner, which allows a width of 0.75 *
  // 2/3 = 0.5.
  expect(pull(1, 1, [9, 9])).toEqual(box(1 / 12, 0.25, 0.5, 0.75));
  expect(pull(0, 0, [0, 0.25])).toEqual(box(0, 0.125, 5 / 12, 0.625));
  expect(pull(0, 0, [1, 1])).toEqual(box(5 / 12 - 0.2, 0.45, 0.2, 0.3));
});
