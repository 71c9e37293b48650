/*
 * Converts small made-up projects into other products and checks where their photos, months and
 * options end up. A test builds a former and a new product, fills a project with a few holders,
 * sends both through the conversion and compares the resulting pages. Page 0 is the cover in the
 * book tests, so the spreads start at index 1. Whether a photo may get a new place depends on the
 * layouts passed in: some tests give an empty index to see the bare conversion, others just the
 * few layouts between which the code has to choose.
 */
import { expect, it } from 'vitest';
import { withLook } from '../calendar/drawn/place-months';
import { photoUses } from '../changes';
import { addPrints } from '../prints/prints';
import type { Photo, Project } from '../project';
import { newMonthGrid } from '../templates';
import { testContext, testHolder, testPhoto, testProduct, testProject } from '../testing';
import { convertToProduct, orderableAs } from './change-product';
import { type Layout, LayoutIndex } from './layout-index';
import { hasPhotoAcross } from './sides';

const option = { name: '', description: '', isDefault: false };
/**
 * SILK is the only paper of the former product, so the tests below can tell a paper that was kept
 * from one that the new product chose.
 */
const soft = testProduct('SOFTBOOK', { papers: [{ ...option, code: 'SILK' }] });
/**
 * No layout can be found in an empty index, so what a test sees with it comes from resizing,
 * binding and moving photos. The constant `random` makes results repeatable.
 */
const plain = { layouts: new LayoutIndex([]), random: () => 0 };

it('keeps the cover and the paper if the new product has them', () => {
  const papers = [
    { ...option, code: 'MATT', isDefault: true },
    { ...option, code: 'SILK' },
  ];
  // The cover GONE isn't among those of the new product, so it gives way to HARD. SILK stays
  // although MATT is the default, while LINEN, which the new product doesn't have, falls back to
  // MATT.
  const taken = (paper: string) => {
    const project = { ...testProject(soft, []), cover: 'GONE', paper };
    const context = testContext('PHOTOBOOK', { product: testProduct('PHOTOBOOK', { papers }) });
    return convertToProduct(project, soft, context, plain);
  };
  expect(taken('SILK')).toMatchObject({ cover: 'HARD', paper: 'SILK' });
  expect(taken('LINEN')).toMatchObject({ cover: 'HARD', paper: 'MATT' });
});

const wide = (name: string) =>
  testHolder({ name, left: 0, top: 0, width: 42.6, height: 21.6, currentImageName: 'PHOTO' });
/**
 * Half of 42.6 is 21.3, so holders at 0 and at 21.3 meet exactly at the fold.
 */
const half = (name: string, left: number) => testHolder({ ...wide(name), name, left, width: 21.3 });
/** Photos by name: "P" lies across the fold, "P+" are two parts of one that meet there, and "-" is a blank page. */
const spread = (names: string) =>
  names.length === 1
    ? [wide(names)]
    : names === 'P+'
      ? ['P', '+'].map((name, at) => ({ ...half(name, at * 21.3), ...part, cropX: at * 21.3 }))
      : names.split('').flatMap((name, at) => (name === '-' ? [] : half(name, at * 21.3)));

/**
 * The picture is as large as the whole spread. The left part shows it from 0 to 21.3 and the right
 * part, with its `cropX` of 21.3, from there to 42.6. `spread` reads this constant only when a
 * test calls it, so it may be declared after the function.
 */
const part = { currentImageName: 'PANORAMA', imageWidth: 42.6, imageHeight: 21.6 };

// In a PHOTOBOOK the first left and the last right side stay blank, so single pages shift by one
// side when the binding changes: "12 34" becomes "-1 23 4-". A photo across the fold, or a
// panorama of two, can't shift by one side without being torn apart. It stays on one spread and
// the single pages close up around it.
it.each([
  ['from printed insides', 'SOFTBOOK', '12 34', 'PHOTOBOOK', '-1 23 4-'],
  ['to printed insides', 'PHOTOBOOK', '-1 23 4-', 'SOFTBOOK', '12 34'],
  ['with a photo across', 'PHOTOBOOK', '-1 P 23 4-', 'SOFTBOOK', '12 P 34 --'],
  ['with a panorama of two photos', 'PHOTOBOOK', '-1 P+ 23 4-', 'SOFTBOOK', '12 P+ 34 --'],
  ['with nothing but photos across', 'SOFTBOOK', 'P Q', 'PHOTOBOOK', '-- P Q -- --'],
])('keeps the pages of a book in another binding: %s', (_, from, spreads, to, expected) => {
  // Both products are sold with 4 or 8 pages. "12 P 34" has only six, so a blank spread fills it
  // up to eight. "P Q" needs a spread before and after it in a PHOTOBOOK, which again gives six
  // pages, and one more blank spread follows.
  const sizes = { pageRange: [4, 8] };
  const [former, product] = [testProduct(from, sizes), testProduct(to, sizes)];
  const project = testProject(former, [], ...spreads.split(' ').map(spread));
  const [, ...pages] = convertToProduct(project, former, testContext(to, { product }), plain).pages;
  // Finds the holder that starts at `left` and is one page wide. Adding both deviations allows for
  // rounding, and a side without such a holder reads as "-", as in the table.
  const side = ({ objects }: (typeof pages)[number], left: number) =>
    objects.find((each) => Math.abs(each.left - left) + Math.abs(each.width - 21.3) < 0.01)?.name ?? '-';
  const across = (page: (typeof pages)[number]) => page.objects.find(({ width }) => width === 42.6)?.name;
  // A photo across the fold gives the name of its spread. Otherwise the names of both sides are
  // joined, as the sum is evaluated before `??`.
  expect(pages.map((page) => across(page) ?? side(page, 0) + side(page, 21.3)).join(' ')).toBe(expected);
});

it('moves a photo off the fold if a coil would go through it', () => {
  const [former, product] = ['SOFTBOOK', 'RINGBOOK'].map((preview) => testProduct(preview, { pageRange: [4] }));
  const project = testProject(former!, [], spread('P'), spread('12'));
  const { pages } = convertToProduct(project, former!, testContext('RINGBOOK', { product }), plain);
  // The spread with P must still hold the photo exactly once, neither lost nor doubled. The other
  // spread is left out of the count below because its holders show the same PHOTO.
  expect(pages.map(hasPhotoAcross)).toEqual([false, false, false]);
  expect(photoUses({ pages: [pages[1]!] }).get('PHOTO')).toBe(1);
});

it.each([
  ['a book', 'PHOTOBOOK', { pageRange: [2, 4] }, true],
  ['a book with too many pages', 'PHOTOBOOK', { pageRange: [2] }, false],
  ['a calendar', 'WALLCALENDAR', { pageRange: [12, 18] }, true],
  ['a calendar with too many months', 'WALLCALENDAR', { pageRange: [12] }, false],
  ['a wall picture', 'CANVAS', {}, true],
])('%s is offered another product only if that is sold in its length', (_, preview, changes, isOffered) => {
  const [former, product] = [testProduct(preview), testProduct(preview, changes)];
  // January 2027 to June 2028 makes 18 months, so a calendar sold with 12 or 18 is offered and one
  // sold with 12 is not.
  const months = { first: { year: 2027, month: 0 }, last: { year: 2028, month: 5 } };
  const calendar = preview === 'WALLCALENDAR' ? { ...months, language: 'DE', holidays: '', entries: [] } : undefined;
  // Three blank spreads count as 4 pages in a PHOTOBOOK, as its two outer sides don't count. A
  // project with a calendar is judged by its months instead, and a wall picture has no length to
  // check.
  const project = { ...testProject(former, [], [], [], []), calendar };
  expect(!!orderableAs(project, former, testContext(preview, { product }))).toBe(isOffered);
});

it('a panorama of two photos shows the same middle in another format', () => {
  const [square, upright] = [testProduct('PHOTOBOOK'), testProduct('PHOTOBOOK', { height: 28 })];
  const [, , page] = convertToProduct(
    testProject(square, [], [], spread('P+'), []),
    square,
    testContext('PHOTOBOOK', { product: upright }),
    plain,
  ).pages;
  const [left, right] = page!.objects as [Photo, Photo];
  // `cropX` plus the width is where the picture ends in the left part. It must be where the right
  // part begins, or a strip would be lost or shown twice at the fold.
  expect([left.left + left.width, left.cropX! + left.width, left.height]).toEqual(
    [right.left, right.cropX!, right.height].map((each) => expect.closeTo(each)),
  );
});

it('a calendar has its months where the new product has them, if its pages get another shape', () => {
  const months = { first: { year: 2027, month: 0 }, last: { year: 2027, month: 0 } };
  const calendar = { ...months, language: 'DE', holidays: '', entries: [], look: { style: 'minimal' } };
  const upright = testProduct('WALLCALENDAR', { width: 21, height: 30 });
  const grid_area = { x: 60, y: 0, w: 40, h: 100 };
  const lying = testProduct('WALLCALENDAR', { width: 30, height: 21, settings: { layoutInfo: [{ grid_area }] } });
  // The photo already loses a fifth of its picture, since 21.6 of 27 are shown in width. The
  // conversion counts only what is cut off beyond that, and more than a tenth calls for a new
  // layout.
  const photo = testHolder({ ...part, left: 0, top: 0, width: 21.6, height: 18, imageWidth: 27, imageHeight: 18 });
  const project = withLook({ ...testProject(upright, [], [photo]), calendar }, calendar.look, upright);
  const [, page] = convertToProduct(project, upright, testContext('WALLCALENDAR', { product: lying }), plain).pages;
  const month = page!.objects.find(({ elementType }) => elementType === 'calendar-grid');
  // The area of the months is given in percent of the page: 60 percent of 30.6 is 18.36, and a
  // height of 100 percent is the full 21.6.
  expect([page!.width, month!.left, month!.height]).toEqual([30.6, expect.closeTo(0.6 * 30.6), 21.6]);
});

it('a calendar that was a family planner for a while returns to the chosen style', () => {
  const grid_area = { x: 0, y: 60, w: 100, h: 40 };
  const [wall, planner] = ['classic-box', 'family-columns'].map((gridGroupCode) =>
    testProduct('WALLCALENDAR', { settings: { layoutInfo: [{ grid_area: { ...grid_area, gridGroupCode } }] } }),
  );
  const months = { first: { year: 2027, month: 0 }, last: { year: 2027, month: 0 } };
  const calendar = { ...months, language: 'DE', holidays: '', entries: [], look: { style: 'minimal' } };
  const project = { ...testProject(wall!, [], [newMonthGrid('', { left: 0, top: 9, width: 9, height: 9 })]), calendar };
  const become = (each: Project, from = wall!, to = planner!) =>
    convertToProduct(each, from, testContext('WALLCALENDAR', { product: to }), plain);
  const there = become(project);
  // The planner replaces the style with its own, yet the project is all that the way back gets.
  // The chosen style therefore has to survive inside the converted project.
  const back = become(there, planner, wall);
  expect([there, back].map((each) => each.calendar?.look?.style)).toEqual(['family-columns', 'minimal']);
});

it('lays out the front and the months of a calendar anew, if its pages get another shape', () => {
  const months = { first: { year: 2027, month: 0 }, last: { year: 2027, month: 0 } };
  const calendar = { ...months, language: 'DE', holidays: '', entries: [], look: { style: 'minimal' } };
  const upright = testProduct('WALLCALENDAR', { width: 21, height: 30 });
  const lying = testProduct('WALLCALENDAR', { width: 30, height: 21 });
  // By default the picture is as large as its holder, so nothing is cut off. Only the front gets a
  // higher picture, of which 23 of 32 are visible.
  const shown = (left: number, width: number, height: number, imageHeight = height) =>
    testHolder({ left, top: 0, width, height, imageWidth: width, imageHeight, currentImageName: 'PHOTO' });
  const month = [shown(0, 8, 12), shown(8, 12, 8), shown(8, 12, 8)];
  const project = withLook(
    { ...testProject(upright, [shown(0, 21.6, 23, 32)], month), calendar },
    calendar.look,
    upright,
  );
  const layout = (layoutType: string, lCounter: number, pCounter: number, ...boxes: (readonly number[])[]): Layout => ({
    ...{ ID: `${layoutType}${lCounter}${pCounter}`, layoutType, lCounter, pCounter, photoCount: lCounter + pCounter },
    ...{ textCount: 0, isDefault: true, isUniversal: false, page: { w: 30, h: 21, b: 0.3, s: 0 } as Layout['page'] },
    elements: boxes.map(
      ([x, y, w, h]) => ({ type: 'image', x, y, w, h, r: 0, zIndex: 1 }) as Layout['elements'][number],
    ),
  });
  // The first layout for the month fits the photos by shape, with two wide places and a tall one,
  // but its places are tiny. The expected widths of 18, 9 and 9 belong to the second, which has
  // much larger places but no tall one.
  const layouts = new LayoutIndex([
    layout('softcover-front', 0, 1, [0, 0, 14, 21]),
    layout('page', 2, 1, [0, 0, 3, 2], [3, 0, 3, 2], [6, 0, 1.5, 2]),
    layout('page', 3, 0, [0, 0, 18, 12], [0, 12, 9, 6], [9, 12, 9, 6]),
  ]);
  const context = testContext('WALLCALENDAR', { product: lying });
  const { pages } = convertToProduct(project, upright, context, { layouts, random: () => 0 });
  const photosOn = (page: number) => pages[page]!.objects.filter((each): each is Photo => each.elementType === 'image');
  expect(photosOn(0)).toMatchObject([{ width: 14, height: 21 }]);
  expect(photosOn(1).map(({ width }) => width)).toEqual([18, 9, 9]);
});

const formats = {
  small: { width: 15, height: 10 },
  large: { width: 18, height: 13 },
  asLongAsPhoto: { width: 18, height: 13, previewType: 'VARIABLE' },
};
// The photo is twice as high as wide, so the paper is turned upright: 18 by 13 becomes 13 by 18.
// Where the paper is as long as the photo, the short side of 13 stays and the long one becomes 2 ×
// 13 = 26.
it.each([
  ['small', 'large', { width: 13, height: 18 }],
  ['asLongAsPhoto', 'large', { width: 13, height: 18 }],
  ['large', 'asLongAsPhoto', { width: 13, height: 26 }],
] as const)('changes the paper of a print with its format: %s, %s', (from, to, size) => {
  const [former, next] = [from, to].map((productCode) =>
    testProduct('PRINT', { productCode, bleed: 0, ...formats[productCode] }),
  );
  const { project } = addPrints(testProject(former!), [testPhoto('PHOTO_1', { width: 2000, height: 4000 })], former!);
  const { pages } = convertToProduct(project, former!, testContext('PRINT', { product: next! }), plain);
  expect(pages).toMatchObject([{ ...size, productCode: to, objects: [size] }]);
});

it('uses a new layout for photos that a page of another shape would crop too much', () => {
  const wide = testProduct('PHOTOBOOK', { width: 28, height: 21 });
  const upright = testProduct('PHOTOBOOK', { width: 21, height: 28 });
  const size = { imageWidth: 24, imageHeight: 18 };
  const photo = testHolder({ left: 2, top: 2, width: 24, height: 18, currentImageName: 'PHOTO_1', ...size });
  // The place has the shape of the photo, as 17 / 12.75 and 24 / 18 are both 4 / 3. The photo gets
  // smaller there but loses nothing.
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
  const [, , spread] = convertToProduct(testProject(wide, [], [], [photo], []), wide, context, automatic).pages;
  expect(spread!.objects).toMatchObject([{ currentImageName: 'PHOTO_1', width: 17, height: expect.closeTo(12.75) }]);
});

it('keeps a small photo on the back of a book small and whole', () => {
  const square = testProduct('PHOTOBOOK');
  const wide = testProduct('PHOTOBOOK', { width: 28, covers: square.covers.map((each) => ({ ...each, width: 28.5 })) });
  const size = { width: 8, height: 6, imageWidth: 8, imageHeight: 6 };
  const photo = testHolder({ left: 7, top: 9, ...size, currentImageName: 'PHOTO_1' });
  const context = testContext('PHOTOBOOK', { product: wide });
  const [cover] = convertToProduct(testProject(square, [photo], [], [], []), square, context, plain).pages;
  const [taken] = cover!.objects as Photo[];
  // A precision of 0 allows a difference of less than 0.5, so the size may change slightly with
  // the cover. The crop is checked more strictly, because the photo must stay whole.
  expect(taken).toMatchObject({ width: expect.closeTo(8, 0), height: expect.closeTo(6, 0), cropX: expect.closeTo(0) });
});

// The photo leaves 24.8 of the spread's width free. Split evenly, that puts it at 12.4, with the
// fold through its middle. The face covers 45 to 55 percent of the photo's width and would lie in
// the fold, so the photo moves to the right edge.
it.each([
  ['whole in the middle of both pages', [], 12.4],
  ['whole at an edge, where a head would lie in the fold', [{ left: 0.45, top: 0.3, width: 0.1, height: 0.1 }], 24.8],
])('a photo across the fold that another format would crop too much is placed %s', (_, faces, at) => {
  const [wide, upright] = [
    { width: 28, height: 21 },
    { width: 21, height: 28 },
  ].map((size) => testProduct('PHOTOBOOK', size));
  // `uncutAcross` needs a layout for one photo that fills the page, and gives up without one. The
  // place therefore includes the bleed: 28 + 2 × 0.3 = 28.6.
  const edges = { type: 'image', x: 0, y: 0, w: 28.6, h: 21.6, r: 0, zIndex: 1 } as const;
  const layout: Layout = {
    ...{ ID: 'W', layoutType: 'page', photoCount: 1, lCounter: 1, pCounter: 0, textCount: 0, elements: [edges] },
    ...{ isDefault: true, isUniversal: true, page: { w: 28, h: 21, b: 0.3, s: 0 } as Layout['page'] },
  };
  const size = { width: 42.6, height: 28.6 };
  const photo = testHolder({
    ...{ ...size, left: 0, top: 0, imageWidth: size.width, imageHeight: size.height },
    currentImageName: 'PHOTO_1',
  });
  const context = testContext('PHOTOBOOK', {
    product: wide,
    photo: (image) => testPhoto(image, { analysis: { faces } }),
  });
  const automatic = { layouts: new LayoutIndex([layout]), random: () => 0 };
  const [, , spread] = convertToProduct(testProject(upright!, [], [], [photo], []), upright!, context, automatic).pages;
  const [taken] = spread!.objects as Photo[];
  expect([taken!.left, taken!.height / taken!.width]).toEqual([expect.closeTo(at, 0), expect.closeTo(28.6 / 42.6)]);
  expect(taken!.imageWidth).toBeCloseTo(taken!.width);
});

it('uses a layout with a title for the photo on a cover of another shape', () => {
  const wide = testProduct('PHOTOBOOK');
  // Only the covers become higher. The inner pages keep their size, so the new layout can only
  // come from the cover's shape.
  const upright = { ...wide, covers: wide.covers.map((cover) => ({ ...cover, height: 1.4 * cover.height })) };
  const page = { w: 21, h: 28, b: 0.3, s: 0 } as Layout['page'];
  const photoPlace = { type: 'image', x: 3, y: 3, w: 12, h: 16, r: 0, zIndex: 1 } as const;
  const front = (ID: string, textCount: number): Layout => ({
    ...{ ID, layoutType: 'hardcover-front', photoCount: 1, lCounter: 0, pCounter: 1, textCount },
    ...{ isDefault: true, isUniversal: false, page, elements: [photoPlace] },
  });
  const size = { width: 12, height: 16 };
  // At 28 from the left, the photo lies on the right half of the cover, which is the front. That
  // is why the test reads `rightLayoutId`.
  const cover = testHolder({
    ...{ ...size, left: 28, top: 2, imageWidth: size.width, imageHeight: size.height },
    currentImageName: 'PHOTO_1',
  });
  // Both layouts have the same place for the photo and differ only in their place for text. The
  // titled one comes second, so taking simply the first match would fail.
  const automatic = { layouts: new LayoutIndex([front('PLAIN', 0), front('TITLED', 1)]), random: () => 0 };
  const context = testContext('PHOTOBOOK', { product: upright });
  const [taken] = convertToProduct(testProject(wide, [cover], []), wide, context, automatic).pages;
  expect(taken!.rightLayoutId).toBe('TITLED');
});

it('moves a photo to the other page if both pages look calmer in the new format', () => {
  const [wide, upright] = [
    { width: 28, height: 21 },
    { width: 21, height: 28 },
  ].map((size) => testProduct('PHOTOBOOK', size));
  const page = { w: 21, h: 28, b: 0.3, s: 0 } as Layout['page'];
  const layoutOf = (...places: readonly (readonly [number, number, number, number])[]): Layout => ({
    ID: `P${places.length}`,
    layoutType: 'page',
    photoCount: places.length,
    lCounter: 0,
    pCounter: places.length,
    textCount: 0,
    isDefault: true,
    isUniversal: false,
    page,
    elements: places.map(([x, y, w, h]) => ({ type: 'image', x, y, w, h, r: 0, zIndex: 1 })),
  });
  const row = [2, 8.5, 11] as const;
  // Two photos would cover only 2 × 8.5 × 12 = 204 of a page's 588, about a third. The layouts for
  // one and for three photos cover about 429 and 414, so one and three fill the spread far better
  // than two and two.
  const layouts = new LayoutIndex([
    layoutOf([2, 2, 17.5, 24.5]),
    layoutOf([row[0], 8, row[1], 12], [row[2], 8, row[1], 12]),
    layoutOf([2, 2, 11, 24.5], [13.5, 2, 6, 12], [13.5, 14.5, 6, 12]),
  ]);
  const photos = [2, 14.5, 30, 42.5].map((left, index) =>
    testHolder({
      ...{ left, top: 2, width: 12, height: 17, imageWidth: 12, imageHeight: 17 },
      currentImageName: `PHOTO_${index}`,
      elementId: `${index}`,
    }),
  );
  const context = testContext('PHOTOBOOK', { product: upright });
  // A blank spread follows the photos because the last page of a project is never laid out as a
  // whole spread, and then no photo could change sides.
  const project = testProject(wide!, [], [], photos, []);
  const [, , spread] = convertToProduct(project, wide!, context, { layouts, random: () => 0 }).pages;
  // Two photos on the left would mean the old division. Either page may take the third photo, but
  // the order of the four must stay the same.
  const onLeft = spread!.objects.filter(({ left }) => left < spread!.width / 2);
  expect([[...photoUses({ pages: [spread!] }).keys()], onLeft.length === 2]).toEqual([
    photos.map(({ currentImageName }) => currentImageName),
    false,
  ]);
});
