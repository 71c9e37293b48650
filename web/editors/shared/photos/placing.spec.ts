/*
 * Checks where photos land on a page, which holder they get and what they take along when they
 * move. The projects are built in memory from one list of objects per page, with the cover first,
 * so index 1 is the first spread. Lengths are in centimetres, and the expected numbers follow from
 * the page size, the bleed and the fold.
 */
import { signal } from '@angular/core';
import { describe, expect, it } from 'vitest';
import type { Page, Photo, Project } from '#web/document/project';
import { testContext, testHolder, testPhoto, testProject } from '#web/document/testing';
import { newCaption } from '#web/document/texts/text-roles';
import { testSession } from '../testing';
import { movePhotoTo } from './place-photo';
import { anywhere, getEmptyObject, halfOf, newPhoto, photoAt, printedArea, withPhotosExchanged } from './placing';

const context = testContext('PHOTOBOOK');
const landscape = testPhoto('PHOTO_l', { width: 300, height: 200 });
/**
 * Stored as 300 × 200 like the other one, but the quarter turn makes it count as upright.
 */
const portrait = testPhoto('PHOTO_p', { width: 300, height: 200, rotation: 90 });
const holder = (name: string, width: number, height: number, left = 1, changes: Partial<Photo> = {}) =>
  testHolder({ elementId: name, name, left, top: 1, width, height, ...changes });

describe('the empty holder for a photo', () => {
  // `tall` lies further left than `wide` at the same height, so it comes first on a card even when
  // it is listed second. The middle of `far` is at 32, beyond the fold.
  const [wide, tall, far] = [holder('wide', 6, 4, 2), holder('tall', 4, 6), holder('far', 4, 6, 30)];
  const full = holder('full', 6, 4, 1, { currentImageName: 'PHOTO_1' });
  it.each([
    ['has its shape', [full, tall, wide], landscape, 'BOOK', undefined, 'wide'],
    ['has its shape, including rotation', [wide, tall], portrait, 'BOOK', undefined, 'tall'],
    ['has another shape if necessary', [tall], landscape, 'BOOK', undefined, 'tall'],
    ['is the first one on a card, in any shape', [wide, tall], landscape, 'INPAGE', undefined, 'tall'],
    ['lies on the requested half', [tall, far], landscape, 'BOOK', 'right', 'far'],
    ['is missing when all are filled', [full], landscape, 'BOOK', undefined, undefined],
  ] as const)('%s', (_, objects, photo, editor, half, expected) => {
    const [, spread] = testProject(context.product, [], [...objects]).pages as [Page, Page];
    expect(getEmptyObject(spread, photo, editor, half)?.name).toBe(expected);
  });
});

it('finds the topmost photo under the pointer, even if it is turned', () => {
  // The quarter turn about the middle (10, 5.5) makes this flat strip cover 9.5 to 10.5 across and
  // 0.5 to 10.5 down.
  const turned = holder('turned', 10, 1, 5, { angle: 90, top: 5 });
  const [, spread] = testProject(context.product, [], [holder('below', 12, 12, 4), turned]).pages as [Page, Page];
  expect(photoAt(spread, { x: 10, y: 1.5 })?.name).toBe('turned');
  // This point is inside the strip's box before turning, but 4.5 to the side of its middle
  // afterwards, so the photo below is hit.
  expect(photoAt(spread, { x: 5.5, y: 5.5 })?.name).toBe('below');
  expect(photoAt(spread, { x: 30, y: 5 })).toBeUndefined();
});

describe('a new photo', () => {
  // Cover, and three spreads of two 21 cm pages with a bleed of 0.3 cm.
  const project = testProject(context.product, [], [], [], []);
  const add = (index: number, x: number, y: number) => {
    const page = project.pages[index]!;
    const { left, top, width, height } = newPhoto(page, landscape, printedArea(page, project, context), () => ({
      x,
      y,
    }));
    return [left, top, left + width, top + height].map((value) => Math.round(value * 100) / 100);
  };
  // A third of the 42.6 × 21.6 spread is 14.2 × 7.2, into which a 3:2 photo fits as 10.8 × 7.2.
  // Dropped at 41, it is pushed back until its right edge meets the trim at 42.3. Beside a glued
  // half, the limit is the fold at 21.3 plus or minus 0.35.
  it.each([
    ['stays where it is dropped', 2, 10, 5, [10, 5, 20.8, 12.2]],
    ['stays inside the trim edge', 2, 41, 21, [31.5, 14.1, 42.3, 21.3]],
    ['stays off the half that is glued to the cover', 1, 3, 5, [21.65, 5, 32.45, 12.2]],
    ['stays off that half at the end of the book, too', 3, 30, 5, [10.15, 5, 20.95, 12.2]],
  ])('%s', (_, index, x, y, expected) => expect(add(index, x, y)).toEqual(expected));

  it('is placed anywhere on the open half when it is added by a click', () => {
    const page = project.pages[2]!;
    const area = halfOf(printedArea(page, project, context), page, 'right');
    // The right half runs from 21.3 to 42.3, which leaves 10.2 of room beside the photo. The two
    // random values therefore give about 21.3 and 31.49.
    const places = [0, 0.999].map(
      (value) =>
        newPhoto(
          page,
          landscape,
          area,
          anywhere(() => value),
        ).left,
    );
    expect(places.map(Math.round)).toEqual([21, 31]);
  });

  it('gets the border of the photos beside it', () => {
    const framed = holder('framed', 6, 4, 2, { currentImageName: 'PHOTO_1', borderWidth: 3, stroke: '#ff0000' });
    const page = { ...project.pages[2]!, objects: [framed] };
    // `printedArea` looks the page up in the project by identity, so it gets the original and not
    // the copy with the framed photo.
    const area = printedArea(project.pages[2]!, project, context);
    const border = (x: number) => newPhoto(page, landscape, area, () => ({ x, y: 1 })).borderWidth;
    expect([border(5), border(30)]).toEqual([3, undefined]);
  });
});

it('swaps photos with their edits, and leaves an empty holder for an empty one', () => {
  const grey = [{ type: 'Grayscale' }] as const;
  const edited = { rotation: 90, filters: grey, flipX: true, opacity: 0.5 } as const;
  const one = holder('one', 6, 4, 1, { currentImageName: 'PHOTO_1', ...edited });
  const two = holder('two', 4, 4);
  const project = testProject(context.product, [one, two]);
  // Each pair is source, then target. Both directions are needed, because a holder that is no
  // target stays unchanged.
  const moves = [[one, two] as const, [two, one] as const];
  const [first, second] = withPhotosExchanged(project, moves, context).pages[0]!.objects as [Photo, Photo];
  expect(first).toMatchObject({ name: 'one', width: 6, rotation: 0, flipX: undefined, opacity: undefined });
  expect(first.currentImageName).toBeUndefined();
  expect(second).toMatchObject({ name: 'two', currentImageName: 'PHOTO_1', width: 4, ...edited });
});

it('moves a photo to another page with its caption', () => {
  const photo = holder('one', 6, 4, 1, { currentImageName: 'PHOTO_1' });
  const caption = { ...newCaption(photo, '', context.product), text: 'Oslo' };
  let project = testProject(context.product, [], [photo, caption], []);
  const [, from, to] = project.pages as [Page, Page, Page];
  const editor = {
    ...{
      context: () => context,
      page: () => from,
      pageId: () => from.id,
      project: () => project,
      selection: signal([]),
    },
    // Applies the change at once and keeps the result, so that `project` can be read after the
    // move without a real editor.
    change: (_step: string, change: (before: Project) => Project) => void (project = change(project)),
  };
  movePhotoTo(testSession({ editor }), photo, to, { x: 30, y: 2 });
  // The photo is appended before its caption, so the order of the types matters here. The position
  // isn't checked.
  expect(project.pages.map(({ objects }) => objects.map(({ elementType }) => elementType))).toEqual([
    [],
    [],
    ['image', 'text'],
  ]);
});
