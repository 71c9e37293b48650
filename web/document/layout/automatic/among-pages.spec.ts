/*
 * Checks how many photos addAmongPages puts on each page of a small book in which one page already
 * holds a photo.
 */
import { expect, it } from 'vitest';
import { testHolder, testPhoto, testProduct, testProject } from '../../testing';
import { LayoutIndex } from '../layout-index';
import { addAmongPages } from './among-pages';

it.each([
  ['the emptiest sides come first, from the open page on', 2, 3, [0, 1, 2, 1]],
  ['more photos than sides: all get one before any gets a second', 1, 5, [0, 2, 3, 1]],
  ['no side gets more than it takes', 1, 20, [0, 4, 8, 4]],
])('%s', (_, open, count, expected) => {
  // Pages 1 and 3 take photos on one side, page 2 on both. That makes 4 + 8 + 4 = 16 places; one
  // is taken, so 15 of 20 photos fit.
  const product = testProduct('PHOTOBOOK', { maxPhotoCount: 4 });
  const filled = testHolder({ currentImageName: 'PHOTO_0', imageWidth: 6, imageHeight: 4 });
  const project = testProject(product, [], [], [filled], []);
  const photos = Array.from({ length: count }, (__, index) => testPhoto(`PHOTO_${index + 1}`));
  const moving = { product, layouts: new LayoutIndex([]), random: () => 0 };
  const { pages } = addAmongPages(project, photos, moving, project.pages[open]!.id);
  expect(pages.map(({ objects }) => objects.length)).toEqual(expected);
});
