/*
 * Checks where aligning puts the outline of an object on a page or on one half of it, and how
 * spacing shares out the gaps in a row. The tests for aligning chain `frameFor`, which picks the
 * area, into `aligned`, which moves the object there. Targets that depend on the size of a page
 * are derived from the shared test project.
 */
import { expect, it } from 'vitest';
import { boundsOf } from '#web/document/placement/bounds';
import type { PageObject } from '#web/document/project';
import { newClipart } from '#web/document/templates';
import { testContext, testHolder, testProject, testText } from '#web/document/testing';
import { aligned, type Alignment, frameFor, spaced } from './aligning';

const context = testContext('PHOTOBOOK');
// The cover's spine is 0.9 cm wide, and the spread's bleed 0.3.
const project = testProject(context.product, [], [], []);
const [cover, , spread] = project.pages;
const photo = testHolder({ width: 6, height: 4 });

// The number after the page picks the half: at 5 the photo's centre is at 8, at 30 it is at 33.
// For `ha`, the seen part of the left page runs from the bleed to the fold, so the photo starts at
// 0.3 + (half - 0.3 - 6) / 2, which equals (half + 0.3 - 6) / 2.
it.each<[string, 'cover' | 'spread', number, Alignment, number]>([
  ['starts the left page at its edge', 'spread', 5, 'left', 0],
  ['starts the right page at the fold', 'spread', 30, 'left', spread!.width / 2],
  ['ends the left page at the fold', 'spread', 5, 'right', spread!.width / 2 - 6],
  ['centres an object on the trimmed page', 'spread', 5, 'ha', (spread!.width / 2 + 0.3 - 6) / 2],
  ['starts the front of a cover beside its spine', 'cover', 30, 'left', (cover!.width + 0.9) / 2],
  ['aligns to the top', 'spread', 5, 'top', 0],
  ['aligns to the bottom', 'spread', 5, 'bottom', spread!.height - 4],
])('%s', (_, kind, left, alignment, expected) => {
  const page = kind === 'cover' ? cover! : spread!;
  const object = { ...photo, left };
  const moved = boundsOf(aligned(object, alignment, frameFor(object, page, project, context)));
  expect(alignment === 'top' || alignment === 'bottom' ? moved.top : moved.left).toBeCloseTo(expected);
});

it('keeps texts off the outer edges, and aligns turned objects by their outline', () => {
  // Turned by 90 degrees, the outline is 2 wide and 6 high. The margin of 0.5 is measured from
  // that outline, not from the text's own `left` and `top`.
  const text = testText('Hello', { left: 5, top: 5, width: 6, height: 2, angle: 90 });
  const frame = frameFor(text, spread!, project, context);
  expect(boundsOf(aligned(text, 'left', frame)).left).toBeCloseTo(0.5);
  expect(boundsOf(aligned(text, 'top', frame)).top).toBeCloseTo(0.5);
});

const [sticker, words] = [newClipart('house', { ...photo }), testText('Hello', { width: 6, height: 4 })];

// Stickers keep exactly the bleed as their margin, while texts keep the larger of the bleed and
// their own margin: 3 on the canvas, but 0.5 on the card, whose bleed is only 0.3.
it.each<[string, string, number, PageObject, number, number]>([
  ['a sticker on a spread', 'PHOTOBOOK', 1, sticker, 0.3, 0.3],
  ['a sticker on a cover, whose edges are folded in', 'PHOTOBOOK', 0, sticker, 1.8, 1.8],
  ['a sticker on a canvas, which is folded around its frame', 'CANVAS', 0, sticker, 3, 3],
  ['a text on a canvas', 'CANVAS', 0, words, 3, 3],
  ['a text on a card', 'CARD-SINGLE', 0, words, 0.3, 0.5],
])('aligns %s so that nothing is cut off', (_, preview, index, object, bleed, margin) => {
  const context = testContext(preview);
  const project = testProject(context.product, [], []);
  const page = { ...project.pages[index]!, bleed };
  const at = (alignment: Alignment) => aligned(object, alignment, frameFor(object, page, project, context));
  // Both objects are 4 high, so the last distance is the gap that remains below the object.
  const distances = [at('left').left, at('top').top, page.height - 4 - at('bottom').top];
  expect(distances).toEqual([margin, margin, margin].map((each) => expect.closeTo(each)));
});

it('spaces objects of any size evenly between the first and the last', () => {
  const at = (left: number, width: number) => testHolder({ left, width });
  const [first, wide, last] = [at(0, 2), at(3, 4), at(14, 2)];
  // The row ends at 16 and the objects take up 8 of it, which leaves two gaps of 4: the wide one
  // starts at 0 + 2 + 4 = 6. The input is out of order to show that position decides.
  expect(spaced([last, wide, first], 'x').map(({ left }) => left)).toEqual([0, 6, 14]);
});
