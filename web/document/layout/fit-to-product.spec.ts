/*
 * Checks how the objects on a page move and scale when a product changes its size, bleed or
 * orientation. Test helpers build a project for one product, `fitToProduct` or `rotateProduct`
 * converts it, and the assertions read the converted pages. Page sizes and positions include the
 * bleed, so a card 10 wide with a bleed of 0.5 has a page 11 wide. In the photo books, `pages[0]`
 * is the cover and `pages[1]` a spread with the fold at half its width. Several tests also convert
 * back, because the former format has to restore the former place and size.
 */
import { expect, it } from 'vitest';
import { boundsOf, turned } from '../placement/bounds';
import type { Page, PageObject, Photo, Text } from '../project';
import { newClipart } from '../templates';
import { testBackground, testHolder, testPage, testProduct, testProject, testText } from '../testing';
import { fitToProduct, rotateProduct } from './fit-to-product';

const small = testProduct('CARD-SINGLE', { width: 10, height: 10, bleed: 0.5 });
const card = (...objects: PageObject[]) => testProject(small, objects);
/**
 * Passes `small` as the former product, so only the given changes can cause a conversion.
 */
const converted = (object: PageObject, changes: Partial<typeof small>) =>
  fitToProduct(card(object), { ...small, ...changes }, small).pages[0]!;

const box = { left: 2.5, top: 2.5, width: 4, height: 2 };
const titled = { textType: 'heading', boxFill: 'transparent' };
const photo = { currentImageName: 'PHOTO_1', imageWidth: 4, imageHeight: 4, cropX: 0, cropY: 1 };

// At double width, the left edge goes from 2.5 to 0.5 + 2 × 2 = 4.5. The picture has to grow to 8
// × 8 to cover its holder, and a `cropY` of 3 keeps its middle in view. The font size 21 × 1.5 =
// 31.5 becomes 31, and the text's width follows that rounded size instead of the factor 1.5, or
// lines could break elsewhere.
it.each<[string, PageObject, Partial<typeof small>, Partial<PageObject>]>([
  [
    'a photo stretches with its page',
    testHolder({ ...box, ...photo }),
    { width: 20 },
    { left: 4.5, width: 8, height: 2 },
  ],
  [
    'its picture still covers it',
    testHolder({ ...box, ...photo }),
    { width: 20 },
    { imageWidth: 8, cropX: 0, cropY: 3 },
  ],
  [
    'a text grows with the page and keeps its line breaks',
    testText('A', { ...box, fontSize: 21 }),
    { width: 15, height: 15 },
    { left: 3.5, width: (4 * 31) / 21, fontSize: 31 },
  ],
  [
    'and so do its larger letters',
    testText('AB', { fontSize: 20, styles: { 0: { 1: { fontSize: 30 } } } }),
    { width: 15, height: 15 },
    { styles: { 0: { 1: { fontSize: 45 } } } },
  ],
  ['a wider bleed moves all', testText('A', box), { bleed: 1 }, { left: 3, top: 3, width: 4 }],
])('%s', (_, object, changes, expected) => {
  expect(converted(object, changes).objects[0]).toMatchObject(expected);
});

it('makes a background cover the whole new page', () => {
  const background = testBackground(testPage(small, 0), { imageWidth: 11, imageHeight: 11, cropX: 0, cropY: 0 });
  const { objects, width } = converted(background, { width: 20, height: 15 });
  // The square picture has to be 21 wide to cover the page, so it is 21 high as well and loses 5
  // of its height.
  expect([width, objects[0]]).toEqual([
    21,
    expect.objectContaining({ width: 21, height: 16, imageWidth: 21, cropX: 0 }),
  ]);
});

// The page's height goes from 28.6 to 21.6. A footer moves up by these 7, from 25.6 to 18.6, and
// keeps its height and font size.
it.each([
  ['heading', 0, 0],
  ['footer', 25.6, 18.6],
])('keeps a %s at the edge of its page in every format, and the photos beside it', (textType, top, expected) => {
  const upright = testProduct('PHOTOBOOK', { width: 21, height: 28 });
  // `textType` has to come after `titled`, which would otherwise turn the footer into a heading.
  const band = testText('4. Mai', { ...{ left: 0, top, width: 21.3, height: 3 }, ...titled, textType, fontSize: 24 });
  const between = testHolder({ left: 3, top: 3, width: 15, height: 22.6 });
  const project = testProject(upright, [], [band, between]);
  const { pages } = fitToProduct(project, { ...upright, width: 28, height: 21 }, upright);
  const [text, photo] = pages[1]!.objects as [Text, Photo];
  expect(text).toMatchObject({ left: 0, top: expect.closeTo(expected), width: 28.3, height: 3, fontSize: 24 });
  // The photo touches the band before and after. Under a heading, `expected` is 0, so the fallback
  // 3 is the heading's lower edge. Above a footer, the photo's bottom has to meet the footer's new
  // top.
  expect(textType === 'heading' ? photo.top : photo.top + photo.height).toBeCloseTo(expected || 3);
});

/** Stickers at the edges of the left page, across the fold and beyond the trim edge, and photos turned by their handle. */
it.each<[string, Partial<PageObject>]>([
  ['at the outer edge', { left: 0.3, top: 8 }],
  ['in the upper corner beside the fold', { left: 20.3, top: 0.3 }],
  ['in the lower corner', { left: 0.3, top: 13.3 }],
  ['across the fold', { left: 25, top: 5 }],
  ['partly cut off', { left: -2, top: 5 }],
  ['larger than a page', { left: 10, top: 5, width: 30, height: 12 }],
  ['tilted', { left: 19.5, top: 9, angle: 20 }],
])('a sticker keeps its shape and its place at the edges in another format, and returns from there: %s', (_, place) => {
  // Between these formats the width changes by 3/4 and the height by 4/3. The scale is the root of
  // their product, here 1, so the stickers keep even their size.
  const wide = testProduct('PHOTOBOOK', { width: 28, height: 21, bleed: 0.3 });
  const high = { ...wide, width: 21, height: 28 };
  const sticker = { ...newClipart('house', { left: 0, top: 0, width: 8, height: 8 }), ...place } as PageObject;
  const project = testProject(wide, [], [sticker]);
  const converted = fitToProduct(project, high, wide);
  // Tells on which side of each trim edge and of the fold the sticker lies, so that both formats
  // can be compared without their lengths.
  const sides = ({ pages }: typeof project) => {
    const [, { width, height, objects }] = pages as [Page, Page];
    const box = boundsOf(objects[0]!);
    const [right, bottom] = [box.left + box.width, box.top + box.height];
    const lines = [box.left - 0.3, width - 0.3 - right, box.top - 0.3, height - 0.3 - bottom];
    // The product is negative only if the fold lies between the sticker's edges: from 25 to 33
    // with the fold at 28.3, it is 3.3 × -4.7. The tolerance counts touching a line as not
    // crossing it.
    return [...lines, (width / 2 - box.left) * (width / 2 - right)].map((each) => each > -1e-6);
  };
  expect(sides(converted)).toEqual(sides(project));
  const [{ width, height }] = converted.pages[1]!.objects as [PageObject];
  expect(width / height).toBeCloseTo(sticker.width / sticker.height);
  const [back] = fitToProduct(converted, wide, high).pages[1]!.objects;
  for (const side of ['left', 'top', 'width', 'height'] as const) expect(back![side]).toBeCloseTo(sticker[side]);
});

it('converts a photo that was turned by its handle like others, with its distance from the heading', () => {
  const high = testProduct('PHOTOBOOK', { width: 21, height: 28, bleed: 0.3 });
  const wide = { ...high, width: 28, height: 21 };
  const heading = testText('4. Mai', { left: 0, top: 0, width: 21.3, height: 3, ...titled, textType: 'heading' });
  const turned = testHolder({
    ...photo,
    imageWidth: 12,
    imageHeight: 10,
    left: 1,
    top: 6,
    width: 12,
    height: 8,
    angle: 90,
  });
  const project = testProject(high, [], [heading, turned]);
  const converted = fitToProduct(project, wide, high);
  // An unturned photo with the same outline, 8 wide and 12 high at 3, 4. Both have to end up with
  // equal bounds.
  const upright = { ...turned, ...boundsOf(turned), angle: 0 };
  const [like, now] = [upright, turned].map((each) => {
    const { pages } = fitToProduct(testProject(high, [], [heading, each]), wide, high);
    return boundsOf(pages[1]!.objects[1]!);
  });
  for (const side of ['left', 'top', 'width', 'height'] as const) expect(now![side]).toBeCloseTo(like![side]);
  expect(now!.top).toBeGreaterThan(3);
  expect(fitToProduct(converted, high, wide).pages[1]!.objects[1]).toMatchObject({
    left: expect.closeTo(1),
    top: expect.closeTo(6),
    width: expect.closeTo(12),
    cropY: expect.closeTo(1),
  });
});

it.each([
  ['upside down', { left: 21.3, top: 0, width: 21.3, height: 21.6, angle: 180 }],
  ['with a straightened horizon', { left: -1.1, top: -2, width: 44.8, height: 25.6, angle: 5 }],
])('a photo that covers its page %s still does in another format', (_, place) => {
  const square = testProduct('PHOTOBOOK', { bleed: 0.3 });
  const project = testProject(square, [], [testHolder({ ...photo, ...place })]);
  for (const size of [
    { width: 28, height: 21 },
    { width: 21, height: 28 },
  ]) {
    const [, { width, height, objects }] = fitToProduct(project, { ...square, ...size }, square).pages as [Page, Page];
    const [{ left, top, ...box }] = objects as [PageObject];
    // The corners of the right page, which both photos cover at first. The tilted one covers the
    // left page too.
    for (const corner of [
      { x: width, y: 0 },
      { x: width, y: height },
      { x: width / 2, y: 0 },
    ]) {
      // A photo turns about its centre, so the corner is measured from there and turned back by
      // the photo's angle. Then it can be compared with half the width and height.
      const from = { x: corner.x - left - box.width / 2, y: corner.y - top - box.height / 2 };
      const { x, y } = turned(from, -place.angle);
      expect([Math.abs(x) <= box.width / 2 + 0.01, Math.abs(y) <= box.height / 2 + 0.01]).toEqual([true, true]);
    }
  }
});

/**
 * `canTurn` needs both: a single page and the setting.
 */
const turning = { minPage: 1, settings: { isOrientationAllowed: true } };

it.each([
  ['stays turned if the product can be turned', turning, [11, 16]],
  ['gets the shape of a product that can’t be turned', {}, [16, 11]],
])('an upright page %s', (_, settings, [width, height]) => {
  // The page is upright while the product's own page is 16 × 11. Only a product that can be turned
  // accepts the swapped sides and leaves the page alone.
  const upright = { ...card(), pages: [{ ...testPage(small, 0), width: 11, height: 16 }] };
  const { pages } = fitToProduct(upright, { ...small, width: 15, ...settings });
  expect(pages).toMatchObject([{ width, height }]);
});

it('if only the spine became thinner, the front of the cover moves with it and keeps its size', () => {
  const book = testProduct('PHOTOBOOK');
  const { pages } = testProject(book, [testHolder({ left: 30, width: 6 })], []);
  // Only the cover gets wider, by 1. That is below `SPINES`, so `convertPage` doesn't stretch it,
  // and the shift from 30 to 29 is left to `fitCover`.
  const thicker = {
    ...testProject(book),
    pages: pages.map((page, at) => (at ? page : { ...page, width: page.width + 1 })),
  };
  expect(fitToProduct(thicker, book).pages[0]!.objects).toMatchObject([{ left: 29, width: 6 }]);
});

it('makes the front of a calendar as wide as its months', () => {
  const calendar = testProduct('WALLCALENDAR');
  const { pages } = fitToProduct(testProject(calendar, [], []), { ...calendar, width: 23 });
  // 23 plus a bleed of 0.3 on both sides. A single value in the set means that no page kept
  // another width.
  expect(new Set(pages.map(({ width }) => width))).toEqual(new Set([23.6]));
});

it('keeps the lines of a title on a turned picture, in an available font size', () => {
  const settings = { fontSizeValues: '12,40,60,72,90' };
  const canvas = testProduct('CANVAS', { width: 60, height: 40, bleed: 0, settings });
  const title = testText('Sommer in Norwegen', { left: 6, top: 5, width: 48, height: 4, fontSize: 90 });
  const turned = rotateProduct(testProject(canvas, [title]), canvas);
  // The width shrinks from 60 to 40, so 90 × 2/3 gives 60, which is available, and the text's
  // width follows from 48 to 32.
  expect(turned.pages[0]!.objects[0]).toMatchObject({ left: 4, width: 32, fontSize: 60 });
  expect(rotateProduct(turned, canvas).pages[0]!.objects[0]).toMatchObject({ left: 6, width: 48, fontSize: 90 });
});

// The first text would get 32 × 1.5 = 48, which isn't available. Turning back starts from the
// remembered 48 and gives 32 again, whereas the available 40 would give 26.7. The second wants 90
// but is limited to 60 × 2/3 = 40 on the lower page, and returns to 60 from the 90. The third runs
// up at 60 degrees, so the larger share of width and height decides its scale.
it.each([
  ['a font size between the available ones', { height: 2, fontSize: 32 }],
  ['a text that would fill the lower page', { height: 18, fontSize: 60 }],
  ['a rotated text', { height: 2, fontSize: 32, angle: 60 }],
])('turning a wall picture there and back changes nothing: %s', (_, more) => {
  const settings = { fontSizeValues: '12,20,24,28,32,36,40,60,72,90' };
  const canvas = testProduct('CANVAS', { width: 40, height: 60, bleed: 2, settings });
  const project = testProject(canvas, [testText('Am Meer', { left: 6, top: 5, width: 24, ...more })]);
  const back = rotateProduct(rotateProduct(project, canvas), canvas).pages[0]!.objects[0] as Text;
  const [{ left, top, width, height, fontSize }] = project.pages[0]!.objects as [Text];
  expect([back.left, back.top, back.width, back.height]).toEqual(
    [left, top, width, height].map((each) => expect.closeTo(each)),
  );
  expect(back.fontSize).toBe(fontSize);
});

it('keeps a turned wall picture upright when it is opened again', () => {
  const canvas = testProduct('CANVAS', { width: 60, height: 40, bleed: 2, ...turning });
  const whole = { ...photo, imageWidth: 66, imageHeight: 44, cropX: 1, cropY: 0 };
  const project = testProject(canvas, [testHolder({ left: 0, top: 0, width: 64, height: 44, ...whole })]);
  const turned = rotateProduct(project, canvas);
  expect(turned).toMatchObject({ orientation: 'portrait', pages: [{ width: 44, height: 64 }] });
  expect(turned.pages[0]!.objects[0]).toMatchObject({ left: 0, top: 0, width: 44, height: 64 });
  // Has to be the same object, not an equal copy, because `isMadeFor` recognises an unchanged
  // project by identity.
  expect(fitToProduct(turned, canvas)).toBe(turned);
  // After turning back, the photo shows the same part as before.
  const [back] = rotateProduct(turned, canvas).pages;
  expect(back!.objects[0]).toMatchObject({ imageWidth: expect.closeTo(66), cropX: expect.closeTo(1) });
});
