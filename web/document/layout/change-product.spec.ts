import { expect, it } from 'vitest';
import { photoUses } from '../changes';
import { pageNames } from '../pages/page-names';
import { testContext, testHolder, testProduct, testProject } from '../testing';
import { takeOver } from './change-product';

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
