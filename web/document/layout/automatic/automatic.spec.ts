import { describe, expect, it } from 'vitest';
import { photoUses } from '../../changes';
import { newProject } from '../../new-project';
import { Photo, SPINE_TEXT } from '../../project';
import { testBackground, testContext, testPhoto, testProduct, testText } from '../../testing';
import { Layout, LayoutIndex } from '../layout-index';
import { designBook } from './design-book';
import { photosOnPage, setupForDesign } from './page-suggestion';
import { sharePhotos } from './share-photos';
import { withFirstLayouts } from './start-book';

/** Always the same chances, spread over all of them. */
function chances(seed = 7): () => number {
  let value = seed;
  return () => (value = (value * 16807) % 2147483647) / 2147483647;
}

const range = [24, 32, 40, 48, 56, 64];
const product = testProduct('PHOTOBOOK', { pageRange: range, minPhotoCount: 1, maxPhotoCount: 5 });

it.each([
  ['the nearest of the counts that suit', 60, {}, 40, [24, 32, 40, 48, 56, 64]],
  ['few photos: the first that suits', 19, {}, 24, range],
  ['so many that small books are too small', 290, {}, 64, [64]],
  ['more than any book holds', 1200, { pageRange: [100, 200] }, 200, [200]],
  ['no lower limit', 30, { minPhotoCount: 0 }, 32, range],
])('suggests pages: %s', (_, photos, changes, pageCount, choices) => {
  expect(setupForDesign(photos, { ...product, ...changes })).toMatchObject({ pageCount, choices });
});

it('tells how full the pages will be', () => {
  expect(
    [
      [100, 48],
      [10, 24],
      [200, 48],
    ].map(([photos, pages]) => photosOnPage(photos!, pages!, product)),
  ).toEqual(['2 - 4', '< 1', '4 - 5']);
});

describe('sharing photos among sides', () => {
  const days = (...counts: number[]) =>
    counts.flatMap((count, day) =>
      Array.from({ length: count }, () => testPhoto('PHOTO', { imageDate: `2026-07-0${day + 1} 10:00:00` })),
    );
  const share = (photos: ReturnType<typeof days>, sides: number, most = 5) =>
    sharePhotos(photos, { sides, most, firstAlone: true, random: chances() });

  it('places all of them, no side too full and none empty', () => {
    const counts = share(days(40, 23, 37), 46);
    expect(counts.reduce((sum, count) => sum + count)).toBe(100);
    expect([Math.min(...counts), Math.max(...counts) <= 5]).toEqual([1, true]);
  });
  it('turns the page where a day ends', () => {
    const counts = share(days(3, 4, 2), 5);
    const ends = counts.map((_, side) => counts.slice(0, side + 1).reduce((sum, count) => sum + count, 0));
    expect(ends).toEqual(expect.arrayContaining([3, 7]));
  });
  it('has room for no more than the sides can take', () => expect(share(days(9), 4, 2)).toEqual([2, 2, 2, 2]));
  it('leaves the last sides empty when there are too few', () => expect(share(days(2), 4)).toEqual([1, 1, 0, 0]));
});

/** A layout with as many slots in a row. */
const row = (layoutType: string, photoCount: number): Layout => ({
  ...{ ID: `${layoutType}${photoCount}`, layoutType, photoCount, lCounter: photoCount, pCounter: 0, textCount: 0 },
  ...{ isDefault: true, isUniversal: true, page: { w: 21, h: 21, b: 0.3, s: 0 } as Layout['page'] },
  elements: Array.from({ length: photoCount }, (_, index) => ({
    ...({ type: 'image', x: 1 + 4 * index, y: 5, w: 3, h: 2, r: 0, zIndex: 1 } as const),
  })),
});
const layouts = new LayoutIndex([...[1, 2, 3, 4].map((count) => row('page', count)), row('hardcover-front', 1)]);
const photos = Array.from({ length: 150 }, (_, index) => testPhoto(`PHOTO_${index}`));
const context = { ...testContext('PHOTOBOOK'), product };

it.each([
  ['longer', 24, 48],
  ['shorter', 48, 32],
])('a whole book, %s than before: every photo, in order, and what the customer wrote', (_, from, pageCount) => {
  const blank = newProject(context, { pageCount: from });
  const [text, background] = [testText('Norwegen'), testBackground(blank.pages[2]!)];
  const holder = { ...testText(''), elementType: 'image', currentImageName: 'PHOTO_OLD' } as unknown as Photo;
  const pages = blank.pages.map((page, index) =>
    index === 2 ? { ...page, objects: [background, holder, text] } : page,
  );
  const design = { pageCount, photos, frontCover: [photos[9]!], backCover: [] };
  const book = designBook({ ...blank, pages }, context, layouts, design, { random: chances() });

  expect(book.pages).toHaveLength(pageCount / 2 + 2);
  expect([...photoUses({ pages: book.pages.slice(1) }).keys()]).toEqual(photos.map(({ Image }) => Image));
  expect([...photoUses({ pages: book.pages.slice(0, 1) }).keys()]).toEqual(['PHOTO_9']);
  expect(book.pages[2]!.objects).toEqual(expect.arrayContaining([background, text]));
});

it('a new book has an empty holder on its front and one to three on each page', () => {
  const book = withFirstLayouts(newProject(context), context, layouts, chances());
  const holders = book.pages.map(({ objects }) => objects.filter(({ name }) => name !== SPINE_TEXT).length);
  expect(holders[0]).toBe(1);
  expect([Math.min(...holders.slice(1)) > 0, Math.max(...holders.slice(1)) <= 6]).toEqual([true, true]);
});
