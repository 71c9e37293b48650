import { expect, it } from 'vitest';
import { outOfMargin, snapMoved } from './snapping';

const page = { width: 600, height: 400 };
const box = (left: number, top = 150, width = 70, height = 71) => ({ left, top, width, height });
const other = box(200, 300, 100, 50);

it.each([
  ['left to left', box(205), { x: -5, guides: [{ x: 200 }] }],
  ['right to left', box(132), { x: -2, guides: [{ x: 200 }] }],
  ['too far', box(207), { x: 0, guides: [] }],
  ['already there: shown, not moved', box(200), { x: 0, guides: [{ x: 200 }] }],
  ['to the safe line', box(9), { x: 3, guides: [{ x: 12 }] }],
  ['to the edge of the page', box(4), { x: -4, guides: [] }],
  ['beyond the edge it is left alone', box(-5), { x: 0, guides: [] }],
  ['right safe line', box(523), { x: -5, guides: [{ x: 588 }] }],
  ['down and across', box(205, 296), { x: -5, y: 4, guides: [{ x: 200 }, { y: 300 }] }],
])('while moving: %s', (_, moved, expected) => {
  expect(snapMoved(moved, [other], page, 12)).toMatchObject(expected);
});

it('without the magnet, lines show what lies on them and pull nothing', () => {
  expect(snapMoved(box(205), [other], page, 12, false)).toMatchObject({ x: 0, guides: [] });
  expect(snapMoved(box(200), [other], page, 12, false)).toMatchObject({ x: 0, guides: [{ x: 200 }] });
  expect(snapMoved(box(9), [other], page, 12, false)).toMatchObject({ x: 3 });
});

it('only what has a safe line and room inside it is kept out of the margin', () => {
  const nothing = { x: 0, y: 0, guides: [] };
  expect(snapMoved(box(9), [], page)).toEqual(nothing);
  expect(snapMoved(box(5, 150, 590), [], page, 12)).toEqual(nothing);
});

it.each([
  [box(4), { x: 8, y: 0 }],
  [box(0), { x: 0, y: 0 }],
  [box(528, 325), { x: -10, y: -8 }],
])('on release %j is pushed out of the margin', (moved, expected) => {
  expect(outOfMargin(moved, page, 12)).toEqual(expected);
});
