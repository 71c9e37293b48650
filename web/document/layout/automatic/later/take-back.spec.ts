/*
 * Checks that a photo put back joins the side nearest in time, unless that page's heading speaks
 * of another day.
 */
import { expect, it } from 'vitest';
import { testHolder, testPhoto, testProduct, testProject, testText } from '../../../testing';
import { LayoutIndex } from '../../layout-index';
import { withPhotosBack } from './take-back';

// At 18:00 the first photo is 8 hours away, the second 16. On New Year's Eve the first is still a
// day nearer, but its heading adds 1e15 ms, so the second page wins.
it.each([
  ['beside photos of the same day', '2026-08-19 18:00:00', [3, 1]],
  ['on a page without a heading, if the book has no photos of the day', '2025-12-31 23:59:00', [2, 2]],
])('puts later photos %s', (_, imageDate, expected) => {
  const product = testProduct('PHOTOBOOK', { maxPhotoCount: 4 });
  const photos = ['2026-08-19 10:00:00', '2026-08-20 10:00:00'].map((date) => testPhoto(date, { imageDate: date }));
  // The lookup finds a holder's date through this name.
  const [first, second] = photos.map(({ Image }) =>
    testHolder({ currentImageName: Image, imageWidth: 6, imageHeight: 4 }),
  );
  const heading = testText('19. August 2026', { textType: 'heading', boxFill: '' });
  const project = testProject(product, [], [], [heading, first!], [second!], []);
  const moving = { product, layouts: new LayoutIndex([]), random: () => 0 };
  const later = testPhoto('LATER', { imageDate });
  const { pages } = withPhotosBack(project, [later], moving, (image) => photos.find(({ Image }) => Image === image));
  expect(pages.slice(2, 4).map(({ objects }) => objects.length)).toEqual(expected);
});
