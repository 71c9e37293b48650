/*
 * Checks how objects change places in the stack, both by the four commands and by dragging a
 * layer. Both tables start from the same page and compare the ids of the result, joined from back
 * to front, so one string shows the moved objects and those that had to stay.
 */
import { expect, it } from 'vitest';
import { type PageObject, SPINE_TEXT } from '#web/document/project';
import { testBackground, testHolder, testPage, testProduct, testText } from '#web/document/testing';
import { withLayerMoved } from '#web/editors/shared/objects/layers';
import { type Direction, restacked } from '#web/editors/shared/objects/stacking';

const page = testPage(testProduct('PHOTOBOOK'), 0);
/**
 * The array runs from back to front. The background and the spine text enclose the four movable
 * objects, and no expected order moves either of them.
 */
const objects: readonly PageObject[] = [
  testBackground(page, { elementId: 'ground', currentImageName: 'sand.jpg' }),
  ...['a', 'b', 'c', 'd'].map((elementId) => testHolder({ elementId })),
  testText('Title', { elementId: 'spine', name: SPINE_TEXT }),
];
const order = (stack: readonly PageObject[]) => stack.map(({ elementId }) => elementId).join(' ');

// Several objects move together and keep their order. With 'a c' forward, c passes d and a passes
// b, which gives b a d c. With 'c d' forward, d is already the front one of the four and c doesn't
// pass it, so nothing changes.
it.each<[Direction, string, string]>([
  ['forward', 'b', 'ground a c b d spine'],
  ['forward', 'a c', 'ground b a d c spine'],
  ['forward', 'c d', 'ground a b c d spine'],
  ['front', 'a c', 'ground b d a c spine'],
  ['backward', 'a', 'ground a b c d spine'],
  ['backward', 'b d', 'ground b a d c spine'],
  ['back', 'd', 'ground d a b c spine'],
])('restacks objects (%s): %s', (direction, ids, expected) => {
  expect(order(restacked(objects, ids.split(' '), direction))).toBe(expected);
});

// Indexes count from the front: d c b a ground.
it.each([
  ['upwards', 3, 1, 'ground b c a d spine'],
  ['downwards', 0, 2, 'ground a d b c spine'],
  ['but never below the background', 0, 4, 'ground a b c d spine'],
])('drags a layer %s', (_, from, to, expected) => {
  // Moving 3 to 1 takes a out of d c b a and puts it behind d: d a c b, which is b c a d from the
  // back. The spine text has no index here.
  expect(order(withLayerMoved(objects, from, to))).toBe(expected);
});
