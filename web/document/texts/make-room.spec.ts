/*
 * Checks how photos give way to a text and regain their place. It goes from the free band beside
 * one box, to a page where a single photo shrinks, to one where a whole column is squeezed.
 */
import { expect, it } from 'vitest';
import { newProject } from '../new-project';
import { pageLike } from '../pages/page-changes';
import { fillHolder } from '../placement/placement';
import { newHolder } from '../templates';
import { testContext, testPhoto, testText } from '../testing';
import { bandBeside, withRoomRestored, withTextInRoom } from './make-room';

const heading = { left: 0, top: 1, width: 20, height: 3 };

// The heading spans 1 to 4. A photo from 0 to 4.5 has 1 left above and 0.5 below, so the upper
// part wins. One that starts at exactly 4 only touches it, which is no overlap.
it.each([
  ['reaches far below it: the part below', { top: 0, height: 10 }, { top: 4, height: 6 }],
  ['ends shortly below it: the part above', { top: 0, height: 4.5 }, { top: 0, height: 1 }],
  ['starts inside it: the part below', { top: 2, height: 10 }, { top: 4, height: 8 }],
  ['lies below it: no change', { top: 4, height: 5 }, undefined],
])('finds the room beside a heading for a photo that %s', (_, photo, left) => {
  expect(bandBeside({ left: 5, width: 5, ...photo }, heading)).toEqual(left);
});

it('photos make room for a text, and get it back when the text is deleted', () => {
  const { product } = testContext('PHOTOBOOK');
  const spread = newProject(testContext('PHOTOBOOK')).pages[2]!;
  const [near, far] = [2, 12].map((top) =>
    fillHolder(newHolder({ left: 3, top, width: 6, height: 5 }), testPhoto('PHOTO', { width: 3000, height: 2000 })),
  );
  const before = { ...spread, objects: [near!, far!] };
  const text = { ...testText('Am Meer'), ...heading };
  const titled = withTextInRoom(before, text, 'left', product);
  // The near photo spans 2 to 7 and keeps 4 to 7. Losing 2 of 5 is less than half, so the far one
  // stays.
  expect(titled.objects.map(({ top, height }) => [top, height])).toEqual([
    [4, 3],
    [12, 5],
    [1, 3],
  ]);
  // The room must also come back on a page made by `pageLike`, whose ids may differ, hence the
  // loose id below.
  for (const page of [titled, pageLike(titled)]) {
    const freed = withRoomRestored({ ...page, objects: page.objects.slice(0, 2) }, page);
    expect(freed.objects).toEqual(before.objects.map((photo) => ({ ...photo, elementId: expect.any(String) })));
  }
});

it('all rows of photos become lower if the text would take most of one row', () => {
  const { product } = testContext('BILET');
  const page = newProject(testContext('BILET')).pages[0]!;
  const rows = [0, 5, 10].map((top) => newHolder({ left: 1, top, width: 9, height: 5 }));
  const titled = withTextInRoom({ ...page, objects: rows }, { ...testText('Sommer'), ...heading }, 'left', product);
  const heights = titled.objects.slice(0, 3).map(({ top, height }) => [top, height].map((each) => each.toFixed(2)));
  // The first row would keep only 1 of 5. The block of 15 therefore shrinks to the 11 below the
  // heading, and each height becomes 5 × 11/15 = 3.67.
  expect(heights).toEqual([
    ['4.00', '3.67'],
    ['7.67', '3.67'],
    ['11.33', '3.67'],
  ]);
});
