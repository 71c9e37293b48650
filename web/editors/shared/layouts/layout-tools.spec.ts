import { signal } from '@angular/core';
import { expect, it } from 'vitest';
import { withPage } from '#web/document/changes';
import { type Layout, LayoutIndex } from '#web/document/layout/layout-index';
import { liesAcross } from '#web/document/layout/sides';
import { isFilled, type Page, type Photo, type Project } from '#web/document/project';
import { testContext, testHolder, testProduct, testProject } from '#web/document/testing';
import { captionOf, newCaption } from '#web/document/texts/text-roles';
import { ProjectView } from '../project-view';
import { testSession } from '../testing';
import { applyLayout, mixPhotosOnSide } from './layout-tools';

const product = testProduct('PHOTOBOOK');

/** A layout with places for photos, given by their left and top edge and their size. */
const layout = (ID: string, ...places: readonly (readonly [number, number, number, number])[]): Layout => ({
  ...{ ID, layoutType: 'page', photoCount: places.length, lCounter: places.length, pCounter: 0, textCount: 0 },
  ...{ isDefault: true, isUniversal: true, page: { w: 21, h: 21, b: 0.3, s: 0 } as Layout['page'] },
  elements: places.map(([x, y, w, h]) => ({ type: 'image', x, y, w, h, r: 0, zIndex: 1 })),
});

/** Opens the second spread of a book with these photos. */
function begin(...objects: Page['objects']) {
  // Replaced by each change and never altered in place. `page` therefore has to be called again
  // after a change, while a page kept from before stays as it was.
  let project = testProject(product, [], [], objects, []);
  const page = () => project.pages[2]!;
  const session = testSession({
    editor: {
      context: () => testContext('PHOTOBOOK'),
      project: () => project,
      page,
      settle: () => {},
      // Runs the change at once and ignores the name of the step and the group, since there is no
      // history here.
      change: (_step: string, change: (before: Project) => Project) => void (project = change(project)),
    },
    kind: {},
    layouts: () => new LayoutIndex([]),
    product: () => product,
    view: new ProjectView(signal(page().id)),
  });
  // Changes the page without `applyLayout`, so that no former page is remembered for the result.
  const edit = (change: (open: Page) => Page) => void (project = withPage(project, page().id, change));
  return { session, page, edit };
}

it.each([
  ['the customer’s crop and the order of the photos', true, 1],
  ['not over an edit since then', false, 0],
])('brings back with a former layout: %s', (_, isUntouched, cropX) => {
  const size = { width: 6, height: 4, imageWidth: 9, imageHeight: 6 };
  const places = [2, 11].map((left, index) => ({ ...size, left, currentImageName: `PHOTO_${index}`, cropX: 1 }));
  const { session, page, edit } = begin(...places.map((place) => testHolder(place)));
  const [row, column] = [layout('row', [2, 2, 6, 4], [11, 2, 6, 4]), layout('column', [2, 2, 3, 9], [2, 12, 12, 8])];
  // Marks the row layout as the one in use. Without this, the second `applyLayout` would find no
  // former page with that layout to return to.
  edit((open) => ({ ...open, leftLayoutId: row.ID }));
  const before = page();
  applyLayout(session, column, 'left');
  // The copied list has the same objects, but the page becomes a new value. Former pages are
  // looked up by the page itself, so this counts as an edit, and the photos are laid out anew with
  // a `cropX` of 0.
  if (!isUntouched) edit((open) => ({ ...open, objects: [...open.objects] }));
  applyLayout(session, row, 'left');
  expect([page().objects[0], page() === before]).toEqual([expect.objectContaining({ cropX }), isUntouched]);
});

it('moves a photo across the fold to the left page when the right one gets a layout', () => {
  // Begins at 0 and is 42 wide, so it covers both pages of the spread.
  const wide = testHolder({ currentImageName: 'PHOTO', left: 0, width: 42, imageWidth: 42, imageHeight: 14 });
  const { session, page } = begin(wide);
  applyLayout(session, layout('one', [2, 2, 9, 6]), 'right');
  const [moved, place] = page().objects as Photo[];
  expect([moved!.currentImageName, liesAcross(moved!, page()), place!.left > page().width / 2]).toEqual([
    'PHOTO',
    false,
    true,
  ]);
});

it('shuffles photos together with their captions', () => {
  // The last photo ends at 13 + 4 = 17, before the fold at 21, so all three belong to the left
  // side.
  const photos = [2, 7, 13].map((left) => testHolder({ currentImageName: `PHOTO_${left}`, left, width: 4 }));
  // Each caption repeats the image name of its photo, which shows after the shuffle whether the
  // pairs are still together.
  const captions = photos.map((photo) => ({ ...newCaption(photo, '', product), text: photo.currentImageName! }));
  const { session, page } = begin(...photos, ...captions);
  // A constant instead of random numbers gives the same order in each run.
  mixPhotosOnSide(session, 'left', undefined, () => 0);
  const shown = page().objects.filter(isFilled);
  expect(shown.map((photo) => captionOf(page(), photo)!.text)).toEqual(shown.map((photo) => photo.currentImageName));
  // Without this, a shuffle that moved nothing would pass as well.
  expect(shown[0]!.currentImageName).not.toBe('PHOTO_2');
});
