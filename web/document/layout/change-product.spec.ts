import { expect, it } from 'vitest';
import { photoUses } from '../changes';
import { pageNames } from '../pages/page-names';
import { testContext, testHolder, testProduct, testProject } from '../testing';
import { takeOver } from './change-product';
import { type Layout, LayoutIndex } from './layout-index';

const option = { name: '', description: '', isDefault: false };
const soft = testProduct('SOFTBOOK', { papers: [{ ...option, code: 'SILK' }] });

it('keeps what of cover and paper the new product has too', () => {
  const papers = [
    { ...option, code: 'MATT', isDefault: true },
    { ...option, code: 'SILK' },
  ];
  const taken = (paper: string) => {
    const project = { ...testProject(soft, []), cover: 'GONE', paper };
    return takeOver(project, soft, testContext('PHOTOBOOK', { product: testProduct('PHOTOBOOK', { papers }) }));
  };
  expect(taken('SILK')).toMatchObject({ cover: 'HARD', paper: 'SILK' });
  expect(taken('LINEN')).toMatchObject({ cover: 'HARD', paper: 'MATT' });
});

it('a page that would be glued to the cover stays a page', () => {
  const photo = testHolder({ left: 1, width: 5, currentImageName: 'PHOTO_1' });
  const context = testContext('PHOTOBOOK');
  const taken = takeOver(testProject(soft, [], [photo], []), soft, context);
  expect(taken.pages.map(({ objects }) => objects.some(({ name }) => name === photo.name))).toEqual([
    ...[false, false, true, false, false],
  ]);
  expect(pageNames(taken, context.product)[2]).toEqual({ left: 2, right: 3 });

  const empty = takeOver(testProject(soft, [], [testHolder({ left: 1, width: 5 })], []), soft, context);
  expect([empty.pages.length, photoUses(empty).size, empty.pages[1]!.objects]).toEqual([3, 0, []]);
});

it('photos that would lose much on pages of another shape stand in a layout of that shape', () => {
  const wide = testProduct('PHOTOBOOK', { width: 28, height: 21 });
  const upright = testProduct('PHOTOBOOK', { width: 21, height: 28 });
  const size = { imageWidth: 24, imageHeight: 18 };
  const photo = testHolder({ left: 2, top: 2, width: 24, height: 18, currentImageName: 'PHOTO_1', ...size });
  const place = { type: 'image', x: 2, y: 2, w: 17, h: 12.75, r: 0, zIndex: 1 } as const;
  const page = { w: 21, h: 28, b: 0.3, s: 0 } as Layout['page'];
  const counts = { photoCount: 1, lCounter: 1, pCounter: 0, textCount: 0 };
  const layout = {
    ID: 'L',
    layoutType: 'page',
    ...counts,
    isDefault: true,
    isUniversal: true,
    page,
    elements: [place],
  };
  const automatic = { layouts: new LayoutIndex([layout]), random: () => 0 };
  const context = testContext('PHOTOBOOK', { product: upright });
  const [, , spread] = takeOver(testProject(wide, [], [], [photo], []), wide, context, automatic).pages;
  expect(spread!.objects).toMatchObject([{ currentImageName: 'PHOTO_1', width: 17, height: expect.closeTo(12.75) }]);
});
