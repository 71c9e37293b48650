/*
 * Checks how addAmongPages spreads photos over the pages that a project already has. Each case
 * builds a small project, adds photos and mainly compares the number of objects per page, because
 * one holder is added for each photo. The layout index is empty and the random function constant,
 * so that the counts depend only on how photos are shared out. Books, calendars and cards are
 * covered in turn, since each treats its front and its order of filling differently.
 */
import { expect, it } from 'vitest';
import { addMonths } from '../../../months';
import { testHolder, testPage, testPhoto, testProduct, testProject } from '../../../testing';
import { LayoutIndex } from '../../layout-index';
import { addAmongPages } from './among-pages';

// Of the pages after the cover, the first and last offer one side and the middle one two, of which
// one is filled. With five photos from page 1, the three empty sides get one each. On a tie the
// earliest side wins, so the last two go to page 1 and the middle page: 2, 3, 1. Of 20 photos only
// 15 fit beside the existing one, and the rest are dropped.
it.each([
  ['fills the emptiest sides first, starting at the open page', 2, 3, [0, 1, 2, 1]],
  ['gives all sides a photo before any gets a second', 1, 5, [0, 2, 3, 1]],
  ['puts no more photos on a side than it takes', 1, 20, [0, 4, 8, 4]],
])('%s', (_, open, count, expected) => {
  const product = testProduct('PHOTOBOOK', { maxPhotoCount: 4 });
  const filled = testHolder({ currentImageName: 'PHOTO_0', imageWidth: 6, imageHeight: 4 });
  const project = testProject(product, [], [], [filled], []);
  const photos = Array.from({ length: count }, (__, index) => testPhoto(`PHOTO_${index + 1}`));
  const moving = { product, layouts: new LayoutIndex([]), random: () => 0 };
  const { pages } = addAmongPages(project, photos, moving, project.pages[open]!.id);
  expect(pages.map(({ objects }) => objects.length)).toEqual(expected);
});

it.each([
  ['as a single object', 1],
  ['in two halves', 2],
])('keeps a photo across the fold while other pages have room: %s', (_, parts) => {
  const product = testProduct('PHOTOBOOK', { maxPhotoCount: 2 });
  const imageWidth = testPage(product, 2).width;
  const width = imageWidth / parts;
  // Each part crops the image where the previous one ended, so two halves show one continuous
  // photo.
  const wide = Array.from({ length: parts }, (_, part) =>
    testHolder({ currentImageName: 'WIDE', left: part * width, width, cropX: part * width, imageWidth }),
  );
  const project = testProject(product, [], [], wide, []);
  const photos = ['PHOTO_1', 'PHOTO_2', 'PHOTO_3', 'PHOTO_4', 'PHOTO_5'].map((name) => testPhoto(name));
  const moving = { product, layouts: new LayoutIndex([]), random: () => 0 };
  // Four photos exactly fill the two outer pages at two each, so the spread stays untouched even
  // though it is the open page.
  expect(addAmongPages(project, photos.slice(0, 4), moving, project.pages[2]!.id).pages[2]!.objects).toEqual(wide);
  // The fifth photo finds no other room, so the spread has to take it.
  expect(addAmongPages(project, photos, moving).pages[2]!.objects).toHaveLength(parts + 1);
});

it('adds later photos of a calendar to their months', () => {
  const product = testProduct('WALLCALENDAR', { maxPhotoCount: 4 });
  const filled = () => [testHolder({ currentImageName: 'PHOTO_0', imageWidth: 6, imageHeight: 4 })];
  const { pages, ...blank } = testProject(product, ...Array.from({ length: 13 }, filled));
  // Months count from 0, so page 1 is September, page 2 October and page 12 August.
  const first = { year: 2027, month: 8 };
  const calendar = { first, last: addMonths(first, 11), language: 'DE', holidays: 'DE', entries: [] };
  const project = { ...blank, calendar, pages: pages.map((page) => ({ ...page, monthPhotos: ['PHOTO_0'] })) };
  const photos = ['2025-10-03', '2021-08-20', '2025-10-04', ''].map((imageDate) =>
    testPhoto(`P${imageDate}`, { imageDate }),
  );
  const moving = { product, layouts: new LayoutIndex([]), random: () => 0 };
  const counts = addAmongPages(project, photos, moving).pages.map(({ objects }) => objects.length);
  // Only the month of a date matters, not its year. The undated photo goes to the first of the
  // least filled pages, page 1.
  expect(counts).toEqual([1, 2, 3, 1, 1, 1, 1, 1, 1, 1, 1, 1, 2]);
});

it('fills empty months of a calendar before others get a second photo', () => {
  const product = testProduct('WALLCALENDAR', { maxPhotoCount: 4 });
  const first = { year: 2027, month: 0 };
  const calendar = { first, last: addMonths(first, 11), language: 'DE', holidays: 'DE', entries: [] };
  const full = [testHolder({ currentImageName: 'PHOTO_0', imageWidth: 6, imageHeight: 4 })];
  const { pages, ...rest } = testProject(product, full, full, ...Array.from({ length: 11 }, () => []));
  const project = { ...rest, calendar, pages: pages.map((page) => ({ ...page, monthPhotos: ['PHOTO_0'] })) };
  const photos = ['01-03', '03-02', '03-03', '03-04', '04-01'].map((day) =>
    testPhoto(day, { imageDate: `2025-${day}` }),
  );
  const moving = { product, layouts: new LayoutIndex([]), random: () => 0 };
  const counts = addAmongPages(project, photos, moving).pages.map(({ objects }) => objects.length);
  // March and April first get a photo of their own. Then the January photo moves to February, as
  // January is full, and the two left from March go to May and June.
  expect(counts).toEqual([1, 1, 1, 1, 1, 1, 1, 0, 0, 0, 0, 0, 0]);
});

it('puts one of 13 photos on each page of a calendar, the empty front included', () => {
  const product = testProduct('WALLCALENDAR', { maxPhotoCount: 4 });
  const project = testProject(product, ...Array.from({ length: 13 }, () => []));
  const photos = Array.from({ length: 13 }, (_, index) => testPhoto(`PHOTO_${index}`));
  const moving = { product, layouts: new LayoutIndex([]), random: () => 0 };
  const { pages } = addAmongPages(project, photos, moving);
  expect(pages.map(({ objects }) => objects.length)).toEqual(pages.map(() => 1));
});

it('leaves the front of a card as it is while other pages have room for photos', () => {
  const product = testProduct('BILET');
  const front = [testHolder({ currentImageName: 'FRONT', imageWidth: 4, imageHeight: 4 })];
  const project = testProject(product, front, [], []);
  const photos = ['A', 'B', 'C', 'D'].map((image) => testPhoto(image));
  const moving = { product, layouts: new LayoutIndex([]), random: () => 0 };
  const added = addAmongPages(project, photos, moving, project.pages[0]!.id);
  // Identity, not just equality: a page that gets no photos must remain the same object.
  expect(added.pages[0]).toBe(project.pages[0]);
  expect(added.pages.map(({ objects }) => objects.length)).toEqual([1, 2, 2]);
});
