/*
 * Checks how a moved object is drawn to the lines of another object, to the safe line and to the
 * page's edge, and how a dropped object leaves the margin. The cases share one page, and the safe
 * line lies 12 pixels inside it.
 */
import { expect, it } from 'vitest';
import { outOfMargin, snapMoved } from './snapping';

const page = { width: 600, height: 400 };
const box = (left: number, top = 150, width = 70, height = 71) => ({ left, top, width, height });
/**
 * Its horizontal lines at 300, 325 and 350 are out of reach of a box with the default top, so
 * those cases snap sideways only.
 */
const other = box(200, 300, 100, 50);

// The reach is 6 pixels: 205 snaps to 200, but 207 is 7 away. Near the page, 4 is within reach of
// the edge, while 9 goes to the safe line. A box at 523 ends at 593 and moves back to 600 - 12 =
// 588.
it.each([
  ['left to left', box(205), { x: -5, guides: [{ x: 200 }] }],
  ['right to left', box(132), { x: -2, guides: [{ x: 200 }] }],
  ['not from too far away', box(207), { x: 0, guides: [] }],
  ['with a guide only, if it is there already', box(200), { x: 0, guides: [{ x: 200 }] }],
  ['to the safe line', box(9), { x: 3, guides: [{ x: 12 }] }],
  ['to the edge of the page', box(4), { x: -4, guides: [] }],
  ['not beyond the edge', box(-5), { x: 0, guides: [] }],
  ['right safe line', box(523), { x: -5, guides: [{ x: 588 }] }],
  ['down and across', box(205, 296), { x: -5, y: 4, guides: [{ x: 200 }, { y: 300 }] }],
])('snaps a moving object: %s', (_, moved, expected) => {
  expect(snapMoved(moved, [other], page, 12)).toMatchObject(expected);
});

it('only shows guides when snapping is off', () => {
  expect(snapMoved(box(205), [other], page, 12, false)).toMatchObject({ x: 0, guides: [] });
  expect(snapMoved(box(200), [other], page, 12, false)).toMatchObject({ x: 0, guides: [{ x: 200 }] });
  expect(snapMoved(box(9), [other], page, 12, false)).toMatchObject({ x: 3 });
});

it('keeps an object out of the margin only if the page has one and the object fits inside', () => {
  const nothing = { x: 0, y: 0, guides: [] };
  expect(snapMoved(box(9), [], page)).toEqual(nothing);
  // From 5 to 595, the box is in both margins at once, so neither side pulls it.
  expect(snapMoved(box(5, 150, 590), [], page, 12)).toEqual(nothing);
});

// Dropping never pulls to the page's edge: 4 goes to 12 here, but to 0 while moving. The last box
// ends at 598 and 396, beyond 588 and 388.
it.each([
  [box(4), { x: 8, y: 0 }],
  [box(0), { x: 0, y: 0 }],
  [box(528, 325), { x: -10, y: -8 }],
])('pushes %j out of the margin when it is dropped', (moved, expected) => {
  expect(outOfMargin(moved, page, 12)).toEqual(expected);
});
