import { expect, it } from 'vitest';
import { completed } from './after-change';
import { newProject } from './new-project';
import type { Photo } from './project';
import { takeOver } from './layout/change-product';
import { spineTextOf } from './pages/spine';
import { fillHolder, panTo } from './placement/placement';
import { testContext, testHolder, testPage, testPhoto, testProduct } from './testing';

it('a book that becomes a thicker product of the same length has room on its spine', () => {
  const [cover] = testProduct('PHOTOBOOK').covers;
  const spineThickness = [{ minPage: 1, maxPage: 160, spineWidth: 0.3 }];
  const thin = testContext('PHOTOBOOK', {
    product: testProduct('PHOTOBOOK', { covers: [{ ...cover!, spineThickness }] }),
  });
  const context = testContext('PHOTOBOOK');
  const before = newProject(thin, { pageCount: 26 });
  const after = completed(takeOver(before, thin.product, context), before, context);
  expect([before, after].map(({ pages }) => !!spineTextOf(pages[0]!))).toEqual([false, true]);
});

it('a photo comes to its place with its heads in view, and stays where the customer moves it then', () => {
  const faces = [{ left: 0.45, top: 0.02, width: 0.1, height: 0.1 }];
  const tall = testPhoto('PHOTO_1', { width: 2000, height: 3000, analysis: { faces } });
  const context = testContext('PHOTOBOOK', { photo: () => tall });
  const blank = newProject(context);
  const show = (photo: Photo) => ({ ...blank, pages: [testPage(context.product, 1, [photo])] });
  const placed = completed(show(fillHolder(testHolder(), tall)), blank, context);
  const [photo] = placed.pages[0]!.objects as [Photo];
  expect(photo.cropY).toBe(0);
  const middle = (photo.imageHeight! - photo.height) / 2;
  const moved = { ...placed, pages: [{ ...placed.pages[0]!, objects: [panTo(photo, 0, middle)] }] };
  expect((completed(moved, placed, context).pages[0]!.objects[0] as Photo).cropY).toBe(middle);
});
