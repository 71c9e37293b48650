/*
 * Checks how photos and texts get their places on one side of a page: reading and searching the
 * shop's layouts, turning their elements into slots, matching photos to slots, and changing or
 * filling a side that has content already. Most cases build a small layout with `layout`, put
 * objects on a spread with `place`, and then look at the page that comes back. Lengths are in
 * centimetres. The random source returns 0, so a choice between several layouts can be repeated.
 */
import { describe, expect, it } from 'vitest';
import type { LayoutElement } from '#web/api/records/layout';
import { photoUses } from '../changes';
import { boundsOf } from '../placement/bounds';
import { overlapOf } from '../placement/push-neighbours';
import type { Page, Photo, Project, Text } from '../project';
import { newMonthGrid } from '../templates';
import { testHolder, testPage, testPhoto, testProduct, testText } from '../testing';
import { addWithAutoLayout, chooseHolder } from './add-photos';
import { asCollage, changeLayout, freeTextSlots } from './change-layout';
import { collage } from './collage';
import { matchPhotos, putInto } from './fill-slots';
import { type Layout, LayoutIndex, readLayouts } from './layout-index';
import { contentOf, type Place } from './page-side';
import { sortImageObjects } from './reading-order';
import { searchLayouts } from './search';
import { sidesOf } from './sides';
import { slotsOn } from './slots';

const element = (type: LayoutElement['type'], x: number, y: number, w: number, h: number): LayoutElement => ({
  type,
  x,
  y,
  w,
  h,
  r: 0,
  zIndex: 1,
});

/** Creates a layout from letters: L for a landscape slot, P for a portrait slot, T for a text. */
function layout(ID: string, code: string, changes: Partial<Layout> = {}): Layout {
  // The slot at index n starts at x = 1 + 3n, so 'LP' gives a slot of 2 × 1 at x 1 and one of 1 ×
  // 2 at x 4. A text lies at the same place wherever its letter stands. An empty code gives no
  // elements, and then `changes` has to bring them.
  const elements = code
    .split('')
    .map((letter, index) =>
      letter === 'T'
        ? element('text', 1, 15, 10, 4)
        : element('image', 1 + index * 3, 1, letter === 'L' ? 2 : 1, letter === 'L' ? 1 : 2),
    );
  // Splitting at a letter gives one piece more than the letter occurs: 'LPL' splits at L into
  // three pieces, so `lCounter` is 2.
  const [lCounter, pCounter] = ['L', 'P'].map((letter) => code.split(letter).length - 1) as [number, number];
  // `changes` comes last and wins, but nothing is counted again. A case that passes its own
  // elements, or uses a T, has to set `photoCount` or `textCount` itself where they matter.
  return {
    ID,
    layoutType: 'page',
    lCounter,
    pCounter,
    photoCount: lCounter + pCounter,
    textCount: 0,
    isDefault: true,
    isUniversal: false,
    page: { w: 21, h: 21, b: 0.3, s: 0 } as Layout['page'],
    elements,
    ...changes,
  };
}

const product = testProduct('PHOTOBOOK');
/**
 * Two slots over the full width, one above the other: 21 plus 0.3 on both sides makes 21.6, and
 * the slots run from 0 to 10 and from 11 to 21.
 */
const two = [
  layout('LL', '', { lCounter: 2, photoCount: 2, elements: [0, 11].map((y) => element('image', 0, y, 21.6, 10)) }),
];
const random = () => 0;
const [landscape, portrait] = [testPhoto('PHOTO_L'), testPhoto('PHOTO_P', { width: 2000, height: 3000 })];
/**
 * A holder counts as filled through its `currentImageName`; a bare `testHolder()` is an empty one.
 */
const filled = (name: string, changes: Partial<Photo> = {}) =>
  testHolder({ currentImageName: name, imageWidth: 6, imageHeight: 4, ...changes });

/** A book's second spread, with two printed sides. */
function place(objects: Page['objects'], side: Place['side'] = 'left'): Place {
  // The objects go on index 2, the one inner page of the four where both sides can have a layout.
  // Index 0 is the cover.
  const pages = [0, 1, 2, 3].map((index) => testPage(product, index, index === 2 ? objects : []));
  const project: Project = { pages, photos: [], orientation: 'square' };
  return { project, product, page: pages[2]!, side };
}

/**
 * Sorted, so that a comparison doesn't depend on which slot a photo landed in.
 */
const named = (page: Page) => [...photoUses({ pages: [page] }).keys()].toSorted();

it("reads the shop's layouts in their order, and leaves out broken ones", () => {
  // The sequences are strings: sorted as text, '20' would come before '3', but '2' is expected
  // before '1'. The counts come from `layoutCode`, as each body has a single image and both
  // layouts still report one L and one P.
  const entry = { layoutCode: 'LP', layoutType: 'page', isDefault: 'Yes', isUniversal: 'No', status: 'Active' };
  const list = [
    { ...entry, ID: '1', sequence: '20' },
    { ...entry, ID: '2', sequence: '3' },
    { ...entry, ID: '3', sequence: '4' },
    { ...entry, ID: '4', sequence: '5', status: 'Inactive' },
  ] as unknown as Parameters<typeof readLayouts>[0];
  const json = JSON.stringify({ page: { w: 21, h: 21, b: 0.3, s: 0 }, elements: [element('image', 1, 1, 2, 1)] });
  // Layout 4 has a sound body, so only its status can keep it out. Layout 3 is active, but its
  // JSON breaks off.
  const bodies = ['1', '2', '4'].map((ID) => ({ ID, json }));
  const index = readLayouts(list, [...bodies, { ID: '3', json: '{"page"' }]);
  expect(index.all.map(({ ID, lCounter, pCounter }) => [ID, lCounter, pCounter])).toEqual([
    ['2', 1, 1],
    ['1', 1, 1],
  ]);
});

describe('search', () => {
  const index = new LayoutIndex([
    layout('LL', 'LL'),
    layout('LP', 'LP', { isDefault: false }),
    layout('any', 'LL', { isUniversal: true, isDefault: false }),
  ]);
  it.each([
    ['finds layouts for the same mix, and for any mix', { landscape: 1, portrait: 1 }, ['LP', 'any']],
    ['finds a default layout of another mix if necessary', { defaultOnly: true, orElse: 'same-count' }, ['LL']],
    ['finds nothing if only the same mix is allowed', { landscape: 0, portrait: 2, orElse: 'nothing' }, []],
    ['finds nothing for too many photos', { landscape: 3, portrait: 0, orElse: 'same-count' }, []],
  ] as const)('%s', (_, search, expected) => {
    // Each row overrides this search for one landscape and one portrait photo. With `defaultOnly`,
    // 'LP' and 'any' drop out, and 'same-count' then lets in 'LL', which also holds two photos.
    // For three photos there is no layout of that count.
    const found = searchLayouts(index, { type: 'page', landscape: 1, portrait: 1, ...search });
    expect(found.map(({ ID }) => ID)).toEqual(expected);
  });
});

// The layout's page is 21 wide with 0.3 around it, so the fold lies at 21.3. On the right page,
// positions shift by 21: x 2.3 becomes 23.3. A slot at x 0 would start at 21 and is cut at the
// fold, which leaves 21.3 of its 21.6.
it.each([
  ['ends a slot on the left page at the fold', 'left', 0, 21.6, 0, 21.3],
  ['starts a slot on the right page at the fold', 'right', 0, 21.6, 21.3, 21.3],
  ['keeps a slot inside the page', 'right', 2.3, 10, 23.3, 10],
] as const)('%s', (_, side, x, w, left, width) => {
  const body = layout('1', '', { elements: [element('image', x, 0, w, 21.6)] });
  const { page, project } = place([]);
  const [slot] = slotsOn(body, page, side, project, product);
  expect(slot!.left).toBeCloseTo(left, 2);
  expect(slot!.width).toBeCloseTo(width, 2);
  expect(slot!.height).toBeCloseTo(21.6, 2);
});

it('starts a cover layout at the edge of the spine, whatever its thickness', () => {
  // This layout has a spine of 1.2, and its full width is 42.8 + 1.2 + 2 × 1.5 = 47. The spine
  // ends at 23.5 + 0.6 = 24.1, where the slot starts, and 24.1 + 22.9 reaches the outer edge at
  // 47.
  const page = { w: 42.8, h: 21.8, b: 1.5, s: 1.2 } as Layout['page'];
  const front = layout('1', '', { page, elements: [element('image', 24.1, 0, 22.9, 24.8)] });
  const { project } = place([]);
  const cover = project.pages[0]!;
  const [slot] = slotsOn(front, cover, 'right', project, product);
  // The spine of the test product is 0.9 cm thick.
  expect(slot!.left).toBeCloseTo(cover.width / 2 + 0.45, 5);
  // The outer edge is checked too: a slot that was moved to the spine but kept its width could
  // pass the check above and still miss the edge of the cover.
  expect(slot!.left + slot!.width).toBeCloseTo(cover.width, 5);
});

// The expected array has one entry for each slot, the index of its photo: slots P, L and photos L,
// P give [1, 0]. A slot without a photo holds undefined.
it.each([
  ['gives each photo a slot of its orientation', ['P', 'L'], ['L', 'P'], [1, 0]],
  ['gives the slot that is left to the next photo in order', ['P', 'L'], ['L', 'L'], [0, 1]],
  ['keeps the order in slots of one orientation', ['L', 'L'], ['P', 'L'], [0, 1]],
  ['leaves the least suitable slot empty', ['P', 'L'], ['L'], [undefined, 0]],
])('%s', (_, slots, photos, expected) => {
  const sized = (letters: string[]) =>
    letters.map((letter) => (letter === 'L' ? { width: 3, height: 2 } : { width: 2, height: 3 }));
  expect(matchPhotos(sized(slots), sized(photos))).toEqual(expected);
});

// Each row lists its boxes in reading order, as left, top, width and height. A top of 0.5 still
// belongs to the row at 0. The high photo on the right comes after both photos of the left column,
// although it starts at the top.
it.each([
  ['rows', [0, 0, 4, 3], [5, 0.5, 4, 3], [0, 4, 9, 3]],
  ['columns beside a high photo', [0, 0, 4, 3], [0, 4, 4, 3], [5, 0, 4, 7]],
  ['photos that lie on top of each other', [3, 0, 5, 5], [0, 1, 5, 5], [1, 2, 5, 5]],
])('reads %s', (_, ...boxes) => {
  const holders = boxes.map(([left, top, width, height]) => testHolder({ left, top, width, height }));
  // The holders go in reversed, so a sort that changes nothing would fail.
  expect(sortImageObjects(holders.toReversed())).toEqual(holders);
});

describe('changing the layout', () => {
  it('puts photos into the slots that the customer chose', () => {
    const start = place([filled('PHOTO_1')]);
    // `chosen` has one entry for each slot, and undefined leaves that slot empty. PHOTO_1 isn't
    // among the chosen photos, so it leaves the page.
    const { page } = changeLayout(start, layout('new', 'LPL'), { chosen: [portrait, undefined, landscape] })!;
    // An empty holder has no `currentImageName` key at all, which is why the middle entry is false
    // and not undefined.
    const holders = page.objects.map((object) => 'currentImageName' in object && object.currentImageName);
    expect(holders).toEqual(['PHOTO_P', false, 'PHOTO_L']);
  });

  it('keeps the look of photos, the other side and written texts, and removes empty texts', () => {
    const [other, own] = [testText('Norwegen'), testText('', { pt: 'Text' })];
    const photo = filled('PHOTO_1', { stroke: '#fff', borderWidth: 4, maskImage: 'heart_L.png' });
    // A left of 30 lies beyond the fold at 21.3, so this photo belongs to the right side.
    const across = filled('PHOTO_2', { left: 30 });
    const start = place([photo, across, testHolder(), other, own]);
    const { page } = changeLayout(start, layout('new', 'PL'))!;
    expect(named(page)).toEqual(['PHOTO_1', 'PHOTO_2']);
    expect(page.objects).toContain(across);
    expect(page.objects.at(-1)).toBe(other);
    expect(page.objects).not.toContain(own);
    // Two slots and one photo leave one empty holder. The empty holder from before doesn't add a
    // second one.
    expect(contentOf({ ...start, page }).emptyHolders).toHaveLength(1);
    // The photo keeps its `elementId` while it takes over the box of the slot; the L slot of 'PL'
    // is 2 wide.
    const moved = page.objects.find((each) => each.elementId === photo.elementId) as Photo;
    expect(moved).toMatchObject({ stroke: '#fff', borderWidth: 4, width: expect.closeTo(2, 1) });
    expect(page).toMatchObject({ leftLayoutId: 'new' });
    expect(page.rightLayoutId).toBeUndefined();
  });

  it('refuses a layout with too few slots', () => {
    // One slot can't hold two photos. The result is undefined and not a page that has lost a
    // photo, so a caller has to check it.
    expect(changeLayout(place([filled('PHOTO_1'), filled('PHOTO_2')]), layout('1', 'L'))).toBeUndefined();
  });

  it.each([
    ['moves a single text to its place', 1, 1, undefined],
    ['leaves a text of three lines where it is', 1, 3, 'TEXT_MORE_THEN_TWO_LINE'],
    ['leaves two texts where they are', 2, 1, 'MORE_THEN_ONE_TEXT'],
  ])('%s', (_, count, lines, warning) => {
    // 72 points are an inch of 2.54 cm, so the letters are 1 cm high and the measured line of 1.2
    // fits them.
    const texts = Array.from({ length: count }, () => testText('Norwegen', { fontSize: 72 / 2.54 }));
    const body = layout('1', 'LT', { textCount: 1 });
    const start = place(texts);
    // The place for text is 4 high and starts at 15. One line is centred in it: (4 − 1.2) / 2 =
    // 1.4 below its top. Three lines need 3.6, less than 4, and still the text stays where it was.
    const changed = changeLayout(start, body, { measure: ({ width }) => ({ width, height: lines * 1.2 }) })!;
    expect(changed.warning).toBe(warning);
    const [text] = contentOf({ ...start, page: changed.page }).texts;
    if (warning) expect(text).toBe(texts[0]);
    else expect(text).toMatchObject({ width: expect.closeTo(10, 1), top: expect.closeTo(15 + 1.4, 1) });
    // A place that received the text is no longer free; after a warning it still is.
    expect(freeTextSlots({ ...start, page: changed.page }, body)).toHaveLength(warning ? 1 : 0);
  });

  it('offers no place for a new text where a long one lies', () => {
    const body = layout('1', 'LT', { textCount: 1 });
    // The place starts at 15. From a top of 8, a height of 6 ends at 14, above it, but a height of
    // 10 reaches 18, into it.
    const free = [6, 10].map(
      (height) => freeTextSlots(place([testText('Liebe Oma', { top: 8, height })]), body).length,
    );
    expect(free).toEqual([1, 0]);
  });

  it.each([
    ['in its place for text', [element('image', 0, 0, 21.6, 14), element('text', 1, 15, 10, 4)], 15],
    ['beside the photos', [element('image', 0, 0, 21.6, 12)], 12.4],
    ['where the photos make room', [element('image', 0, 0, 21.6, 21.6)], 20],
  ])('keeps a body text readable: %s', (_, elements, top) => {
    // At left 11 and top 1 the text starts inside the area of the photo in all three rows, so it
    // would be covered if nothing moved.
    const text = testText('Am Meer', { textType: 'body', boxFill: 'transparent', left: 11, top: 1, width: 9 });
    const start = place([filled('PHOTO_1'), text]);
    const { page } = changeLayout(start, layout('1', 'L', { elements }))!;
    const [photo, body] = page.objects as [Photo, Text];
    expect(overlapOf(photo, body)).toBeUndefined();
    // With 0 digits, a difference of less than 0.5 passes.
    expect(body.top).toBeCloseTo(top, 0);
    // The photo may give up height for the text, but not about half of it: in the last row it
    // starts from 21.6.
    expect(photo.height).toBeGreaterThan(11);
  });

  it.each([
    ['in its place for text, if that has room', 'Am Meer', 4, 1],
    ['in place of a photo otherwise', 'Am Meer '.repeat(99), 1, 0],
  ])('puts a body text %s', (_, words, height, empty) => {
    const text = testText(words, { textType: 'body', boxFill: 'transparent' });
    const start = place([filled('PHOTO_1'), text]);
    // There are two places for photos and only one photo. A short text goes into its own place, so
    // one holder stays empty. The 792 characters of the long one don't fit a height of 1, so it
    // takes the second photo place and none is left.
    const elements = [element('image', 1, 1, 9, 6), element('image', 11, 1, 9, 6), element('text', 1, 15, 10, height)];
    const { page } = changeLayout(start, layout('2', 'LL', { elements }), { keepsPhotoPlaces: true })!;
    expect(contentOf({ ...start, page }).emptyHolders).toHaveLength(empty);
  });

  it('fits a boxed text into its place, and leaves a sticky note alone', () => {
    const note = testText('Danke!', { boxFill: '#fff59d', textType: 'stickyNote' });
    const start = place([testText('Norwegen', { boxFill: 'transparent' }), note]);
    // The text itself serves as its measured size, as it has a width and a height. The boxed text
    // gets the full 10 × 4 of its place, and the note doesn't count as a second text, or there
    // would be a warning.
    const { page, warning } = changeLayout(start, layout('1', 'LT', { textCount: 1 }), { measure: (text) => text })!;
    const [text, after] = contentOf({ ...start, page }).texts;
    expect([text, after, warning]).toEqual([
      expect.objectContaining({ width: expect.closeTo(10, 1), height: expect.closeTo(4, 1) }),
      note,
      undefined,
    ]);
  });
});

describe('adding a photo to a side', () => {
  const automatic = { layouts: new LayoutIndex([layout('L', 'L'), layout('LP', 'LP')]), random: () => 0 };

  it('fills the empty holder of its shape, from the top', () => {
    const [wide, high, low] = [{ top: 5 }, { width: 2, top: 9 }, { width: 2, top: 15 }].map(testHolder) as [
      Photo,
      Photo,
      Photo,
    ];
    // `low` is the first object but the lowest on the page, so its place in the list can't be what
    // decides between the two narrow holders.
    const start = place([low, wide, high]);
    const { emptyHolders } = contentOf(start);
    expect([chooseHolder(emptyHolders, portrait), chooseHolder(emptyHolders, landscape)]).toEqual([high, wide]);
    expect(contentOf({ ...start, side: 'right' }).emptyHolders).toEqual([]);
    const page = addWithAutoLayout(start, [landscape, portrait], automatic);
    // The objects keep their order: `low` stays empty, then come `wide` and `high`.
    expect(page.objects.map((each) => (each as Photo).currentImageName)).toEqual([undefined, 'PHOTO_L', 'PHOTO_P']);
  });

  it.each([
    ['a layout is replaced by one for the photo’s shape', '1', 'L'],
    ['a template stays where it is', '', ''],
  ])('on a page with a template, the only holder from %s', (_, leftLayoutId, after) => {
    // Both holders are narrow and the new photo is wide, so neither suits it. With a layout id,
    // the side changes to 'L', which has one place; with an empty id both holders stay.
    const start = place([testHolder({ width: 2 }), testHolder({ width: 2, top: 9 })]);
    const page = { ...start.page, idPageId: 'Casa', leftLayoutId };
    const added = addWithAutoLayout({ ...start, page }, [landscape], { ...automatic, isExact: true });
    expect([added.leftLayoutId, added.objects.length]).toEqual([after, after ? 1 : 2]);
  });

  it('changes the layout, or makes a grid when no layout has enough slots', () => {
    const one = addWithAutoLayout(place([filled('PHOTO_1')]), [portrait], automatic);
    expect([one.leftLayoutId, named(one)]).toEqual(['LP', ['PHOTO_1', 'PHOTO_P']]);
    // The page from the first step goes in again, so there are now three photos for layouts with
    // two places at most. The grid leaves an empty layout id.
    const two = addWithAutoLayout({ ...place([]), page: one }, [landscape], automatic);
    expect([two.leftLayoutId, named(two)]).toEqual(['', ['PHOTO_1', 'PHOTO_L', 'PHOTO_P']]);
  });

  it.each([
    ['cuts off nobody in the photo that is there already', [0.05, 0.85], 'whole'],
    ['shows the photos larger if nobody is at their sides', [0.45, 0.5], 'squares'],
  ])('%s', (_, heads, expected) => {
    const slots = (elements: readonly LayoutElement[]) => ({ lCounter: 2, photoCount: 2, elements });
    const squares = slots([0, 10.5].map((x) => element('image', x + 0.3, 5, 10, 10)));
    const whole = slots([1, 8].map((y) => element('image', 6, y, 9, 6)));
    const layouts = new LayoutIndex([layout('squares', '', squares), layout('whole', '', whole)]);
    // A photo of 6 × 4 shows two thirds of its width in a square. Heads from 0.05 to 0.9 need 0.85
    // of it, so one would be cut off, and the slots of 9 × 6, which show all of the photo, win.
    // Heads from 0.45 to 0.55 fit into the larger squares.
    const faces = heads.map((left) => ({ left, top: 0.4, width: 0.05, height: 0.08 }));
    const recordOf = (image: string) => testPhoto(image, { analysis: { faces } });
    const page = addWithAutoLayout(place([filled('PHOTO_1')]), [landscape], { ...automatic, layouts, recordOf });
    expect(page.leftLayoutId).toBe(expected);
  });
});

it('arranges five photos in a grid of three columns and two rows', () => {
  const boxes = collage(
    Array.from({ length: 5 }, () => ({ width: 3, height: 2 })),
    { left: 0, top: 0, width: 20, height: 10 },
    { gap: 1, photos: 'fill' },
  );
  // The gap also runs along the edges. Columns are (20 − 4) / 3 = 5.33 wide and start at 1, 7.33
  // and 13.67; rows are (10 − 3) / 2 = 3.5 high and start at 1 and 5.5. Tops are rounded to halves
  // to keep that 5.5.
  expect(boxes.map(({ left, top }) => [Math.round(left), Math.round(top * 2) / 2])).toEqual([
    [1, 1],
    [7, 1],
    [14, 1],
    [1, 5.5],
    [7, 5.5],
  ]);
});

it('puts three photos in a row above the months of a year', () => {
  const year = testProduct('YEARCALENDAR');
  const page = testPage(year, 0, []);
  const months = newMonthGrid('', { left: 0, top: page.height / 3, width: page.width, height: (2 * page.height) / 3 });
  const pages = [{ ...page, objects: [months] }];
  const on = { project: { pages, photos: [], orientation: 'portrait' }, product: year, page: pages[0]!, side: 'left' };
  // The months stay the first object on the page, so the photos come after them.
  const photos = asCollage(on as Place, [landscape, landscape, landscape]).objects.slice(1);
  expect(new Set(photos.map(({ top }) => top)).size).toBe(1);
  expect(photos.every(({ top, height }) => top + height < months.top)).toBe(true);
});

it.each([
  ['a photo is added', (at: Place) => addWithAutoLayout(at, [landscape], { layouts: new LayoutIndex(two), random })],
  ['a layout is chosen', (at: Place) => changeLayout(at, two[0]!, { add: [landscape] })!.page],
  ['no layout has enough places', (at: Place) => asCollage(at, [landscape, portrait])],
])('keeps a locked photo, and puts the others beside it, when %s', (_, change) => {
  // The photo lies across the second slot of `two`, which runs from 11 to 21, so no change can use
  // that slot as it is.
  const locked = filled('LOCKED', { left: 3, top: 12, width: 9, height: 6, angle: 12, isLocked: true });
  const { objects } = change(place([filled('OTHER'), locked]));
  const others = objects.filter((object) => object !== locked);
  expect(objects).toContain(locked);
  // Without this check, a page that lost its other photos would pass the next one.
  expect(others.length).toBeGreaterThan(1);
  // Turned by 12 degrees, 9 × 6 takes up about 10.1 × 7.7, so its unturned box would miss an
  // overlap near the corners.
  expect(others.filter((other) => overlapOf(other, boundsOf(locked)))).toEqual([]);
});

it('offers no layouts for halves glued to the cover, nor for the back of a cover with a window', () => {
  const { project } = place([]);
  expect(sidesOf(project, project.pages[0]!, testProduct('ALBUMBOOK-PRO-LINE'))).toEqual(['right']);
  // The first inner page offers only its right side and the last one only its left; the sides that
  // are left out are the ones next to the cover.
  expect(project.pages.map((page) => sidesOf(project, page, product))).toEqual([
    ['left', 'right'],
    ['right'],
    ['left', 'right'],
    ['left'],
  ]);
});

// The image is 8 high and was shown from 1 downwards. In a place of height 4 the middle would
// start at 2, but the crop stays at 1. A height of 5 shows more than before, so the crop is
// centred: (8 − 5) / 2 = 1.5.
it.each([
  ['the same part, with the head in it', 4, 1],
  ['the middle, if the place is higher', 5, 1.5],
])('crops a photo for its new place: %s', (_, height, cropY) => {
  const photo = testHolder({ currentImageName: 'P', imageWidth: 6, imageHeight: 8, cropX: 0, cropY: 1 });
  expect(putInto(testHolder({ left: 9, height }), photo)).toMatchObject({ left: 9, height, cropX: 0, cropY });
});
