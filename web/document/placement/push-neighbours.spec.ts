/*
 * Checks which neighbours give way when the object above them grows, and by how much. Each case
 * resizes `above`, puts the result on a page with one other object, and compares that object's
 * place in points.
 */
import { expect, it } from 'vitest';
import { type Box, type PageObject, POINT } from '../project';
import { testHolder, testPage, testProduct, testText } from '../testing';
import { pushNeighbours } from './push-neighbours';

const page = testPage(testProduct('PHOTOBOOK'), 1);
const points = (box: Box): Box => ({
  left: box.left * POINT,
  top: box.top * POINT,
  width: box.width * POINT,
  height: box.height * POINT,
});
const box = (left: number, top: number, width: number, height: number) => points({ left, top, width, height });
const photo = { currentImageName: 'PHOTO_1', imageWidth: 300 * POINT, imageHeight: 200 * POINT, cropX: 0, cropY: 0 };
/**
 * Starts 10 points below `above`, which ends at 250. Without this gap the two would overlap before
 * the resizing, and the neighbour would stay as it is.
 */
const neighbour = testHolder({ ...box(100, 260, 300, 200), ...photo });
const above = testHolder(box(100, 50, 300, 200));
const resized = (width: number, height: number) => ({ ...above, ...box(100, 50, width, height) });

// At a height of 250 the object ends at 300 and covers 40 points of the neighbour. With the gap of
// 5 it loses 45: top 260 + 45 = 305, height 200 - 45 = 155. At the corner, the overlap is 300 wide
// but 40 high, so the height shrinks. At a height of 400, 5 points would remain, less than the
// minimum.
it.each([
  [
    'down, keeping its lower edge and the middle of its photo',
    neighbour,
    resized(300, 250),
    { top: 305, height: 155, cropY: 22.5 },
  ],
  [
    'at a corner, in the direction that costs less',
    neighbour,
    resized(310, 250),
    { top: 305, height: 155, width: 300 },
  ],
  [
    'a body text, too',
    testText('', { ...box(100, 260, 300, 200), boxFill: '', textType: 'body' }),
    resized(300, 250),
    { top: 305 },
  ],
  [
    'but no other text',
    testText('', { ...box(100, 260, 300, 200), boxFill: '', textType: 'footer' }),
    resized(300, 250),
    { top: 260 },
  ],
  ['but not the photo under a caption', testHolder(box(80, 30, 400, 400)), resized(300, 250), { top: 30, height: 400 }],
  ['but not until it vanishes', neighbour, resized(300, 400), { top: 260, height: 200 }],
])('pushes a neighbour aside: %s', (_, other: PageObject, after, expected) => {
  const pushed = pushNeighbours({ ...page, objects: [after, other] }, above, after).objects[1]!;
  for (const [field, value] of Object.entries(expected))
    expect(pushed[field as 'top'] / POINT, field).toBeCloseTo(value, 5);
});
