import { expect, it } from 'vitest';
import { addMonths } from '../months';
import { testHolder, testPage, testProduct } from '../testing';
import { pagesFollowing } from './follow-months';

it('pages follow their month, and pages of removed months come last in their order', () => {
  const product = testProduct('WALLCALENDAR');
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

it.each([18, 12])('a calendar of 18 months that gets %i later ones keeps the pages of its months', (length) => {
  const product = testProduct('WALLCALENDAR');
  const first = { year: 2027, month: 3 };
  const pages = Array.from({ length: 19 }, (_, index) => ({
    ...testPage(product, index),
    id: `${index}`,
    kind: index ? ('page' as const) : ('cover' as const),
    monthPhotos: index ? [] : undefined,
  }));
  const from = (later: number, count: number) => {
    const range = { first: addMonths(first, later), last: addMonths(first, later + count - 1) };
    return { ...range, language: 'DE', holidays: 'DE', entries: [] };
  };
  const project = { pages, photos: [], orientation: 'portrait' as const, calendar: from(0, 18) };
  const moved = pagesFollowing(project, from(2, length)).map(({ id }) => Number(id));
  const kept = Math.min(length, 16);
  expect(moved.slice(0, kept + 1)).toEqual([0, ...Array.from({ length: kept }, (_, index) => index + 3)]);
});
