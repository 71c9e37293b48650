/*
 * Checks how designs dress the pages of a project: raw records go through readDesigns or
 * readDesign, then applyDesign, applyTheme or applyToAll puts the result on pages whose objects
 * are compared. Several tests share one list of designs, one project and the result `themed`, all
 * made once when the module loads, so a test has to build new pages by spreading and must not
 * change the shared ones. Other tests build a design of their own, and some of them send it
 * through `placed`. The last group adds pages to a themed book and then removes the theme.
 */
import { describe, expect, it } from 'vitest';
import { addPages } from '../pages/page-changes';
import { withBorder } from '../placement/looks';
import { overlapOf } from '../placement/push-neighbours';
import { type Page, type PageObject, type Photo, SPINE_TEXT } from '../project';
import { testContext, testHolder, testPage, testPhoto, testProduct, testProject, testText } from '../testing';
import { applyDesign, applyTheme, applyToAll } from './apply-design';
import { isOrnament } from './dress-alike';
import { type Design, photosOfDesigns, readDesign, readDesigns, withOwnPhotos } from './read-design';

/**
 * A raw element in the units of the design, 2 wide and 1 high unless `more` says otherwise. The
 * spread comes last, so `more` can replace any default, including the picture size in iw and ih.
 */
const element = (type: string, x: number, more: object = {}) => ({
  type,
  x,
  y: 1,
  w: 2,
  h: 1,
  iw: 30,
  ih: 10,
  ...more,
});
/**
 * Two halves make a spread of 10 + 10 + 2 × 0.5 = 21 by 11, which is why the pages below measure
 * 42 by 22: the factor between design and page is exactly 2.
 */
const half = (...elements: object[]) => ({ w: 10, h: 10, b: 0.5, elements });
const record = (ID: string, layoutType: string, json: object, more: object = {}) => ({
  ID,
  layoutType,
  isDefault: 'Yes',
  isDesignSet: 'No',
  status: 'Active',
  json: JSON.stringify(json),
  ...more,
});

/**
 * The first three records must not reach a page: one is no default, one has JSON that cannot be
 * parsed, and one has the layout type 'set'. The order of the last two matters, because the
 * spreads take them in turn.
 */
const designs = readDesigns([
  record('other', 'spread', {}, { isDefault: 'No' }),
  { ...record('broken', 'spread', {}), json: '{' },
  record('several', 'set', { left: half(), right: half() }),
  record(
    'cover',
    'hardcover',
    { cover: { w: 21, h: 11, b: 1, elements: [element('image', 3)] } },
    { isDesignSet: 'Yes' },
  ),
  record('1', 'spread', {
    left: half(element('background', 0, { is: true, src: 'sea.jpg', w: 21, h: 11, iw: 33, ih: 11 })),
    right: half(element('clipart', 4.5, { src: 'star.png' })),
  }),
  record('2', 'spread', {
    left: half(element('text', 1, { pt: 'Ahoi', f: 'Lora-Bold', fs: 15, fc: 'ff0000' })),
    right: half(),
  }),
]);

/**
 * An empty place without a picture. Tests look for this very object, so a design that leaves it
 * alone must pass it on uncopied.
 */
const holder = {
  elementType: 'image',
  elementId: 'h',
  name: 'h',
  left: 0,
  top: 0,
  width: 1,
  height: 1,
  angle: 0,
} as const;
const page = (kind: Page['kind']): Page => ({ id: kind, kind, width: 42, height: 22, objects: [holder] });
/**
 * Three spreads for two spread designs, so that the third has to start again with the first
 * design.
 */
const project = {
  pages: [page('cover'), page('spread'), page('spread'), page('spread')],
  photos: [],
  orientation: 'square',
} as const;
const { product } = testContext('SOFTBOOK');
const themed = applyTheme(project, '101', designs, product);

it('gives the cover its design and the pages theirs in turn', () => {
  expect(themed.pages.map(({ idPageId }) => idPageId)).toEqual(['cover', '1', '2', '1']);
  expect(themed.design).toEqual({ themeId: '101' });
});

it('replaces holders only where the design has its own', () => {
  // `includes` compares by identity. Only the cover design has an image element, so the cover
  // alone loses the shared holder; its new one is the element at 3, 1 with 2 by 1, doubled to 6, 2
  // with 4 by 2.
  const holders = themed.pages.map(({ objects }) => objects.filter(({ elementType }) => elementType === 'image'));
  expect(holders.map((each) => each.includes(holder))).toEqual([false, true, true, true]);
  expect(holders[0]).toMatchObject([{ left: 6, top: 2, width: 4, height: 2 }]);
});

it('gives photos the border of the design, unless they have a mask, and takes only that border back', () => {
  const left = half(element('image', 1, { stroke: 'ffffff', strokeWidth: 3 }));
  const bordered = readDesign(record('1', 'spread', { left, right: half() }))!;
  // The third photo starts at 30, beyond the fold at 21, on the half where the design has no
  // image.
  const photos = [1, 2, 30].map((left) => ({ ...holder, left, currentImageName: 'P' }));
  photos[1] = { ...photos[1]!, ...{ maskImage: 'heart.png' } };
  const spread = { ...page('spread'), objects: photos };
  const { objects } = applyDesign({ project: { ...project, pages: [spread] }, page: spread, product }, bordered);
  const strokes = (each: readonly PageObject[]) => each.map((object) => 'stroke' in object && object.stroke);
  // `false` means that the object has no `stroke` key at all. After a border has been taken back,
  // the key is still there with the value undefined, so the two cases can be told apart below.
  expect(strokes(objects)).toEqual(['#ffffff', false, false]);

  // The next design has no border. The first design's border is removed, but the customer's own choice stays.
  const chosen = objects.map((object, index) =>
    index === 2 ? withBorder(object as Photo, { stroke: '#000000' }) : object,
  );
  const plain = readDesign(record('2', 'spread', { left: half(), right: half() }))!;
  // The page goes on with the id of the first design and the customer's border on the third photo,
  // so the next design has to tell the two borders apart.
  const next = { ...spread, idPageId: '1', layoutId: 'L', objects: chosen };
  const after = applyDesign({ project: { ...project, pages: [next] }, page: next, product }, plain);
  expect(strokes(after.objects)).toEqual([undefined, false, '#000000']);
});

it('leaves locked photos and texts as they are, and puts nothing below them', () => {
  // Nearly the place of the cover design's image, which scales to 6 to 10 across and 2 to 4 down.
  // The photo covers 7 to 11, so a new holder would lie partly below it.
  const place = { left: 7, top: 2, width: 4, height: 2 };
  const photo = { ...holder, ...place, currentImageName: 'P', isLocked: true };
  const locked = [photo, testText('Lina', { isLocked: true })];
  const after = applyTheme({ ...project, pages: [{ ...page('cover'), objects: locked }] }, 'T', designs, product);
  expect(after.pages[0]!.objects).toEqual(expect.arrayContaining(locked));
  // One image is left, the locked photo itself: the design's own holder is not added.
  expect(after.pages[0]!.objects.filter(({ elementType }) => elementType === 'image')).toEqual([photo]);
});

it('removes the mask that a design gave to a photo together with the design', () => {
  const shaped = readDesign(
    record(
      'arch',
      'hardcover',
      { cover: { w: 21, h: 11, b: 1, elements: [element('image', 3, { mask: 'arch.png' })] } },
      { isDesignSet: 'Yes' },
    ),
  )!;
  const [plain] = designs.filter(({ isForCover }) => isForCover);
  const own = {
    ...page('cover'),
    layoutId: 'L1',
    objects: [{ ...holder, currentImageName: 'P', maskImage: 'star.png' }],
  };
  // Without a second argument the page gets the plain cover design, so dress(dress(own, shaped))
  // means the arch first and the plain design after it.
  const dress = (cover: Page, design = plain!) =>
    applyDesign({ project: { ...project, pages: [cover] }, page: cover, product }, design);
  const maskOf = ({ objects }: Page) => objects.map((object) => 'maskImage' in object && object.maskImage);
  // The customer's star survives a design without a mask, but the arch replaces it. When the arch
  // goes, the star does not come back.
  expect([dress(own), dress(own, shaped), dress(dress(own, shaped))].map(maskOf)).toEqual([
    ['star.png'],
    ['arch.png'],
    [undefined],
  ]);
});

it('scales a design to another size: backgrounds cover the page, ornaments keep their shape', () => {
  const [ground, , star] = themed.pages[1]!.objects;
  // The picture of 33 by 11 doubles to 66 by 22. It is 24 wider than the page, and half of that is
  // cut off on the left, hence cropX 12. The skipped object between ground and star is the holder
  // that was kept.
  expect(ground).toMatchObject({ currentImageName: 'sea.jpg', width: 42, height: 22, imageWidth: 66, cropX: 12 });
  // 4.5 cm on the right half are 14.5 cm from the corner of the spread.
  expect(star).toMatchObject({ currentImageName: 'star.png', left: 29, top: 2, width: 4, height: 2 });
  // 'Lora-Bold' is split into family and weight, and the size of 15 doubles to 30.
  expect(themed.pages[2]!.objects[1]).toMatchObject({
    pt: 'Ahoi',
    fontFamily: 'Lora',
    fontWeight: 'bold',
    fontSize: 30,
  });
  // With a list of sizes, the computed 30 is not allowed. It lies as far from 28 as from 32, and
  // the smaller one is expected.
  const listed = { ...product, settings: { fontSizeValues: '12,24,28,32' } };
  expect(applyTheme(project, '5', designs, listed).pages[2]!.objects[1]).toMatchObject({ pt: 'Ahoi', fontSize: 28 });
});

/**
 * Applies a raw record as a design set, whatever its own isDesignSet says, to a page that stands
 * between two others. The position counts for a book whose first and last spreads have a half
 * glued to the cover.
 */
const placed = (design: object, page: Page, preview = 'SOFTBOOK') => {
  const record = { ...design, isDesignSet: 'Yes' } as Parameters<typeof readDesign>[0];
  const pages = [testPage(product, 0), page, testPage(product, 2)];
  return applyDesign({ project: { ...project, pages }, page, product: testProduct(preview) }, readDesign(record)!);
};
const photo = (name: string, more: object = {}) =>
  testHolder({ currentImageName: name, imageWidth: 9, imageHeight: 6, cropX: 0, cropY: 0, ...more });
/**
 * Backgrounds and cliparts carry a currentImageName too, so the element type has to be checked as
 * well.
 */
const namesOf = ({ objects }: Page) =>
  objects.flatMap((object) =>
    'currentImageName' in object && object.elementType === 'image' ? object.currentImageName : [],
  );

// For the first case dividePlaces needs four cuts. A place of 2 by 1 becomes two of 0.98 by 1,
// each of these becomes two of 0.98 by 0.49, and then the first of the four equal places is halved
// again. In the last case it has nothing to divide and returns the empty list.
it.each([
  ['fewer holders than photos, by dividing the largest', 1, 5, 5],
  ['more holders than photos, and leaves the others empty', 3, 2, 3],
  ['no holders, by leaving them where they are', 0, 2, 2],
])('keeps every photo in a design with %s', (_, holders, photos, places) => {
  const elements = Array.from({ length: holders }, (_each, index) => element('image', 2 * index));
  const page = testPage(
    product,
    1,
    Array.from({ length: photos }, (_each, index) => photo(`P${index}`, { maskImage: 'star.png' })),
  );
  const designed = placed(record('1', 'spread', { left: half(...elements), right: half() }), page);
  const images = designed.objects.filter(({ elementType }) => elementType === 'image');
  expect(images).toHaveLength(places);
  // Sets are compared because the order of the photos is free. The number of star masks then shows
  // that the photos keep theirs and that empty places get none.
  expect(new Set(namesOf(designed))).toEqual(new Set(page.objects.map((_each, index) => `P${index}`)));
  expect(images.filter((image) => 'maskImage' in image && image.maskImage === 'star.png')).toHaveLength(photos);
});

it('moves texts to the places of the same purpose in a design, and keeps the others readable', () => {
  const text = (text_type: string) => element('text', 1, { pt: 'Ahoi', f: 'Lora', fs: 10, fc: 'ffffff', text_type });
  const before = { ...testPage(product, 1), idPageId: 'before' };
  const objects = [
    testText('Lofoten', { textType: 'type_header_1' }),
    testText('Am Kai', { textType: 'type_header_1' }),
    testText('', { pt: 'Sample' }),
  ];
  // There is one place for a headline but two headlines on the page, and the date place has no
  // text to take.
  const design = record('1', 'spread', { left: half(text('type_header_1'), text('type_date')), right: half() });
  const texts = placed(design, { ...before, objects }).objects;
  // 'Lofoten' comes first and takes the headline place with its sample 'Ahoi'. 'Am Kai' finds none
  // left and stays, but in the colour and typeface of the design. The old empty 'Sample' is gone;
  // the last entry is the unused date place.
  expect(texts).toMatchObject([
    { text: 'Am Kai', fill: '#ffffff', fontFamily: 'Lora' },
    { text: 'Lofoten', pt: 'Ahoi' },
    { text: '', pt: 'Ahoi' },
  ]);
});

it('a text that stays on a page gets its own colour and typeface back when the theme is removed', () => {
  const text = testText('Am Kai', { textType: 'note', fill: '#9d0d15', fontFamily: 'Dosis' });
  const own = { ...project, pages: [page('spread'), { ...page('spread'), objects: [text] }] };
  const worn = applyTheme(own, '101', designs, product);
  // Without a cover the second spread wears design '2', the one with a red text. Theme '0' with an
  // empty list of designs then undresses the page.
  const [there, back] = [worn, applyTheme(worn, '0', [], product)].map(({ pages }) =>
    pages[1]!.objects.find(({ elementId }) => elementId === text.elementId),
  );
  expect(there).toMatchObject({ fill: '#ff0000', fontFamily: 'Lora' });
  // The whole object is compared, so no remembered value may be left on the text.
  expect(back).toEqual(text);
});

// The design has a headline at 4 to 5 and a second text at 5.8 to 6.8. The greeting spans 4 to 6
// and touches both, except in the last case, where it lies on the second text only. The third
// column lists the design's texts that remain.
it.each([
  ['to the next free place, instead of a sample there', {}, ['Party!'], 4.9],
  ['not at all if it is locked, and replaces the headline', { isLocked: true }, ['18 Uhr'], 4],
  ['not at all if no place is free, and replaces the headline', { height: 6, fontSize: 60 }, [], 4],
  ['not at all if only a sample is there, and replaces it', { top: 5.8, height: 1 }, ['Party!'], 5.8],
])('a greeting on the words of a card design moves %s', (_, more, left, top) => {
  const card = testProduct('CARD-SINGLE', { width: 10, height: 10, bleed: 0.5 });
  // `isPT` is true for the headline and false for the other text, and this decides which one may
  // give way to a greeting that moves.
  const text = (pt: string, y: number, isPT: boolean) =>
    element('text', 1, {
      ...{ y, w: 9, h: 1, pt, isPT, f: 'Lora', fs: 28, fc: '333333', text_type: `type_${pt}` },
      textAlign: 'center',
    });
  const json = { pages: [{ w: 10, h: 10, b: 0.5, elements: [text('Party!', 4, true), text('18 Uhr', 5.8, false)] }] };
  const greeting = testText('Alles Gute zum Geburtstag wünschen dir Anna und Lina', {
    left: 1,
    top: 4,
    width: 9,
    height: 2,
  });
  const project = testProject(card, [{ ...greeting, ...more }]);
  const design = readDesign(record('1', 'page', json, { isDesignSet: 'Yes' }))!;
  const { objects } = applyDesign({ project, page: project.pages[0]!, product: card }, design);
  const texts = objects.filter((object) => object.elementType === 'text');
  expect(texts.flatMap(({ text, pt }) => (text ? [] : pt))).toEqual(left);
  // With zero digits the tolerance is half a unit, enough to tell 4 from 4.9 without fixing the
  // exact place.
  expect(texts.find((each) => each.text)!.top).toBeCloseTo(top, 0);
});

it.each([
  ['moves to the free place below it', { h: 6 }, []],
  ['gets room from it', { h: 11 }, []],
  ['stays on one with an ornament', { h: 11 }, [element('clipart', 2, { src: 'star.png' })]],
])('a text beside a photo that a design makes larger %s', (_, size, ornaments) => {
  // The photo's new place starts at the top and reaches down to 6 or 11 of the 11 units. The words
  // begin at half the height, so 6 just covers them and leaves room below, while 11 leaves none
  // and the photo has to give way.
  const large = element('image', 0, { y: 0, w: 10, ...size });
  const design = record('1', 'spread', { left: half(large, ...ornaments), right: half() });
  const { height } = testPage(product, 2);
  const words = testText('Am Kai', { left: 3, top: height / 2, width: 5, height: 1 });
  const before = testPage(product, 2, [photo('A', { left: 1, top: 1, width: 9, height: 6 }), words]);
  const { objects } = placed(design, before);
  const [image, text] = ['image', 'text'].map((type) => objects.find(({ elementType }) => elementType === type)!);
  // Only the design with an ornament may leave the text on the photo.
  expect(!overlapOf(image!, text!)).toBe(!ornaments.length);
});

it('leaves the half that is glued to the cover empty, and crops a background to the other half', () => {
  const elements = [
    element('background', 0, { is: true, src: 'sea.jpg', w: 20, h: 10, iw: 20, ih: 10 }),
    element('image', 1),
  ];
  // The first spread of this book has its left half glued to the cover, so the image of that half
  // must vanish and only the one on the right is left.
  const design = record('1', 'spread', { left: half(...elements), right: half(element('image', 3)) });
  const [ground, ...others] = placed(design, testPage(product, 1), 'PHOTOBOOK').objects;
  const { width } = testPage(product, 1);
  // The picture is twice as wide as high and fills the whole spread. The right half therefore
  // shows it from its middle on, with a cropX of about half the page width.
  expect(ground).toMatchObject({ name: 'right-page-background', left: width / 2, width: width / 2 });
  expect(ground).toHaveProperty('cropX', expect.closeTo(width / 2, 0));
  expect(others).toHaveLength(1);
});

it.each([0, 2])('fills the front cover with a design that was drawn for a spine of %i cm', (s) => {
  // The front starts behind the spine, at 11 or 13, and ends at the right edge of the design, at
  // 22 or 24. Scaling alone would give two different results, at 11/22 and 13/24 of the width.
  const front = element('image', 11 + s, { y: 0, w: 11, h: 12 });
  const title = element('text', 13 + s, { pt: 'Ahoi', f: 'Lora-Bold', fs: 15, fc: 'ff0000' });
  const cover = { w: 22 + s, h: 12, b: 1, s, elements: [front, title] };
  const design = readDesign(record('1', 'hardcover', { cover }, { isDesignSet: 'Yes' }))!;
  const book = testProject(product, [testText('Norwegen', { name: SPINE_TEXT })], [], []);
  const [page] = book.pages;
  const { objects } = applyDesign({ project: book, page: page!, product }, design);
  const { left, width } = objects.find(({ elementType }) => elementType === 'image')!;
  // Whichever spine the design had, the photo starts 0.45 to the right of the middle of this
  // product's cover and ends at its edge.
  expect([left, left + width]).toEqual([expect.closeTo((page!.width + 0.9) / 2), expect.closeTo(page!.width)]);
  // The text on the spine matches the title.
  expect(objects.find(({ name }) => name === SPINE_TEXT)).toMatchObject({ fontFamily: 'Lora', fill: '#ff0000' });
});

it('moves the photos of a card to the sides that have places for them', () => {
  const card = testProduct('CARD-SINGLE');
  const side = (...elements: object[]) => ({ w: 10, h: 10, b: 0.3, elements });
  // Only the second side has a place. It has to take the photos of three pages, and the fourth
  // page has no side in the design at all.
  const json = { pages: [side(element('clipart', 1, { src: 'wreath.png' })), side(element('image', 1)), side()] };
  const design = readDesign(record('1', 'page', json, { isDesignSet: 'Yes' }))!;
  const pages = [[photo('A')], [photo('B')], [photo('C')], []].map((objects, index) => ({
    ...testPage(card, index, objects),
    kind: 'page' as const,
  }));
  expect(applyToAll({ ...project, pages }, design, card).pages.map(namesOf)).toEqual([
    [],
    expect.arrayContaining(['A', 'B', 'C']),
    [],
    [],
  ]);
});

it('a design brings its own photos, and takes them away again', () => {
  // `src` is the ID of a photo here, not a file name. photosOfDesigns lists such IDs, and
  // withOwnPhotos needs the matching photo before the design can show it.
  const own = element('image', 1, { cl: true, src: '7' });
  const sides = { left: half(own), right: half(element('image', 3)) };
  const design = readDesign(record('1', 'spread', sides, { isDesignSet: 'Yes' }))!;
  expect(photosOfDesigns([design])).toEqual(['7']);
  const page = testPage(product, 2, [photo('A')]);
  const on = (each: Page, worn: Design) =>
    applyDesign({ project: { ...project, pages: [each, each, each] }, page: each, product }, worn);
  const dressed = on(page, withOwnPhotos(design, [testPhoto('SEA', { ID: '7' })]));
  expect(namesOf(dressed)).toEqual(['SEA', 'A']);
  // The design is put on again without its photo. SEA must not be taken for a photo of the
  // customer, who keeps only A.
  expect(namesOf(on(dressed, design))).toEqual(['A']);
});

it('puts a single-page design of a theme on all pages of a card', () => {
  const card = testProduct('CARD-SINGLE');
  const json = { pages: [{ w: 10, h: 10, b: 0.3, elements: [] }] };
  // Two designs are offered, but the pages do not alternate between them as spreads do: each gets
  // the first.
  const both = ['1', '2'].map((id) => readDesign(record(id, 'page', json))!);
  const pages = [0, 1, 2].map((index) => ({ ...testPage(card, index), kind: 'page' as const }));
  expect(applyTheme({ ...project, pages }, '101', both, card).pages.map(({ idPageId }) => idPageId)).toEqual([
    ...['1', '1', '1'],
  ]);
});

describe('adding pages to a book with a theme', () => {
  const blank = testProject(testProduct('PHOTOBOOK'), [], [], [], [], []);
  const context = testContext('PHOTOBOOK');
  // Design '2' has no background. Without it the spreads all wear '1', and a page without a ground
  // can only be a mistake.
  const ofSea = designs.filter(({ id }) => id !== '2');
  const worn = applyTheme(blank, '101', ofSea, context.product);
  const grounds = (page: Page) => page.objects.filter(({ elementType }) => elementType === 'background');

  // Five pages become seven. At place 5 the former last spread moves inside the book, so its
  // unprinted half needs a ground as well.
  it.each([
    ['in the middle', 3],
    ['at the end, next to the half that was glued to the cover', 5],
  ])('leaves no page white %s', (_, place) => {
    const long = addPages(worn, place, 2, context);
    expect(long.pages).toHaveLength(7);
    // The cover is skipped, and so are the first and last spreads, which keep a white half.
    // Elsewhere one ground for the spread or two for its halves must add up to the page width.
    for (const page of long.pages.slice(2, -1)) {
      const covered = grounds(page).reduce((width, ground) => width + ground.width, 0);
      expect(covered).toBeCloseTo(page.width);
    }
    // Copied ornaments have new ids but must still count as part of the design, or they would
    // outlive the theme.
    const bare = applyTheme(long, '0', [], context.product);
    expect(bare.pages.flatMap(({ objects }) => objects.filter(isOrnament))).toEqual([]);
  });
});
