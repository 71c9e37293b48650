/*
 * Checks what becomes of a project when photos move between sides or are taken off, and when a
 * product gets one photo on each page. The first group works on the spread at index 2 of a photo
 * book and compares its two sides by the names of their photos. The second group counts pages,
 * copies and empty prints against the numbers of pages that can be ordered. The index of layouts
 * is empty throughout, so no result depends on a layout of the shop.
 */
import { describe, expect, it } from 'vitest';
import { photoUses, printCount } from '../changes';
import { hasNoPhoto, isBlankPage } from '../pages/own-work';
import { isFilled, type Photo, type Project } from '../project';
import { testContext, testHolder, testPage, testPhoto, testProduct, testProject, testText } from '../testing';
import { fillEmptied } from './automatic/later/fill-emptied';
import {
  canDropBlankPages,
  oneForEach,
  withNextPages,
  withoutBlankPages,
  withSamePackage,
} from './automatic/one-for-each';
import { LayoutIndex } from './layout-index';
import { movePhoto, takeOff, whyRefused } from './move-photos';
import { contentOf } from './page-side';
import { liesAcross, type PageSide } from './sides';

const automatic = { layouts: new LayoutIndex([]), random: () => 0 };
const filled = (name: string, changes: Partial<Photo> = {}) =>
  testHolder({ currentImageName: name, imageWidth: 6, imageHeight: 4, ...changes });

describe('moving photos between sides', () => {
  const product = testProduct('PHOTOBOOK');
  const moving = { ...automatic, product };
  // `first` and `other` show the same image in two holders, one on each side of the fold. Only the
  // `elementId` tells them apart, so a change that goes by the name would hit both.
  const [first, second, other] = [
    filled('PHOTO_1', { stroke: '#fff' }),
    filled('PHOTO_2'),
    filled('PHOTO_1', { left: 30 }),
  ];
  const project = testProject(product, [], [], [first, second, other], []);
  const shown = ({ pages }: Project, index: number, side: PageSide) =>
    contentOf({ page: pages[index]!, side, product }).photos.map(({ currentImageName }) => currentImageName);

  it('removes a photo from one side only, and always leaves a holder there', () => {
    // PHOTO_1 has to stay on the right, where the other holder shows it.
    const without = takeOff(project, first.elementId, moving);
    expect([shown(without, 2, 'left'), shown(without, 2, 'right')]).toEqual([['PHOTO_2'], ['PHOTO_1']]);
    const bare = takeOff(without, second.elementId, moving);
    expect(contentOf({ page: bare.pages[2]!, side: 'left', product }).emptyHolders).toHaveLength(1);
  });

  it('keeps the look of a moved photo', () => {
    const moved = movePhoto(project, first.elementId, { pageId: project.pages[1]!.id, side: 'right' }, moving);
    expect([shown(moved, 1, 'right'), shown(moved, 2, 'left')]).toEqual([['PHOTO_1'], ['PHOTO_2']]);
    // The photo takes its `elementId` along to the new page, so later changes still find it there.
    expect(moved.pages[1]!.objects[0]).toMatchObject({ elementId: first.elementId, stroke: '#fff' });
  });

  it('leaves a new empty holder when the last photo moves away', () => {
    const moved = movePhoto(project, other.elementId, { pageId: project.pages[1]!.id, side: 'right' }, moving);
    const [left] = contentOf({ page: moved.pages[2]!, side: 'right', product }).emptyHolders;
    // The moved photo keeps its id and name, so the holder left behind needs new ones; otherwise
    // two objects of the project would share them.
    expect(left!.elementId).not.toBe(other.elementId);
    expect(left!.name).not.toBe(other.name);
  });

  it.each(['left', 'right'] as const)(
    'moves a photo off the fold to make room for another one on the %s page',
    (side) => {
      // A photo as wide as the spread lies on both sides. It has to move to the half that the new
      // photo doesn't take, and afterwards nothing may cross the fold.
      const wide = filled('PHOTO_8', { left: 0, width: testPage(product, 2).width });
      const book = testProject(product, [], [first], [wide], []);
      const moved = movePhoto(book, first.elementId, { pageId: book.pages[2]!.id, side }, moving);
      expect(shown(moved, 2, side)).toEqual(['PHOTO_1']);
      expect(shown(moved, 2, side === 'left' ? 'right' : 'left')).toEqual(['PHOTO_8']);
      expect(moved.pages[2]!.objects.some((object) => liesAcross(object, moved.pages[2]!))).toBe(false);
    },
  );

  it('leaves a photo in place that serves as the background of a spread', () => {
    // This photo crosses the fold too, but it covers nearly the whole spread, so it counts as the
    // background and must stay the very same object.
    const ground = filled('PHOTO_8', { left: 0, top: 0, width: 42, height: 20 });
    const book = testProject(product, [], [first], [ground, other], []);
    const moved = movePhoto(book, first.elementId, { pageId: book.pages[2]!.id, side: 'right' }, moving);
    expect(moved.pages[2]!.objects).toContain(ground);
  });

  it('fills an emptied page from its neighbour, if that has several photos', () => {
    // PHOTO_9 is alone on the left, while PHOTO_1 and PHOTO_3 are on the right. Once the left is
    // empty, PHOTO_1 moves over and PHOTO_3 stays.
    const [lost, third] = [filled('PHOTO_9'), filled('PHOTO_3', { left: 30, top: 12 })];
    const book = testProject(product, [], [], [lost, other, third], []);
    const emptied = new Set([lost.elementId]);
    const mended = fillEmptied(takeOff(book, lost.elementId, moving), emptied, moving);
    expect([shown(mended, 2, 'left'), shown(mended, 2, 'right')]).toEqual([['PHOTO_1'], ['PHOTO_3']]);
    expect(contentOf({ page: mended.pages[2]!, side: 'left', product }).emptyHolders).toEqual([]);
    const alone = takeOff(testProject(product, [], [], [lost, other], []), lost.elementId, moving);
    // With a single photo on the neighbouring side, filling one side would only empty the other,
    // so the same project object comes back.
    expect(fillEmptied(alone, emptied, moving)).toBe(alone);
  });

  it('leaves the other doors of an advent calendar as they are', () => {
    const advent = testProduct('ADVENTSCAL');
    const doors = [filled('PHOTO_1'), filled('PHOTO_2', { left: 10 }), testHolder({ left: 20 })];
    const without = takeOff(testProject(advent, [], doors, []), doors[0]!.elementId, { ...automatic, product: advent });
    const places = without.pages[1]!.objects.map((object) => [object.left, (object as Photo).currentImageName]);
    // The first door loses its photo but keeps its holder, and no door changes its position or its
    // turn.
    expect(places).toEqual(doors.map(({ left }, door) => [left, door === 1 ? 'PHOTO_2' : undefined]));
  });

  it.each([
    [1, 'left', 'front_print_sheet_msg'],
    [3, 'right', 'back_print_sheet_msg'],
    [2, 'right', 'image_already_on_page_msg'],
    [1, 'right', undefined],
  ] as const)('checks a move to page %i, %s: %s', (index, side, why) => {
    // The photo is given by name here, so the right side of page 2 refuses PHOTO_1 because another
    // holder shows it already. Undefined means that the move is allowed.
    expect(whyRefused(project, product, { pageId: project.pages[index]!.id, side }, 'PHOTO_1')).toBe(why);
  });
});

describe('one photo on each page', () => {
  const range = (pageRange: readonly number[], maxPage: number) =>
    testContext('RETRO', { product: testProduct('RETRO', { pageRange, maxPage }) });
  // Full pages come first and empty ones after them. The range passed here only yields a product
  // to build pages with; each case sets its own limits in its context.
  const pages = (full: number, empty: number) =>
    testProject(
      range([], 0).product,
      ...Array.from({ length: full + empty }, (_, i) => (i < full ? [filled('PHOTO')] : [])),
    );
  // Only the first page gets the quantity, so 12 pages with a quantity of 4 make 4 + 11 = 15
  // prints.
  const copied = (project: Project, quantity: number): Project => ({
    ...project,
    pages: project.pages.map((page, index) => (index ? page : { ...page, quantity })),
  });
  const photos = (count: number) => Array.from({ length: count }, (_, index) => testPhoto(`PHOTO_${index}`));

  // With 8 full and 2 empty pages, three photos fill both and need an 11th page, which is rounded
  // up to 12, so one is empty. With 13 copies there are 13 + 11 = 24 prints, the maximum: one
  // photo takes the empty page and two are left over.
  it.each([
    [
      'adds pages up to a number that can be ordered',
      [10, 20, 30],
      30,
      pages(0, 10),
      7,
      { pages: 10, empty: 3, left: 0 },
    ],
    [
      'adds no more pages than the product allows',
      [10, 20, 30],
      30,
      pages(0, 10),
      35,
      { pages: 30, empty: 0, left: 5 },
    ],
    ['fills empty pages first', [10, 12, 14], 14, pages(8, 2), 3, { pages: 12, empty: 1, left: 0 }],
    ['counts copies', [12, 24], 24, copied(pages(11, 1), 4), 3, { pages: 14, empty: 0, left: 0 }],
    ['has no room beside many copies', [12, 24], 24, copied(pages(11, 1), 13), 3, { pages: 12, empty: 0, left: 2 }],
  ])('%s', (_, pageRange, most, project, count, expected) => {
    // The last argument names the page that gets the first photo, here the last one, even if other
    // pages are empty too.
    const spread = oneForEach(project, photos(count), range(pageRange, most), automatic, project.pages.at(-1)!.id);
    const { pages: all } = spread.project;
    expect({ pages: all.length, empty: all.filter(hasNoPhoto).length, left: spread.left.length }).toEqual(expected);
    expect(photoUses({ pages: [all.find(({ id }) => id === project.pages.at(-1)!.id)!] }).has('PHOTO_0')).toBe(true);
  });

  it('shows a panorama whole', () => {
    const photo = testPhoto('PHOTO', { width: 3000, height: 1000 });
    const { pages: all } = oneForEach(pages(0, 1), [photo], range([1], 1), automatic).project;
    expect(all[0]!.objects.find(isFilled)).toMatchObject({ isFitImage: true, cropX: 0 });
  });

  // 9 full and 3 empty prints with two more copies would make 14, so two empty ones go. From 3
  // copies down to 1, 12 prints become 10, and two empty ones are added to the one that was there.
  // In the last row the copied print is itself empty, and no other makes room for it.
  it.each([
    ['take the place of empty ones', pages(9, 3), 3, { prints: 12, empty: 1 }],
    ['are added when no print is empty', pages(12, 0), 2, { prints: 13, empty: 0 }],
    ['leave empty ones when they are fewer', copied(pages(9, 1), 3), 1, { prints: 12, empty: 3 }],
    ['of an empty print are added to it', pages(0, 12), 2, { prints: 13, empty: 12 }],
  ])('copies of retro prints %s', (_, project, quantity, expected) => {
    const context = range([12, 24], 24);
    const { pages: all } = withSamePackage(copied(project, quantity), project, context, automatic);
    expect({ prints: printCount({ pages: all }), empty: all.filter(isBlankPage).length }).toEqual(expected);
  });

  it('keeps a page with words among the empty ones', () => {
    const context = range([1, 2, 3], 3);
    // The second page has no photo, but its text makes it more than blank, so only the third page
    // goes.
    const project = testProject(context.product, [filled('PHOTO')], [testText('Oslo')], []);
    expect(withoutBlankPages(project, context).pages).toEqual(project.pages.slice(0, 2));
  });

  // 24 pages without their 5 empty ones get below 20, so removing them is offered. 12 pages with 7
  // full ones stop at 10 and keep three empty ones. 23 pages would still be above 20, so nothing
  // is offered, although `withoutBlankPages` does drop the one page when called.
  it.each([
    ['all, if enough pages remain', [10, 20, 30], pages(19, 5), true, 19],
    ['never below the smallest number', [10, 20], pages(7, 5), true, 10],
    ['none, if there are too few', [10, 20, 30], pages(23, 1), false, 23],
  ])('removes empty pages: %s', (_, pageRange, project, isOffered, count) => {
    const context = range(pageRange, 30);
    expect(canDropBlankPages(project, context)).toBe(isOffered);
    expect(withoutBlankPages(project, context).pages).toHaveLength(count);
    // The next larger number counts, so 12 pages become 20 and 24 become 30. Beyond the largest
    // number, the pages would stay as they are.
    expect(withNextPages(project, context, automatic).pages.length).toBe(
      pageRange.find((each) => each > project.pages.length) ?? project.pages.length,
    );
  });
});
