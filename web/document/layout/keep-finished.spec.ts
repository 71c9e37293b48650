/*
 * Checks what happens to texts and borders when the photos of a page get new places. Each test
 * builds a page as it was, swaps in a photo of another size or position, and passes both states to
 * `keepFinished`. The former state matters as much as the new one, because only a text that was
 * clear of the photos counts as covered now. Results are judged by overlap, position and photo
 * height.
 */
import { expect, it } from 'vitest';
import { overlapOf } from '../placement/push-neighbours';
import type { Photo } from '../project';
import { testHolder, testProduct, testProject, testText } from '../testing';
import { keepFinished } from './keep-finished';

const product = testProduct('CANVAS');
const photo = (box: object) => testHolder({ currentImageName: 'PHOTO', imageWidth: 30, imageHeight: 30, ...box });
const whole = { left: 0, top: 0, width: 21.6, height: 21.6 };
const border = { stroke: '#ff0000', borderWidth: 6 };

/** Moves the photo of a page to each of the boxes in turn, and returns the objects of the page afterwards. */
function laidOut(first: Photo, ...boxes: readonly object[]) {
  const words = testText('Danke', { left: 2, top: 18, width: 17, height: 1, textAlign: 'center' });
  const project = testProject(product, [first, words]);
  return boxes.reduce((before: (typeof project.pages)[number], box) => {
    // The spread makes a new object of the photo even if its box stays the same. Photos count as
    // moved by identity, while `elementId` still leads to their former state.
    const page = {
      ...before,
      objects: before.objects.map((each) => (each.elementType === 'image' ? { ...each, ...box } : each)),
    };
    return keepFinished({ project, product, page, side: 'left' }, before);
  }, project.pages[0]!).objects;
}

it('keeps a text beside its photo in a layout without a place for it', () => {
  const [holder, words] = laidOut(photo({ left: 1, top: 1, width: 19, height: 15 }), whole);
  expect(overlapOf(holder!, words!)).toBeUndefined();
  // The photo now ends at 1 + 17.2 = 18.2, just past the top of the text at 18. Ending the overlap
  // is not enough, there must be a visible gap too.
  const [near, free] = laidOut(photo({ left: 1, top: 1, width: 19, height: 15 }), { height: 17.2 });
  expect(free!.top - near!.top - near!.height).toBeGreaterThan(0.3);
  // This photo lay under the text from the start, so the text is not newly covered and keeps its
  // top of 18.
  const under = photo(whole);
  expect(laidOut(under, { left: 1, width: 19 })[1]).toMatchObject({ top: 18 });
});

it('keeps a heading free that the customer has moved below the photo', () => {
  const heading = testText('Sommer', { top: 17, width: 20, height: 2, textType: 'heading', boxFill: '#ffffff' });
  const project = testProject(product, [photo({ left: 1, top: 3, width: 19, height: 12 }), heading]);
  const [before] = project.pages;
  const page = { ...before!, objects: [photo({ ...whole, top: 3, height: 18.6 }), heading] };
  const [holder, text] = keepFinished({ project, product, page, side: 'left' }, before!).objects;
  expect(overlapOf(holder!, text!)).toBeUndefined();
});

// A text needs its height plus a gap of 0.4 on both sides. The first greeting takes 8.8, which
// fits below a photo of 12, so the photo keeps its height. The second takes 10.8 from a photo that
// fills the page. In the last case the photo gives up 1.8 for the date and 2.8 for the names.
it.each([
  ['a greeting below a photo with room', [{ top: 8, height: 8 }], 12, 12],
  ['a greeting that needs half of the page', [{ top: 6, height: 10 }], 21.6, 10.5],
  ['names above and a date below the photo', [{ top: 1, height: 2 }, { top: 19 }], 21.6, 16.4],
])('keeps words readable when a larger photo replaces a small one: %s', (_, boxes, height, after) => {
  const words = boxes.map((box) => testText('Danke '.repeat(200), { left: 2, width: 17, height: 1, ...box }));
  // The small photo spans 3.5 to 5.5 and touches none of the texts, which end at 3 or start at 6
  // at the closest.
  const project = testProject(product, [photo({ top: 3.5, height: 2 }), ...words]);
  const [before] = project.pages;
  const page = { ...before!, objects: [photo({ ...whole, height }), ...words] };
  const [holder, ...texts] = keepFinished({ project, product, page, side: 'left' }, before!).objects;
  expect(texts.map((text) => overlapOf(holder!, text))).toEqual(words.map(() => undefined));
  expect(holder!.height).toBeCloseTo(after, 1);
});

// Without a former photo, the space between the texts decides. From 4.5 to 14 there is more than
// an eighth of the page, so the photo goes between them. From 10 to 11 there is less, so both move
// as one group.
it.each([
  ['between a greeting and a name far below it', [{ top: 1.5 }, { top: 14 }], [true, false]],
  ['below a greeting and a name close to it', [{ top: 7 }, { top: 11 }], [true, true]],
])('puts the first photo of a page %s', (_, boxes, areAbove) => {
  const words = boxes.map((box) => testText('Danke '.repeat(200), { left: 2, width: 17, height: 3, ...box }));
  const project = testProject(product, words);
  const [before] = project.pages;
  const page = { ...before!, objects: [photo(whole), ...words] };
  const [holder, ...texts] = keepFinished({ project, product, page, side: 'left' }, before!).objects;
  expect(texts.map((text) => overlapOf(holder!, text))).toEqual([undefined, undefined]);
  expect(texts.map(({ top }) => top < holder!.top)).toEqual(areAbove);
});

it('keeps photos below a heading when they make room for another text', () => {
  // The heading ends at 0.6 + 2.3 = 2.9, right above the photo at 3, so a photo that shrinks for
  // the lower text must not shift up.
  const heading = testText('Sommer', { top: 0.6, width: 20, height: 2.3, textType: 'heading', boxFill: 'transparent' });
  const words = testText('Danke', { top: 18, width: 20, height: 1 });
  const project = testProject(product, [photo({ top: 3, width: 20, height: 13 }), heading, words]);
  const [before] = project.pages;
  const page = { ...before!, objects: [photo({ ...whole, top: 3, height: 18.6 }), heading, words] };
  const [holder, ...texts] = keepFinished({ project, product, page, side: 'left' }, before!).objects;
  expect(texts.map((text) => overlapOf(holder!, text))).toEqual([undefined, undefined]);
});

it('removes a border that the edge would cut off, unless the customer put it there', () => {
  const small = { left: 3, top: 3, width: 9, height: 9 };
  expect(laidOut(photo({ ...small, ...border }), whole)[0]).toMatchObject({ borderWidth: undefined });
  // The border was already cut off before the change, so it stays.
  expect(laidOut(photo({ ...whole, ...border }), { left: -0.1 })[0]).toMatchObject(border);
});
