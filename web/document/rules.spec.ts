/*
 * Checks the rules that decide what a product allows: page counts and names, months, spine text,
 * problems in an order, the fixtures drawn around pages and the fields of the save message.
 * testProduct gives a product for a preview code, and testProject turns each list of objects into
 * one page, which for a book makes the first list the cover. The function under test gets both,
 * directly or inside a context from testContext. Expected sizes are written out as numbers, so
 * other sizes in the helpers would change them.
 */
import { describe, expect, it } from 'vitest';
import { albumSaveRequest } from './album-save';
import { changeStartDate, diff_months, gridMonths } from './months';
import { checkOrder } from './order-check';
import { pageNames } from './pages/page-names';
import { getCoverSpineWidth, getEditorType, movablePages, pageRangeState } from './product-rules';
import { newProject } from './new-project';
import { type CalendarRange, type MonthGrid, type PageObject, type Project, SPINE_TEXT, type Text } from './project';
import { fitSpineText } from './pages/spine';
import { fixtures, withMasks } from './pages/fixtures';
import {
  testBackground,
  testContext,
  testHolder,
  testPage,
  testPhoto,
  testProduct,
  testProject,
  testText,
} from './testing';

describe('page counts', () => {
  // The gap between 28 and 36 puts the two neighbours of a count at different distances: 30 is 2
  // above 28 and 6 below 36. Beyond either end there is one neighbour, so 20 can only grow by 4
  // and 40 can only shrink by 4. An empty list sets no limit.
  const range = [24, 26, 28, 36];
  it.each([
    [26, range, { allowed: true, toAdd: 0, toDelete: 0 }],
    [30, range, { allowed: false, toAdd: 6, toDelete: 2, nearestValues: [28, 36] }],
    [20, range, { allowed: false, toAdd: 4, toDelete: 0, nearestValues: [undefined, 24] }],
    [40, range, { allowed: false, toAdd: 0, toDelete: 4, nearestValues: [36, undefined] }],
    [7, [], { allowed: true, toAdd: 0, toDelete: 0 }],
  ])('%i pages of %j', (count, allowed, expected) => expect(pageRangeState(count, allowed)).toMatchObject(expected));

  // Each pair is the first and last index that may move among 6 pages. In a PHOTOBOOK, indices 0,
  // 1 and 5 stay put. The pair 0 and -1 ends before it starts, which means that no page may move.
  it.each([
    ['PHOTOBOOK', [2, 4]],
    ['SOFTBOOK', [1, 5]],
    ['WALLCALENDAR', [1, 5]],
    ['CANVAS', [0, 5]],
    ['ADVENTSCAL', [0, -1]],
  ])('%s: pages that may move', (preview, expected) => expect(movablePages(6, preview)).toEqual(expected));
});

it.each([
  ['PHOTOBOOK-', 'BOOK'],
  ['YEARPLANNER', 'CALENDAR'],
  ['ADVENTSCAL', 'INPAGE'],
])('%s is edited as %s', (preview, type) => expect(getEditorType(preview)).toBe(type));

// The width comes from a list of page ranges and doesn't simply grow with the count: 500 pages get
// the same 0.9 as 24 pages, not more than the 1.6 of 61 pages.
it.each([
  [24, 0.9],
  [61, 1.6],
  [500, 0.9],
])('a book of %i pages has a spine of %f cm', (pages, width) =>
  expect(getCoverSpineWidth(testProduct('PHOTOBOOK').covers[0]!.spineThickness, pages)).toBe(width),
);

// Four lists make a cover and three spreads. A PHOTOBOOK has no name for the left half of its
// first spread and the right half of its last, so three spreads give 4 numbered pages, where a
// SOFTBOOK gets 6.
it.each([
  [
    'PHOTOBOOK',
    [
      ['back-cover', 'front-cover'],
      ['-', 1],
      [2, 3],
      [4, '-'],
    ],
  ],
  [
    'SOFTBOOK',
    [
      ['back-cover', 'front-cover'],
      [1, 2],
      [3, 4],
      [5, 6],
    ],
  ],
  ['CANVAS', Array<string[]>(4).fill(['-', '-'])],
])('%s: names of pages', (preview, expected) => {
  const product = testProduct(preview);
  const names = pageNames(testProject(product, [], [], [], []), product);
  expect(names.map(({ left, right }) => [left ?? '-', right ?? '-'])).toEqual(expected);
});

// Months count from 0, so the calendar starts in November 2026. Twelve months from there end in
// October 2027, which is month 9, and diff_months counts both ends. Grids take their months in
// page order: a is November, b December and c January 2027, although b and c share a page.
it('months run over the end of the year, from grid to grid', () => {
  const grid = (elementId: string) => ({ ...testHolder(), elementType: 'calendar-grid', elementId }) as MonthGrid;
  const first = { year: 2026, month: 10 };
  const [last] = changeStartDate(first, [12, 13]);
  const calendar = { first, last: last!, language: 'de', holidays: 'AT', entries: [] };
  const project = { ...testProject(testProduct('WALLCALENDAR'), [], [grid('a')], [grid('b'), grid('c')]), calendar };
  expect(last).toEqual({ year: 2027, month: 9 });
  expect(diff_months(first, last!)).toBe(12);
  expect(gridMonths(project).get('c')).toEqual({ year: 2027, month: 0 });
});

describe('a new project', () => {
  const calendar = { first: { year: 2027, month: 0 }, last: { year: 2027, month: 11 } } as CalendarRange;
  // Thirteen spreads hold 24 pages in a PHOTOBOOK because two halves don't count, while 62 pages
  // of a SOFTBOOK fill 31 spreads. The two covers differ by 0.7, as do the spines of 0.9 and 1.6
  // tested above. January to December gives twelve pages behind the cover.
  it.each([
    ['PHOTOBOOK', {}, ['cover', ...Array<string>(13).fill('spread')], 46.9],
    ['SOFTBOOK', { pageCount: 62 }, ['cover', ...Array<string>(31).fill('spread')], 47.6],
    ['WALLCALENDAR', { calendar }, ['cover', ...Array<string>(12).fill('page')], 21.6],
    ['CANVAS', { pageCount: 1 }, ['page'], 21.6],
  ])('%s has all its pages', (preview, choice, kinds, width) => {
    const { pages } = newProject(testContext(preview), choice);
    expect(pages.map(({ kind }) => kind)).toEqual(kinds);
    expect(pages[0]!.width).toBeCloseTo(width);
  });

  it('has a text on its spine while there is room, and the strip keeps its colour without it', () => {
    // A spine of 0.3 is below SPINE_FOR_TEXT, which is 0.5, and the other range with a width of 1
    // is above it. The test can therefore cross the limit by changing nothing but the number of
    // pages.
    const thin = { minPage: 1, maxPage: 30, spineWidth: 0.3 };
    const [cover] = testProduct('PHOTOBOOK').covers;
    const covers = [{ ...cover!, spineThickness: [thin, { minPage: 31, maxPage: 99, spineWidth: 1 }] }];
    const context = testContext('PHOTOBOOK', { product: testProduct('PHOTOBOOK', { covers }) });
    const thick = newProject(context, { pageCount: 40 });
    const [page] = thick.pages;
    const [text] = page!.objects as [Text];
    expect(text).toMatchObject({ name: SPINE_TEXT, angle: 90, height: 1, fontSize: 28, pt: 'Text' });
    const red = { ...page!, objects: [{ ...text, boxFill: '#ff0000' }] };
    // Nine spreads are left behind the cover, which is well within the 30 pages of the thin range.
    // The text has to go, and its fill moves to spineColor.
    const thinner = fitSpineText({ ...thick, pages: [red, ...thick.pages.slice(1, 10)] }, context);
    expect(thinner.pages[0]).toMatchObject({ objects: [], spineColor: '#ff0000' });
    // The cover must be the one from the thinner book, since its spineColor is now the only place
    // that holds the red. With all spreads back the spine is 1 wide again, and the new text takes
    // its fill from there.
    const again = fitSpineText({ ...thinner, pages: [thinner.pages[0]!, ...thick.pages.slice(1)] }, context);
    expect(again.pages[0]!.objects).toMatchObject([{ name: SPINE_TEXT, boxFill: '#ff0000' }]);
  });
});

describe('order check', () => {
  const photo = { currentImageName: 'PHOTO_1', imageWidth: 6, imageHeight: 4 };
  const good = testHolder(photo);
  // Lies on the right half of a spread. Without it, that half would be reported as an empty page
  // in cases that are about something else.
  const onRight = testHolder({ ...photo, left: 30 });
  const blank = testPage(testProduct('CANVAS'), 0);
  const own = { currentImageName: 'BACKGROUND_1', imageWidth: 40, owner: 'user' } as const;
  // A holder whose photo is gone counts as an empty one and raises the same two issues. The
  // background has 240 pixels for a width of 40, only 6 for each centimetre. The cutting lines of
  // a page 21.6 wide are at 0.3 and 21.3: a text from 0.3 to 21.3 just fits, and one at a top of
  // 0.2 is cut.
  it.each<[string, string, PageObject[], string[]]>([
    ['a photo and a text well inside', 'PHOTOBOOK', [good, testText('Hallo')], []],
    ['a photo too large for its pixels', 'PHOTOBOOK', [testHolder({ ...photo, imageWidth: 60 })], ['lowResolution']],
    [
      'a background of the customer’s own that is no photo of the project',
      'CANVAS',
      [good, testBackground(blank, { ...own, pixels: { width: 240, height: 100 } })],
      ['lowResolution'],
    ],
    ['nothing but an empty holder', 'CANVAS', [testHolder()], ['emptyPhotoContainer', 'emptyPage']],
    [
      'a photo that is gone',
      'CANVAS',
      [testHolder({ currentImageName: 'gone' })],
      ['emptyPhotoContainer', 'emptyPage'],
    ],
    ['a sample that nobody has written over', 'CANVAS', [good, testText('', { pt: 'Party!' })], ['blankTxt']],
    ['a sample that somebody has written again', 'CANVAS', [testText('Party!', { pt: 'Party!' })], []],
    ['on the cutting line, not over it', 'CANVAS', [testText('a', { left: 0.3, width: 21 })], []],
    ['over the cutting line', 'CANVAS', [testText('a', { top: 0.2 })], ['textCutOff']],
    ['over the fold', 'PHOTOBOOK', [testText('a', { left: 20 })], ['throughSpineTxt']],
    ['turned away from the fold', 'PHOTOBOOK', [testText('a', { left: 16, angle: 90 })], []],
    ['the same place on a single page', 'CANVAS', [testText('a', { left: 10 })], []],
  ])('%s', (_, preview, objects, expected) => {
    const context = testContext(preview);
    // A book is judged by its first spread, so its cover gets a harmless photo. For other products
    // the objects are on page 0, and that page is the one looked up below.
    const project = testProject(context.product, preview === 'PHOTOBOOK' ? [good] : objects, [...objects, onRight]);
    const page = preview === 'PHOTOBOOK' ? 1 : 0;
    const found = checkOrder(project, context).find(({ pageId }) => pageId === project.pages[page]!.id);
    // A page without issues may have no entry at all, which counts as an empty list here.
    expect(found?.objects.map((issue) => issue.case) ?? []).toEqual(expected);
  });

  it('a photo that could not be uploaded', () => {
    const context = testContext('CANVAS', { photo: (image) => testPhoto(image, { upload: 'failed' }) });
    const [page] = checkOrder(testProject(context.product, [good]), context);
    expect(page?.objects.map((issue) => issue.case)).toEqual(['emptyPhotoContainer', 'emptyPage']);
  });

  // The fold of these spreads is at 21.3. The photo from 5 to 35 fills both halves, but the one
  // from 0 to 21.7 passes the fold by just 0.4, which doesn't count as filling the right page.
  it('each page of a spread counts, but not what is glued to the cover', () => {
    const context = testContext('PHOTOBOOK');
    const across = testHolder({ ...photo, left: 5, width: 30 });
    const overTheEdge = testHolder({ ...photo, left: 0, width: 21.7 });
    const project = testProject(context.product, [good], [onRight], [across], [onRight], [overTheEdge], [good]);
    const found = checkOrder(project, context).map(({ pageId, objects }) => [
      project.pages.findIndex(({ id }) => id === pageId),
      objects.find((issue) => issue.case === 'emptyPage')?.side,
    ]);
    // Page 1 has nothing on its left half and page 5 nothing on its right, yet neither is listed,
    // because these halves are glued to the cover.
    expect(found).toEqual([
      [3, 'left'],
      [4, 'right'],
    ]);
  });

  it('on a cover, the spine text may lie on the fold and no other may touch the back of the spine', () => {
    const context = testContext('PHOTOBOOK');
    const spine = testText('Titel', { name: SPINE_TEXT, left: 15, top: 12, width: 15, height: 1, angle: 90 });
    const texts = [spine, testText('hinten', { left: 19, width: 4.2 }), testText('vorn', { left: 23.5, width: 4 })];
    const project = testProject(context.product, texts, [onRight]);
    // toMatchObject compares the lengths of arrays, so this also proves that the spine text and
    // the front text raise nothing. The text on the back ends at 23.2 and is reported; the one on
    // the front starts at 23.5 and isn't.
    expect(checkOrder(project, context)).toMatchObject([
      { objects: [{ case: 'throughSpineTxt', name: texts[1]!.name }] },
    ]);
  });
});

describe('fixtures', () => {
  const names = (preview: string, index: number) => {
    const product = testProduct(preview, { settings: { showMask: true } });
    const project = testProject(product, [], [], [], []);
    const { under, over } = fixtures(project.pages[index]!, project, product);
    // A fixture with a picture is known by its file, any other by its name. What lies under the
    // page's objects comes first, and toEqual compares the order as well.
    return [...under, ...over].map(({ name, picture }) => picture?.file ?? name);
  };
  // The first and last spread of a PHOTOBOOK have their own bleed lines and logos, and the spread
  // between them has no logo. Mask files count from 1, so the page at index 3 gets mask 4.
  it.each([
    ['PHOTOBOOK', 0, ['jointset-area', 'spine-area', 'cut_area', 'TEST_backcoverlogo.png', 'TEST_frontcoverlogo.png']],
    ['PHOTOBOOK', 1, ['TEST_front_bleedline.svg', 'TEST_frontpagelogo.png']],
    ['PHOTOBOOK', 2, ['TEST_bleedline.svg']],
    ['PHOTOBOOK', 3, ['TEST_back_bleedline.svg', 'TEST_backpagelogo.png']],
    ['RINGBOOK', 2, ['TEST_book_ring.png', 'TEST_bleedline.svg']],
    ['CANVAS', 3, ['TEST_bleedline.svg', 'TEST_backpagelogo.png', 'TEST_mask_4.png']],
    ['MASKEDPAGE', 3, ['TEST_backpagelogo.png', 'TEST_mask_4.png']],
  ])('%s, page %i', (preview, index, expected) => expect(names(preview, index)).toEqual(expected));

  it.each([
    [true, 0, ['TEST_preview_backcover.svg', 'TEST_preview_frontcover.svg', 'TEST_preview_spine.svg']],
    [true, 1, ['TEST_preview_firstpage.svg']],
    [false, 0, ['cut_area']],
    [false, 2, []],
  ])('masks (%s) in place of cut lines, page %i', (showMask, index, expected) => {
    const product = testProduct('PHOTOBOOK', { settings: { showMask } });
    const project = testProject(product, [], [], [], []);
    const shown = withMasks(project.pages[index]!, project, product).over.map(
      ({ name, picture }) => picture?.file ?? name,
    );
    // Logos are filtered out because this test is only about what takes the place of the cut
    // lines.
    expect(shown.filter((name) => !name.includes('logo'))).toEqual(expected);
  });
});

describe('the message that saves a project', () => {
  const save = (project: Project, preview: string, thumbnail?: string) =>
    albumSaveRequest({
      project,
      thumbnail,
      projectName: 'Sommer',
      xml: '<template>ä</template>',
      editor: 'VIREO-PRO',
      context: testContext(preview, { photo: photoOf }),
      platform: 'DesktopLin',
      shellVersion: '4.1.0',
      clientSaveTime: 1767168000,
      isUploading: true,
    });
  // Only PHOTO_new has an empty ID. The message then lists it by its image name, which gives
  // "7,PHOTO_new" for the two photos.
  const photoOf = (image: string) => testPhoto(image, { ID: image === 'PHOTO_new' ? '' : '7' });
  const photos = ['PHOTO_a', 'PHOTO_new'];
  const holders = [testHolder({ currentImageName: 'PHOTO_a' }), testHolder({ currentImageName: 'PHOTO_a' })];

  // PHOTO_a is in four holders but counts once, and PHOTO_new is on no page, so totalImages is 1.
  // The three spreads have 4 printed pages. btoa takes no character above 255, so the XML is
  // turned into UTF-8 first: "ä" becomes two bytes, which read as "Ã¤".
  it('counts a book by its printed pages and its photos once', () => {
    const project = { ...testProject(testProduct('PHOTOBOOK'), [], holders, holders, []), photos };
    expect(save(project, 'PHOTOBOOK', 'JPEG')).toMatchObject({
      numberOfPages: 4,
      totalImages: 1,
      totalPrints: 1,
      projectImages: '7,PHOTO_new',
      coverCode: 'HARD',
      appVersion: 'VIREO-PRO_DesktopLin 4.1.0',
      clientSaveTime: '1767168000',
      uploadInProgress: 'Yes',
      fileindex: ['frontcover', '1'],
      albumXml: btoa('<template>Ã¤</template>'),
    });
  });

  // One page ordered three times makes 3 prints of 1 image. Of the two package ids, PROJECT is
  // left out of the related albums and only the other one is named.
  it('names the other boxes of a print order, and sends no picture where none could be made', () => {
    const [page] = testProject(testProduct('PRINT'), holders).pages;
    const packageIds = ['PROJECT', 'other'].map((projectId) => ({ projectId, productCode: 'P' }));
    const project: Project = { pages: [{ ...page!, quantity: 3 }], photos, orientation: 'landscape', packageIds };
    const request = save(project, 'PRINT');
    expect(request).toMatchObject({
      numberOfPages: 1,
      totalImages: 1,
      totalPrints: 3,
      masterProject: true,
      relatedAlbumID: [{ AlbumId: 'other', productCode: 'P' }],
    });
    // toMatchObject ignores additional keys, so the missing picture needs a check of its own.
    expect(request).not.toHaveProperty('byteArrayImage');
  });
});
