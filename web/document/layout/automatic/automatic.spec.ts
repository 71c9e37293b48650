/*
 * Tests the automatic design of photo books, from the suggested page count and the plan of the
 * spreads to the finished book and photos added later. The tests share one product, simple layouts
 * with slots in a row, and 150 photos taken an hour apart, whose names carry their index, so that
 * a name tells the place in the order. Tests of whole books put objects on blank pages, run
 * designBook and look at where things are afterwards. The planning tests call planSpreads directly
 * with layouts of their own. Each design gets a freshly seeded generator, so one test can't change
 * the chances of another.
 */
import { describe, expect, it } from 'vitest';
import { applyRules } from '../../after-change';
import { mapPages, photoUses } from '../../changes';
import { newProject } from '../../new-project';
import { addPages } from '../../pages/page-changes';
import { isFilled, type Page, type Size, SPINE_TEXT } from '../../project';
import { newOwnClipart } from '../../templates';
import { testBackground, testContext, testHolder, testPhoto, testProduct, testText } from '../../testing';
import { newCaption, textRoleOf, textsOf } from '../../texts/text-roles';
import { changeLayout } from '../change-layout';
import { type Layout, LayoutIndex } from '../layout-index';
import { wornLayout } from '../mirror-images';
import { contentOf } from '../page-side';
import { sidesOf } from '../sides';
import { chaptersByDate } from './choosing/chapters-by-date';
import { spoiltPhotos } from './choosing/photo-worth';
import { designBook } from './design-book';
import { withFirstLayouts } from './first-layouts';
import { withLaterPhotos } from './later/further-spreads';
import { foldPosition } from './planning/across-fold';
import { inMiddle } from './planning/centred-photos';
import { photosOnPage, roomForPhotos, setupForDesign } from './planning/page-suggestion';
import { planSpreads } from './planning/spreads';

/** A random number generator that gives the same sequence each time. */
function chances(seed = 7): () => number {
  // The factor and modulus are those of the well-known MINSTD generator. Seed 7 gives 7 * 16807 =
  // 117649 first, or about 0.00005 after the division. The product stays far below 2 ** 53, so it
  // is exact. A seed of 0 would give 0 for ever.
  let value = seed;
  return () => (value = (value * 16807) % 2147483647) / 2147483647;
}

/**
 * Ascending page counts; the suggestions expected below are picked from this list unless a case
 * brings its own.
 */
const range = [24, 32, 40, 48, 56, 64];
const product = testProduct('PHOTOBOOK', { pageRange: range, minPhotoCount: 1, maxPhotoCount: 5 });

// The columns after the title are photos, changes to the product, the suggested count and the
// counts to choose from. 290 photos make 5.2 a page on 56 pages, more than the five allowed, but
// 4.5 on 64. 1200 photos on 200 pages would be six a page, so even the largest count can't hold
// them.
it.each([
  ['the nearest suitable count', 60, {}, 40, range],
  ['the smallest suitable count for few photos', 19, {}, 24, range],
  ['only the largest count for many photos', 290, {}, 64, [64]],
  ['the largest count for more photos than fit', 1200, { pageRange: [100, 200] }, 200, [200]],
  ['no count that leaves pages blank', 30, { minPhotoCount: 0 }, 24, range],
])('suggests a page count: %s', (_, photos, changes, pageCount, choices) => {
  // toMatchObject ignores other fields of the result, but an array has to match in full, so no
  // further choice may turn up.
  expect(setupForDesign(photos, { ...product, ...changes })).toMatchObject({ pageCount, choices });
});

// Goes through 10 to 409 photos one by one, so a drop at any step between two page counts shows.
it('never suggests a shorter book for more photos', () => {
  const counts = Array.from({ length: 400 }, (_, photos) => setupForDesign(photos + 10, product).pageCount);
  // toSorted returns a copy. Sorting in place would compare the list with itself and pass whatever
  // the counts are.
  expect(counts).toEqual(counts.toSorted((a, b) => a - b));
});

it("suggests fewer pages for similar shots, and for photos that don't match the shape of the page", () => {
  // One landscape photo sixty times over, so that the share of extras and the shape of the page
  // are all that differs between the three results.
  const lying = Array.from({ length: 60 }, () => testPhoto('PHOTO_1'));
  const pagesFor = (extra: number, page: Size) => {
    // The first photos are marked as extras: with 30, half of them are similar shots that need
    // less room.
    const worth = lying.map((_, index) => ({ isExtra: index < extra }));
    return setupForDesign(60, product, roomForPhotos(lying, worth, page)).pageCount;
  };
  const [wide, upright] = [
    { width: 28, height: 21 },
    { width: 21, height: 28 },
  ];
  // The plain case is 40 pages. Thirty extras bring it down to 32, and so does an upright page
  // without any extras.
  expect([pagesFor(0, wide), pagesFor(30, wide), pagesFor(0, upright)]).toEqual([40, 32, 32]);
});

// The averages are about 2.1, 0.4 and 4.2 photos a page. The last range ends at 5 because the
// product takes no more.
it('estimates the number of photos on each page', () => {
  expect(
    [
      [100, 48],
      [10, 24],
      [200, 48],
    ].map(([photos, pages]) => photosOnPage(photos!, pages!, product)),
  ).toEqual(['2 - 4', '< 1', '4 - 5']);
});

/** Creates a layout with the given number of slots in a row. */
const row = (layoutType: string, photoCount: number): Layout => ({
  ID: `${layoutType}${photoCount}`,
  layoutType,
  photoCount,
  lCounter: photoCount,
  pCounter: 0,
  textCount: 0,
  isDefault: true,
  isUniversal: true,
  page: { w: 21, h: 21, b: 0.3, s: 0 } as Layout['page'],
  elements: Array.from({ length: photoCount }, (_, index) => ({
    ...({ type: 'image', x: 1 + 4 * index, y: 5, w: 3, h: 2, r: 0, zIndex: 1 } as const),
  })),
});
/**
 * Four slots end at 1 + 4 * 3 + 3 = 16 of the 21 that a page is wide. No layout has five slots,
 * although the product allows five photos, and there is none for the back cover.
 */
const layouts = new LayoutIndex([...[1, 2, 3, 4].map((count) => row('page', count)), row('hardcover-front', 1)]);
/**
 * Index 0 is 9 September 2001, 01:46:40 in UTC, and each index adds an hour. The cut after 19
 * characters drops the fraction and the Z, which leaves a date without a time zone.
 */
const hour = (index: number) => new Date(1e12 + index * 36e5).toISOString().slice(0, 19);
const photos = Array.from({ length: 150 }, (_, index) => testPhoto(`PHOTO_${index}`, { imageDate: hour(index) }));
const context = { ...testContext('PHOTOBOOK'), product };

it.each([
  ['longer', 24, 48],
  ['shorter', 48, 32],
])('lays out a %s book with every photo in order, and keeps a text beside its photo', (_, from, pageCount) => {
  const blank = newProject(context, { pageCount: from });
  const [text, background] = [testText('Norwegen'), testBackground(blank.pages[2]!)];
  const holder = testHolder({ currentImageName: 'PHOTO_99' });
  // Only page 2 is filled. PHOTO_99 comes much later in the new order, so the text has to travel
  // with it while the background stays.
  const pages = blank.pages.map((page, index) =>
    index === 2 ? { ...page, objects: [background, holder, text] } : page,
  );
  // PHOTO_9 is on the front and among the photos for the inside, so it is expected in both places.
  const design = { pageCount, photos, frontCover: [photos[9]!], backCover: [] };
  const book = designBook({ ...blank, pages }, context, layouts, design, { random: chances() });

  // An entry in pages is a spread of two sides, except that the first and last inner ones have a
  // single side. 48 pages are therefore 25 inner entries, plus one for the cover: 48 / 2 + 2 = 26.
  expect(book.pages).toHaveLength(pageCount / 2 + 2);
  // The keys of a Map keep the order of insertion, so this checks the order as well as
  // completeness. The cover is left out because its PHOTO_9 would come first.
  expect([...photoUses({ pages: book.pages.slice(1) }).keys()]).toEqual(photos.map(({ Image }) => Image));
  expect([...photoUses({ pages: book.pages.slice(0, 1) }).keys()]).toEqual(['PHOTO_9']);
  // toContain compares by identity: the background has to be the same object, not an equal copy.
  expect(book.pages[2]!.objects).toContain(background);
  // Destructuring splits off the first page with the text; others must be empty, or the text would
  // have been doubled.
  const [beside, ...others] = book.pages.filter(({ objects }) =>
    objects.some((each) => 'text' in each && each.text === 'Norwegen'),
  );
  expect([photoUses({ pages: [beside!] }).has('PHOTO_99'), others]).toEqual([true, []]);
});

it('puts no photos beside locked ones on a side that was finished, and keeps that side in a shorter book', () => {
  const blank = newProject(context, { pageCount: 28 });
  const locked = testHolder({ currentImageName: 'PHOTO_3', isLocked: true });
  // 28 pages are 16 entries, so this is index 13, a full spread. A book of 24 pages has 14
  // entries, and there index 13 is the last, single page.
  const finished = blank.pages.length - 3;
  const pages = blank.pages.map((page, index) => (index === finished ? { ...page, objects: [locked] } : page));
  const design = { pageCount: 24, photos: photos.slice(0, 30), frontCover: [], backCover: [] };
  const book = designBook({ ...blank, pages }, context, layouts, design, { random: chances() });
  // The search goes by identity. If the design copied the locked holder, no page would be found
  // and the next step would throw.
  const page = book.pages.find(({ objects }) => objects.includes(locked))!;
  expect(contentOf({ page, side: 'left', product }).photos).toEqual([]);
  // The locked PHOTO_3 is one of the 30 photos, so it counts towards them, and the other 29 must
  // have found a place elsewhere.
  expect([book.pages.length, photoUses(book).size]).toEqual([14, 30]);
});

it('leaves locked photos and texts in their places, and takes a note as it is to the new page of its photo', () => {
  const blank = newProject(context, { pageCount: 24 });
  // PHOTO_3 is among the photos of the design too, which would show it a second time if the locked
  // holder weren't taken into account.
  const kept = [testHolder({ currentImageName: 'PHOTO_3', isLocked: true }), testText('Norwegen', { isLocked: true })];
  const note = testText('Oma fragen!', { textType: 'stickyNote' });
  const beside = testHolder({ currentImageName: 'PHOTO_20' });
  const objects = [[], [], kept, [beside, note]];
  // An empty list empties the cover and the first page, since ?? falls back only on null and
  // undefined. Pages from index 4 on keep their objects.
  const pages = blank.pages.map((page, index) => ({ ...page, objects: objects[index] ?? page.objects }));
  const design = { pageCount: 24, photos: photos.slice(0, 30), frontCover: [], backCover: [] };
  const book = designBook({ ...blank, pages }, context, layouts, design, { random: chances() });
  // arrayContaining lets other objects stand beside the two locked ones, but both must be there
  // with all their values unchanged.
  expect(book.pages[2]!.objects).toEqual(expect.arrayContaining(kept));
  expect(photoUses(book).get('PHOTO_3')).toBe(1);
  const [home] = book.pages.filter((page) => photoUses({ pages: [page] }).has('PHOTO_20'));
  // Only the left position may differ, as the photo can land on the other side of its spread.
  // Text, type and the rest stay.
  expect(home!.objects).toContainEqual({ ...note, left: expect.any(Number) });
});

// The two values at the end of each row say whether the left and the right side of the spread show
// photos after the design.
it.each([
  ['on one page', false, [false, true]],
  ['across the fold', true, [false, false]],
])('shows a photo that is the background %s only there, and puts no others on it', (_, isSpread, expected) => {
  const blank = newProject(context, { pageCount: 24 });
  const [, , page] = blank.pages as [Page, Page, Page];
  const ground = testBackground(page, { isSpread, owner: 'user', currentImageName: 'PHOTO_3' });
  // The background covers the whole spread or only its left half. PHOTO_9 at 30 lies on the right
  // and is free to move.
  const objects = [
    { ...ground, width: page.width / (isSpread ? 1 : 2) },
    testHolder({ left: 30, currentImageName: 'PHOTO_9' }),
  ];
  const pages = blank.pages.with(2, { ...page, objects });
  const design = { pageCount: 24, photos: photos.slice(0, 30), frontCover: [], backCover: [] };
  const book = designBook({ ...blank, pages }, context, layouts, design, { random: chances() });
  const shown = (['left', 'right'] as const).map((side) => contentOf({ page: book.pages[2]!, product, side }).photos);
  // The background isn't in the lists of contentOf, so false means that no photo was laid on top
  // of it.
  expect(shown.map(({ length }) => length > 0)).toEqual(expected);
  // All 30 photos are in the book, and PHOTO_3 is there just once: being the background counts as
  // showing it.
  expect([photoUses(book).size, photoUses(book).get('PHOTO_3')]).toEqual([30, 1]);
});

// If a photo kept its spread free here as in the test before, no spread would be left for the
// other 29 photos. A background that is the same everywhere must not reserve its pages.
it('puts photos on pages that share a photo as their background', () => {
  const blank = newProject(context, { pageCount: 24 });
  const pages = blank.pages.map((page) => {
    const ground = testBackground(page, { isSpread: true, owner: 'user', currentImageName: 'PHOTO_3' });
    return { ...page, objects: [ground] };
  });
  const design = { pageCount: 24, photos: photos.slice(0, 30), frontCover: [], backCover: [] };
  const book = designBook({ ...blank, pages }, context, layouts, design, { random: chances() });
  expect(photoUses(book).size).toBe(30);
  expect(contentOf({ page: book.pages[2]!, product, side: 'left' }).photos).not.toEqual([]);
});

// The number is the photo that the text belongs to. PHOTO_20 is in the new design and PHOTO_99
// isn't, as only the first 30 photos are used. The kind decides what sort of text it is and where
// it stands.
it.each([
  ['a caption', 20, 'caption'],
  ['a caption whose photo is left out', 99, 'caption'],
  ['a text whose photo is left out', 99, 'beside'],
  ['a text on a page that is gone', 20, 'alone'],
  ['a heading in a book with new chapters', 20, 'heading'],
])('keeps %s near its photos when the book is designed again', (_, image, kind) => {
  const blank = newProject(context, { pageCount: 48 });
  const photo = testHolder({ currentImageName: `PHOTO_${image}` });
  const caption = { ...newCaption(photo, '', product), text: 'Norwegen' };
  const heading = { textType: kind, boxFill: 'transparent' };
  const text = kind === 'caption' ? caption : testText('Norwegen', kind === 'heading' ? heading : {});
  // PHOTO_20 is on the same page in each case. When PHOTO_99 is left out, it is the neighbour that
  // the text can follow.
  const there = [testHolder({ currentImageName: 'PHOTO_20', top: 15 }), photo];
  const pages = blank.pages.map((page, index): Page => {
    // For a text that stands alone, page 3 is the one page with photos and the text is on page 20.
    // The new book has 14 entries instead of 26, so page 20 no longer exists.
    if (index === 3) return { ...page, objects: kind === 'alone' ? there : [...there, text] };
    return index === 20 && kind === 'alone' ? { ...page, objects: [text] } : page;
  });
  const before = { ...blank, pages };
  // The new chapter covers all 30 photos and brings its own title, yet the heading that was there
  // has to stay in the book.
  const chapters = kind === 'heading' ? [{ title: 'Ankunft', photoCount: 30 }] : undefined;
  const design = { pageCount: 24, photos: photos.slice(0, 30), frontCover: [], backCover: [], chapters };
  // applyRules compares the book with the one before the change. The text has to outlast these
  // rules too, not just the design.
  const book = applyRules(designBook(before, context, layouts, design, { random: chances() }), before, context);
  const homes = book.pages.filter(({ objects }) => objects.some((each) => 'text' in each && each.text === 'Norwegen'));
  // One value means one page with the text, and true means that PHOTO_20 is on it.
  expect(homes.map((page) => photoUses({ pages: [page] }).has('PHOTO_20'))).toEqual([true]);
});

it("keeps the photo on the last page above the maker's logo", () => {
  const design = { pageCount: 24, photos: photos.slice(0, 40), frontCover: [], backCover: [] };
  // Each slot ends at 2 + 17.5 = 19.5, which leaves 1.5 below it on a page 21 high. That is less
  // than the 2.7 that the last page must keep free.
  const low = new LayoutIndex(
    [...layouts.all].map((layout) => ({
      ...layout,
      elements: layout.elements.map((each) => ({ ...each, y: 2, h: 17.5 })),
    })),
  );
  const { pages } = designBook(newProject(context), context, low, design, { random: chances() });
  // The smallest distance between the lower edge and an object, for the last two pages. The one
  // before the last shows that the photos do go lower where no logo is.
  const [before, last] = pages
    .slice(-2)
    .map(({ height, objects }) => Math.min(...objects.map((each) => height - each.top - each.height)));
  expect([before! < 2.7, last! >= 2.7]).toEqual([true, true]);
});

it('keeps the cover of a template, with the photo and the title in their places', () => {
  const blank = newProject(context);
  // The holder is empty and has a mask; the title has the same text in pt as in text. Neither of
  // them is locked.
  const [arch, title] = [testHolder({ left: 30, maskImage: 'arch.png' }), testText('Emma', { left: 30, pt: 'Emma' })];
  const dressed = { ...blank.pages[0]!, idPageId: 'Amore', objects: [arch, title] };
  const design = { pageCount: 24, photos, frontCover: [photos[3]!], backCover: [] };
  const project = { ...blank, pages: [dressed, ...blank.pages.slice(1)] };
  const [cover] = designBook(project, context, layouts, design, { random: chances() }).pages;
  // The holder keeps its mask and gets the chosen photo, and the title is unchanged. The slice
  // allows for objects added after these two.
  expect(cover!.objects.slice(0, 2)).toMatchObject([{ maskImage: 'arch.png', currentImageName: 'PHOTO_3' }, title]);
});

it('starts a book with an empty holder on the front and one to three on each page', () => {
  const book = withFirstLayouts(newProject(context), context, layouts, chances());
  // The text on the spine is an object like the others, so it has to be left out of the count.
  const holders = book.pages.map(({ objects }) => objects.filter(({ name }) => name !== SPINE_TEXT).length);
  expect(holders[0]).toBe(1);
  // An entry can have two sides with up to three holders each, hence six at most.
  expect([Math.min(...holders.slice(1)) > 0, Math.max(...holders.slice(1)) <= 6]).toEqual([true, true]);
});

describe('planning the spreads of a book', () => {
  // Takes seconds after the start that the shared photos have too, so a test can set the gaps
  // between shots exactly.
  const moments = (...seconds: readonly number[]) =>
    seconds.map((second, index) =>
      testPhoto(`PHOTO_${index}`, { imageDate: new Date(1e12 + second * 1000).toISOString().slice(0, 19) }),
    );
  // Twelve spreads with 23 sides, as the first one has no left side.
  const spreads = [{ left: false, right: true }, ...Array.from({ length: 11 }, () => ({ left: true, right: true }))];
  const day = 86_400;
  const plan = (shots: ReturnType<typeof moments>) =>
    planSpreads(shots, spreads, { layouts, product, most: 5, random: chances() });
  // Lists the names on each spread, left before right. A side that doesn't exist or stays blank
  // adds nothing.
  const shown = (shots: ReturnType<typeof moments>) =>
    plan(shots).map(({ left, right }) => [...(left?.photos ?? []), ...(right?.photos ?? [])].map(({ Image }) => Image));

  it('shows all photos in order, even if there are fewer photos than pages', () => {
    // 23 photos are one for each side, and 115 are 23 * 5, which fills every side to its limit.
    // The smaller counts leave sides blank.
    for (const count of [1, 9, 23, 60, 115]) {
      const shots = moments(...Array.from({ length: count }, (_, index) => index * 3600));
      expect(shown(shots).flat(), `${count} photos`).toEqual(shots.map(({ Image }) => Image));
    }
  });

  it('gives every spread a photo before any gets two', () => {
    const shots = moments(...Array.from({ length: 14 }, (_, index) => index * 3600));
    const counts = shown(shots).map(({ length }) => length);
    // 14 photos on 12 spreads: each gets one, and the two that remain go to different spreads.
    expect([counts.length, Math.max(...counts)]).toEqual([12, 2]);
    // Nine photos use nine spreads; the plan has no entries for the three that would stay empty.
    expect(shown(shots.slice(0, 9))).toHaveLength(9);
  });

  it('leaves no page blank while another has two photos, even of one moment', () => {
    // Pairs taken five seconds apart, with an hour from pair to pair. There are 21 photos for 23
    // sides, so no side needs two, however closely a pair belongs together.
    const shots = moments(...Array.from({ length: 21 }, (_, index) => Math.floor(index / 2) * 3600 + (index % 2) * 5));
    const counts = plan(shots).flatMap(({ left, right }) => [left, right].map((side) => side?.photos.length ?? 0));
    expect(Math.max(...counts)).toBe(1);
  });

  it('starts a new event on a new spread', () => {
    // Ten minutes from shot to shot, with 30 days more from PHOTO_18 on, so the new event starts
    // there.
    const shots = moments(...Array.from({ length: 40 }, (_, index) => index * 600 + (index > 17 ? 30 * day : 0)));
    expect(shown(shots).filter((images) => images.includes('PHOTO_17') && images.includes('PHOTO_18'))).toEqual([]);
  });

  // Each row is x, y, width and height: a tall slot on the left and two wide ones stacked on the
  // right. With a gap of 0.5 between them, these end at 13 like the tall one.
  const [high, upper, lower] = [
    [1, 1, 6, 12],
    [7.5, 1, 9, 5.75],
    [7.5, 7.25, 9, 5.75],
  ].map(([x, y, w, h]) => ({ ...row('page', 1).elements[0]!, x: x!, y: y!, w: w!, h: h! }));
  // The counters must match the slots: two landscape and one portrait.
  const beside = { ...row('page', 3), lCounter: 2, pCounter: 1, elements: [high!, upper!, lower!] };
  const uneven = { ...row('page', 3), elements: [8, 5, 3].map((h, at) => ({ ...row('page', 3).elements[at]!, h })) };
  // Letters stand for landscape and portrait photos in their order, and the heights tell which
  // slot each of them gets.
  it.each([
    ['in the layout as it is', beside, 'PLL', [12, 5.75, 5.75]],
    ['in its mirror image', beside, 'LLP', [5.75, 5.75, 12]],
    ['with the best one in the largest place', uneven, 'LLL', [3, 5, 8]],
  ])('shows photos in their order: %s', (_, layout, shapes, heights) => {
    const upright = { width: 2000, height: 4000 };
    const shots = moments(0, 900, 1800).map((shot, at) => (shapes[at] === 'P' ? { ...shot, ...upright } : shot));
    // The third photo is worth the most. Between equal slots that changes nothing, but in the
    // uneven row the slot 8 high has to go to it, which turns 8, 5, 3 into 3, 5, 8.
    const worth = new Map([[shots[2]!.Image, 3]]);
    const planning = { layouts: new LayoutIndex([layout]), product, most: 3, random: chances(), worth };
    const [spread] = planSpreads(shots, [{ left: true, right: false }], planning);
    expect(spread!.left!.photos).toEqual(shots);
    // The slots are listed in the order of the photos, so the first height belongs to the first
    // photo.
    expect(spread!.left!.layout!.elements.map(({ h }) => h)).toEqual(heights);
  });

  // A square slot cuts a landscape photo at the sides. A face from 0.3 to 0.4 stays in view, while
  // faces from 0 to 0.1 and from 0.9 to 1 leave nothing to cut, so the lower slot is taken.
  it.each([
    ['fills the page if that cuts off nobody', [0.3], 18],
    ['is smaller if people stand at both ends', [0, 0.9], 9],
  ])('a landscape photo %s', (_, places, height) => {
    const element = { ...row('page', 1).elements[0]!, x: 1.5, y: 1.5, w: 18 };
    // Both layouts are 18 wide and differ only in height, so the choice between them depends on
    // the faces alone.
    const both = new LayoutIndex(
      [18, 9].map((h) => ({ ...row('page', 1), ID: `${h}`, elements: [{ ...element, h }] })),
    );
    const [shot] = moments(0);
    const faces = places.map((left) => ({ left, top: 0.4, width: 0.1, height: 0.1 }));
    const known = new Map([[shot!.Image, { faces }]]);
    const planning = { layouts: both, product, most: 1, random: chances(), known };
    const [spread] = planSpreads([shot!], [{ left: true, right: false }], planning);
    expect(spread!.left!.layout!.elements[0]!.h).toBe(height);
  });

  it('shows a square photo whole if it is alone on its page', () => {
    // The slot is 16 by 12. A square photo would lose a quarter of its height there, so the slot
    // is narrowed to 12 by 12.
    const element = { ...row('page', 1).elements[0]!, x: 1, y: 4, w: 16, h: 12 };
    const planning = { layouts: new LayoutIndex([{ ...row('page', 1), elements: [element] }]), product, most: 1 };
    const shots = moments(0).map((shot) => ({ ...shot, width: 2000, height: 2000 }));
    const [spread] = planSpreads(shots, [{ left: true, right: false }], { ...planning, random: chances() });
    const { layout } = spread!.left!;
    expect(layout!.elements).toMatchObject([{ w: 12, h: 12 }]);
    const blank = newProject(context);
    const place = { project: blank, product, page: blank.pages[2]!, side: 'left' } as const;
    const { page } = changeLayout(place, layout!, { chosen: shots })!;
    // The index has just the wide layout. wornLayout must still recognise the narrowed one on the
    // page, with exactly the values that the plan gave it.
    expect(wornLayout({ ...place, page }, planning.layouts)).toEqual(layout);
  });

  // The cover slot is 3 by 2, which a photo of 3000 by 2000 fills. A square one gets 2 by 2, hence
  // two thirds of the width.
  it('gives a square photo on the cover a narrower place than a landscape photo', () => {
    const widthOf = (width: number) => {
      const shots = moments(0).map((shot) => ({ ...shot, width, height: 2000 }));
      const design = { pageCount: 24, photos: shots, frontCover: shots, backCover: [] };
      const { pages } = designBook(newProject(context), context, layouts, design, { random: chances() });
      return pages[0]!.objects.find(isFilled)!.width;
    };
    expect(widthOf(2000) / widthOf(3000)).toBeCloseTo(2 / 3);
  });

  // The number is where the fold runs through the photo, as a share of its width; undefined means
  // that the photo isn't placed across. Unknown faces differ from an empty list, which says that
  // nobody is there.
  it.each([
    ['in the middle, if nobody stands there', [], 0.5],
    ['next to a head', [{ left: 0.45, top: 0.3, width: 0.1, height: 0.15 }], 0.34],
    ['not at all, if the heads are unknown', undefined, undefined],
    ['not at all, if a coil would go through it', [], undefined, 'RINGBOOK'],
  ])('places a photo across the fold: %s', (_, faces, at, preview = 'PHOTOBOOK') => {
    // The slot reaches over the bleed on both sides: 21 + 2 * 0.3 = 21.6.
    const edges = { ...row('page', 1).elements[0]!, x: 0, y: 0, w: 21.6, h: 21.6 };
    const whole = new LayoutIndex([{ ...row('page', 1), elements: [edges] }]);
    const [shot] = moments(0);
    const planning = {
      layouts: whole,
      product: { ...product, preview },
      most: 1,
      random: chances(),
      known: new Map([[shot!.Image, { faces }]]),
    };
    const [spread] = planSpreads([shot!], [{ left: true, right: true }], planning);
    const { layout } = spread!.left ?? {};
    // One digit of precision allows 0.05 either way. The fold may thus lie between 0.29 and 0.39,
    // clear of the head that starts at 0.45.
    expect(layout?.isAcross ? foldPosition(layout) : undefined).toEqual(at && expect.closeTo(at, 1));
  });

  // Two pages with their outer bleed are 42.6 wide. A photo of 9000 by 3000 is then 14.2 high and
  // starts at (21.6 - 14.2) / 2 = 3.7. At 4100 it would be 19.4 high, with strips of just 1.1 left
  // over, so it fills the height.
  it.each([
    ['whole across both pages, even if others have its colours', 3000, 3.7, 14.2],
    ['up to all edges, if only strips would stay white', 4100, 0, 21.6],
  ])('a panorama is placed %s', (_, height, y, h) => {
    const edges = { ...row('page', 1).elements[0]!, x: 0, y: 0, w: 21.6, h: 21.6 };
    const whole = new LayoutIndex([{ ...row('page', 1), elements: [edges] }]);
    const [lake, wide] = moments(0, 900);
    const colours = { dominantColors: ['#000000', '#202020', '#404040', '#606060'] };
    const known = new Map([lake!, wide!].map(({ Image }) => [Image, colours]));
    // The other photo has the same colours and is worth more; the panorama must get its two pages
    // all the same.
    const worth = new Map([[lake!.Image, 3]]);
    const panorama = { ...wide!, width: 9000, height };
    const both = { left: true, right: true };
    const planning = { layouts: whole, product, most: 1, random: chances(), known, worth };
    const [, spread] = planSpreads([lake!, panorama], [both, both], planning);
    const place = { x: 0, y: expect.closeTo(y), w: 42.6, h: expect.closeTo(h) };
    // A photo across the fold is listed on the left side of its spread, with a slot as wide as
    // both pages.
    expect(spread!.left).toMatchObject({ photos: [panorama], layout: { isAcross: true, elements: [place] } });
  });

  it('leaves out a photo that is much worse than the next shot', () => {
    const shots = moments(0, 5, 9, 600);
    // The second shot has 0.2 between neighbours of 0.5 and 0.4. The third is only a little worse
    // than the first, and the last, though the worst of all, comes almost ten minutes later and
    // has no similar shot to replace it.
    const qualities = new Map(shots.map(({ Image }, index) => [Image, [0.5, 0.2, 0.4, 0.1][index]!]));
    expect(spoiltPhotos(shots, qualities)).toEqual([shots[1]]);
  });
});

// Along the side that it shares with the other photo, the second one is centred on the page with
// its bleed: (21.6 - 8.7) / 2 = 6.45 across and (21.6 - 6) / 2 = 7.8 down. In the other direction
// it shifts a little as well.
it.each([
  ['below another one', [1, 1, 18, 9.5], [10.3, 10.8, 8.7, 9.5], { x: expect.closeTo(6.45), y: expect.closeTo(10.95) }],
  ['beside another one', [1, 1, 8.7, 19.3], [10, 1, 9, 6], { x: expect.closeTo(10.8), y: expect.closeTo(7.8) }],
])('centres a photo that would leave a corner free: %s', (_, ...places) => {
  // The last entry is the expected place. Once it is taken off, the rest are the slots themselves.
  const second = places.pop();
  const elements = (places as number[][]).map(([x, y, w, h]) => ({ ...row('page', 1).elements[0]!, x, y, w, h }));
  expect(inMiddle({ ...row('page', 2), elements } as Layout).elements[1]).toMatchObject(second as object);
});

it('starts chapters on a new page under their titles, and removes old headings', () => {
  // The counts add up to all 150 photos, so the chapters start at PHOTO_0, PHOTO_31 and PHOTO_38.
  const chapters = [
    { title: 'Ankunft', photoCount: 31 },
    { title: '', photoCount: 7 },
    { title: 'Am Meer', photoCount: 112 },
  ];
  const design = { pageCount: 48, photos, frontCover: [], backCover: [], chapters };
  const once = designBook(newProject(context), context, layouts, design, { random: chances() });
  // The second design starts from a book that already has the headings. If the old ones stayed,
  // each title would turn up twice.
  const book = designBook(once, context, layouts, design, { random: chances(3) });
  const sides = book.pages.flatMap((page) =>
    (['left', 'right'] as const).map((side) => ({
      titles: textsOf(page, side, product, 'heading').map(({ text }) => text),
      photos: contentOf({ page, side, product }).photos.map(({ currentImageName }) => currentImageName),
    })),
  );
  expect([...photoUses(book).keys()]).toHaveLength(photos.length);
  // The chapter without a title gets no heading at all, not an empty one.
  expect(sides.flatMap(({ titles }) => titles)).toEqual(['Ankunft', 'Am Meer']);
  expect(sides.find(({ titles }) => titles.includes('Am Meer'))!.photos[0]).toBe('PHOTO_38');
  // Even without a title, the second chapter has to begin a side of its own.
  expect(sides.some(({ photos: own }) => own[0] === 'PHOTO_31')).toBe(true);
});

it('leaves no blank page in a short chapter while another chapter can take it', () => {
  // 26 photos for 24 pages leave just two to spare. A chapter of three can't fill as many pages as
  // its neighbours, so the pages must be shared out by what each chapter can fill.
  const chapters = [9, 3, 14].map((photoCount) => ({ title: 'Ein Tag', photoCount }));
  const design = { pageCount: 24, photos: photos.slice(0, 26), frontCover: [], backCover: [], chapters };
  const book = designBook(newProject(context), context, layouts, design, { random: chances() });
  const counts = book.pages.slice(1).flatMap((page) => {
    // sidesOf gives the sides that a page really has. Fixed left and right sides would add two
    // that can't hold photos and bring the minimum to 0.
    const sides = sidesOf(book, page, product);
    return sides.map((side) => contentOf({ page, side, product }).photos.length);
  });
  expect([counts.length, Math.min(...counts)]).toEqual([24, 1]);
});

it.each([
  ['by swapping it with its neighbour', false, ['PHOTO_25'], ['PHOTO_24']],
  ['but keeps an order made by hand', true, ['PHOTO_24'], ['PHOTO_25']],
])('puts a panorama at the end of a book across the fold: %s', (_, isByHand, ...ends) => {
  // All dates are the same, so swapping two neighbours doesn't break the order in time.
  const taken = photos.slice(0, 26).map((photo) => ({ ...photo, imageDate: '2026-07-01 12:00:00' }));
  // The panorama comes last, and the last page is a single one without a fold to cross. It fits
  // across only if it changes places with PHOTO_24.
  const shown = taken.with(25, { ...taken[25]!, width: 9000, height: 3000 });
  const design = { pageCount: 24, photos: shown, isByHand, frontCover: [], backCover: [] };
  const edges = { ...row('page', 1).elements[0]!, x: 0, y: 0, w: 21.6, h: 21.6 };
  // A photo across the fold needs a layout that reaches all edges, which the shared layouts lack.
  const whole = new LayoutIndex([
    ...layouts.all,
    { ...row('page', 1), ID: 'whole', isDefault: false, elements: [edges] },
  ]);
  const book = designBook(newProject(context), context, whole, design, { random: chances() });
  // Takes the last photo of each of the two pages. Empty holders drop out, because flatMap adds
  // nothing for an empty list.
  const names = book.pages
    .slice(-2)
    .map(({ objects }) =>
      objects.flatMap((each) => (each.elementType === 'image' ? (each.currentImageName ?? []) : [])).slice(-1),
    );
  expect(names).toEqual(ends);
});

it('adds dated chapters for later photos if the book already has some', () => {
  // PHOTO_23 is the first after midnight, so the first 47 photos are exactly 9 and 10 September.
  // Those from PHOTO_71 on fall on the 12th and 13th, with the 11th missing between them.
  const [old, later] = [photos.slice(0, 47), photos.slice(71, 100)];
  const photo = (image: string) => photos.find(({ Image }) => Image === image);
  const way = { product, layouts, random: chances() };
  const headings = (isDated: boolean) => {
    const chapters = isDated ? chaptersByDate(old, 'de') : undefined;
    const design = { pageCount: 24, photos: old, frontCover: [], backCover: [], chapters };
    const book = designBook(newProject(context), context, layouts, design, { random: chances() });
    // The later photos are given no chapters here; whether they get headings depends on those that
    // the book already has.
    const { pages } = withLaterPhotos(book, { ...context, photo }, later, way, 'de');
    return pages.flatMap(({ objects }) =>
      objects.flatMap((each) => (each.elementType === 'text' && textRoleOf(each) === 'heading' ? each.text : [])),
    );
  };
  expect(headings(true)).toEqual([9, 10, 12, 13].map((day) => `${day}. September 2001`));
  expect(headings(false)).toEqual([]);
});

// The columns are the photos to add, the pages afterwards, the last photo in the book, blank
// entries added before, and whether these have stickers. Three photos can't fill the four pages of
// the next size, so they go among the others and PHOTO_47 stays last. Fourteen on eight more pages
// are close to the two a page of the first 48.
it.each([
  ['a page for each, if there are just enough', 4, 28, 'PHOTO_51'],
  ['on pages as full as the others', 14, 32, 'PHOTO_61'],
  ['on existing pages, if there are too few', 3, 24, 'PHOTO_47'],
  ['on its blank pages', 5, 28, 'PHOTO_52', 2],
  ['on its blank pages and further ones', 20, 36, 'PHOTO_67', 2],
  ['on further pages, if the blank ones have stickers', 5, 32, 'PHOTO_52', 2, true],
])('adds later photos to a book: %s', (_, count, pageCount, end, blank = 0, hasStickers = false) => {
  const design = { pageCount: 24, photos: photos.slice(0, 48), frontCover: [], backCover: [] };
  const photo = (image: string) => photos.find(({ Image }) => Image === image);
  const steps = { ...context, photo, product: { ...product, pageRange: [24, 28, 32, 36] } };
  const designed = designBook(newProject(steps), steps, layouts, design, { random: chances() });
  // A sticker goes on pages without a photo. Such a page is no longer blank, so the later photos
  // must leave it alone and go on new pages.
  const book = mapPages(addPages(designed, designed.pages.length, blank, steps), (page) =>
    hasStickers && !photoUses({ pages: [page] }).size
      ? { ...page, objects: [newOwnClipart('star.png', testHolder())] }
      : page,
  );
  const way = { product: steps.product, layouts, random: chances() };
  const longer = withLaterPhotos(book, steps, photos.slice(48, 48 + count), way);
  expect(longer.pages).toHaveLength(pageCount / 2 + 2);
  const shown = [...photoUses(longer).keys()];
  // Every photo is still in the book, old and new, and the last one shows whether the new ones
  // went to the end or in between.
  expect([shown.length, shown.at(-1)]).toEqual([48 + count, end]);
});
