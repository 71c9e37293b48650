import { expect, it } from 'vitest';
import { testHolder, testPage, testProduct } from '../testing';
import { pagesFollowing } from './follow-months';

it('pages follow their month, and pages of removed months come last in their order', () => {
  const product = testProduct('CALENDAR');
  const page = (id: string, photos: readonly string[]) => ({
    ...testPage(
      product,
      1,
      photos.map((currentImageName) => testHolder({ currentImageName })),
    ),
    id,
    monthPhotos: photos,
  });
  const pages = [
    { ...testPage(product, 0), id: 'front', kind: 'cover' as const },
    page('january', ['PHOTO_1']),
    page('february', ['PHOTO_2']),
    page('march', []),
  ];
  const from = (month: number) => ({
    first: { year: 2027, month },
    last: { year: 2027, month: month + 2 },
    language: 'DE',
    holidays: 'DE',
    entries: [],
  });
  const project = { pages, photos: [], orientation: 'portrait' as const, calendar: from(0) };
  expect(pagesFollowing(project, from(2)).map(({ id }) => id)).toEqual(['front', 'march', 'january', 'february']);
});
