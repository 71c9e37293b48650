/*
 * Checks in which order `pagesFollowing` returns the pages when a calendar begins with another
 * month. The cases cover pages that move with their month, pages that continue the order of the
 * photos, and a calendar of more than a year, in which month names repeat. Pages are compared
 * mostly by id, and the cover is expected to stay first.
 */
import { expect, it } from 'vitest';
import { addMonths } from '../months';
import type { Page, PageObject } from '../project';
import { newMonthGrid, newOwnClipart } from '../templates';
import { testHolder, testPage, testProduct, testText } from '../testing';
import { pagesFollowing } from './follow-months';

const product = testProduct('WALLCALENDAR');
const front = { ...testPage(product, 0), id: 'front', kind: 'cover' as const };
const month = () => newMonthGrid('plain', { left: 0, top: 0, width: 5, height: 5 });
const photo = () => testHolder({ currentImageName: 'PHOTO' });

// The calendar changes from January–March to March–May. March moves to the first place. January
// and February have no place of the same name in the new range, so they fill the free places in
// their old order. Pages without a month only take places without a month, which keeps photo pages
// on their side of the month.
it.each<[string, (id: string) => readonly Partial<Page>[], string]>([
  ['each page follows its month', (id) => [{ id, objects: [photo(), month()] }], 'March January February'],
  ['photos in order stay', (id) => [{ id, objects: [photo(), month()], isInOrder: true }], 'January February March'],
  [
    'photos before a month follow it',
    (id) => [
      { id: `${id}-photos`, objects: [photo()] },
      { id, objects: [month()] },
    ],
    'March-photos March January-photos January February-photos February',
  ],
  [
    'photos after a month follow it',
    (id) => [
      { id, objects: [month()] },
      { id: `${id}-photos`, objects: [photo()] },
    ],
    'March March-photos January January-photos February February-photos',
  ],
])('a calendar that begins two months later: %s', (_, pagesOf, expected) => {
  const inner = ['January', 'February', 'March'].flatMap(pagesOf).map((page) => ({ ...testPage(product, 1), ...page }));
  const from = (first: number) => ({
    first: { year: 2027, month: first },
    last: { year: 2027, month: first + 2 },
    language: 'DE',
    holidays: 'DE',
    entries: [],
  });
  const project = { pages: [front, ...inner], photos: [], orientation: 'portrait' as const, calendar: from(0) };
  expect(pagesFollowing(project, from(2)).map(({ id }) => id)).toEqual(['front', ...expected.split(' ')]);
});

// Page 3 shows March. When the range moves from January–April to February–May, March becomes the
// second month. If the page counts as the customer's own, it goes there and pages 1, 2 and 4 fill
// the rest: 1 3 2 4. Otherwise all four keep their order.
it.each<[string, () => PageObject[], string]>([
  ['the photo that the program chose', () => [photo()], '1 2 3 4'],
  ['a caption', () => [photo(), testText('Bergen', { textType: 'caption', boxFill: '#ffffff' })], '1 2 3 4'],
  ['words', () => [photo(), testText('Lina is 10!')], '1 3 2 4'],
  ['a sticker', () => [photo(), newOwnClipart('star.svg', { left: 0, top: 0, width: 1, height: 1 })], '1 3 2 4'],
  ['another photo', () => [testHolder({ currentImageName: 'PHOTO_BIRTHDAY' })], '1 3 2 4'],
])('a calendar of a journey that begins a month later, with %s on the third month', (_, objectsOf, expected) => {
  const pages = [0, 1, 2, 3, 4].map((index) => ({
    ...testPage(product, index),
    ...(index ? { id: `${index}`, isInOrder: true, monthPhotos: ['PHOTO'] } : front),
    objects: index === 3 ? objectsOf() : [photo()],
  }));
  const from = (month: number) => {
    const first = { year: 2027, month };
    return { first, last: addMonths(first, 3), language: 'DE', holidays: 'DE', entries: [] };
  };
  const project = { pages, photos: [], orientation: 'portrait' as const, calendar: from(0) };
  const moved = pagesFollowing(project, from(1));
  expect(moved.map(({ id }) => id)).toEqual(['front', ...expected.split(' ')]);
  // Moving back must restore the first order: page 3 returns to March, and the others close up
  // around it. The whole pages are compared here, so their contents must be unchanged too.
  const back = pagesFollowing({ ...project, pages: moved, calendar: from(1) }, from(0));
  expect(back).toEqual(pages);
});

// April 2027 to September 2028 contains April to September twice. Pages must therefore be matched
// by year and month first. By name alone, page 1 of April 2027 would take the place of April 2028,
// which belongs to page 13.
it.each([18, 12])('a calendar of 18 months that gets %i later ones keeps the pages of its months', (length) => {
  const first = { year: 2027, month: 3 };
  const pages = Array.from({ length: 19 }, (_, index) => ({
    ...testPage(product, index),
    id: `${index}`,
    kind: index ? ('page' as const) : ('cover' as const),
  }));
  const from = (later: number, count: number) => {
    const range = { first: addMonths(first, later), last: addMonths(first, later + count - 1) };
    return { ...range, language: 'DE', holidays: 'DE', entries: [] };
  };
  const project = { pages, photos: [], orientation: 'portrait' as const, calendar: from(0, 18) };
  const moved = pagesFollowing(project, from(2, length)).map(({ id }) => Number(id));
  // The new range begins two months later, so at most 16 of the 18 months remain. The first place
  // then holds page 3, for June 2027. Pages of dropped months land behind these, and their order
  // is not checked.
  const kept = Math.min(length, 16);
  expect(moved.slice(0, kept + 1)).toEqual([0, ...Array.from({ length: kept }, (_, index) => index + 3)]);
});
