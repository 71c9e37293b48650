/*
 * Checks the geometry of pictures in their holders, from covering, fitting, panning and zooming to
 * resizing and quarter turns, and then the choice of mask files, the growth of texts and the
 * framing of faces. Most cases start from one square holder filled with a 4:3 photo. They can
 * share it because the placement functions return changed copies. Crops and picture sizes have the
 * unit of the holder, whereas heads are given as fractions of the photo.
 */
import { describe, expect, it } from 'vitest';
import type { PhotoRecord } from '../photo-record';
import { bleedOf } from '../product-rules';
import type { Photo, Text } from '../project';
import { testContext, testHolder, testPage, testPhoto, testProduct, testProject } from '../testing';
import {
  coverHolder,
  emptyHolder,
  fillHolder,
  fitHolder,
  panTo,
  refillHolder,
  resizeHolder,
  stretchPicture,
  turnPicture,
  withTextSize,
  zoomOf,
  zoomTo,
} from './placement';
import { fittingVariant, variantFile } from './shape-variants';
import { withHeadsInView, withHeadsOnPage, zoomToFaces } from './zoom-to-faces';

const size = ([width, height]: number[]) => ({ width: width!, height: height! });
const record: PhotoRecord = {
  Image: 'PHOTO_1.jpg',
  ID: '7',
  albumCode: 'a',
  imageName: 'beach.jpg',
  width: 400,
  height: 300,
  rotation: 0,
  imageDate: '',
  upload: 'done',
};
const holder: Photo = {
  elementType: 'image',
  elementId: 'h',
  name: 'image1',
  left: 10,
  top: 10,
  width: 4,
  height: 4,
  angle: 30,
  maskImage: 'heart.png',
};
/**
 * Covering 4 by 4 with 400 by 300 takes a scale of 4 / 300. The picture becomes 16/3 by 4, and
 * half of the surplus width is cut off on the left: cropX = (16/3 - 4) / 2 = 2/3. Many numbers
 * below follow from this.
 */
const filled = fillHolder(holder, record);

describe('a picture in its holder', () => {
  it.each([
    [
      'a wide photo loses its sides in a square holder',
      [300, 100],
      [100, 100],
      {},
      { imageWidth: 300, cropX: 100, cropY: 0 },
    ],
    ['a photo of the same shape loses nothing', [200, 100], [100, 50], {}, { imageWidth: 100, cropX: 0, cropY: 0 }],
    ['aligned to the lower edge', [100, 300], [100, 100], { down: 'end' }, { imageHeight: 300, cropY: 200 }],
    ['aligned to the left edge', [300, 100], [100, 100], { across: 'start' }, { cropX: 0 }],
    ['a broken file still fills its holder', [0, 0], [100, 50], {}, { imageWidth: 100, imageHeight: 50 }],
  ] as const)('covers it: %s', (_, photo, box, align, expected) => {
    // An alignment that is missing in a case becomes undefined, so that coverHolder uses its
    // default, the middle.
    const { across, down } = { across: undefined, down: undefined, ...align };
    expect(coverHolder(size([...photo]), size([...box]), across, down)).toMatchObject(expected);
  });

  it('is placed and removed, while the holder keeps its position, angle and mask', () => {
    expect(filled).toMatchObject({
      ...holder,
      currentImageName: 'PHOTO_1.jpg',
      cropX: expect.closeTo(2 / 3),
      cropY: 0,
    });
    // Turned by 90 degrees, the photo counts as 300 by 400, so its surplus is in the height and
    // nothing is cut off at the sides.
    expect(fillHolder(holder, { ...record, rotation: 90 })).toMatchObject({ rotation: 90, cropX: 0 });
    // toEqual ignores keys that are undefined, such as the cleared edits, but would report a crop
    // or picture size left behind.
    expect(emptyHolder(filled)).toEqual({ ...holder, owner: 'user', isPT: false, rotation: 0 });
  });

  it('is shown whole in a smaller holder, and fills the old one again', () => {
    // The picture of 16/3 by 4 is scaled by 3/4 to 4 by 3. The holder shrinks around its centre,
    // so its top moves by (4 - 3) / 2 to 10.5, and the old size is kept in `fillWidth` and
    // `fillHeight`.
    const whole = fitHolder(filled);
    expect(whole).toMatchObject({
      left: 10,
      top: expect.closeTo(10.5),
      width: 4,
      height: expect.closeTo(3),
      cropX: 0,
      isFitImage: true,
    });
    expect(refillHolder(whole)).toMatchObject({
      ...filled,
      cropX: expect.closeTo(2 / 3),
      imageWidth: expect.closeTo(16 / 3),
    });
    // A new photo gets the remembered 4 by 4 box, not the shrunken one.
    expect(fillHolder(whole, record)).toMatchObject({ top: 10, height: 4, isFitImage: false });
  });

  it('is zoomed around its middle and always covers its holder', () => {
    // The middle of the holder lies at (8/3, 2) in the picture. At twice the size it is at (16/3,
    // 4), and subtracting half the holder gives the crop (10/3, 2).
    const near = zoomTo(filled, 2);
    expect(zoomOf(near)).toBeCloseTo(2);
    expect(near).toMatchObject({ width: 4, cropY: expect.closeTo(2), cropX: expect.closeTo(10 / 3) });
    // A zoom below 1 would leave parts of the holder empty, so 0.3 is raised to 1. Panning has the
    // same limit: the picture is 8 high, so cropY ends at 8 - 4 = 4.
    expect(zoomOf(zoomTo(near, 0.3))).toBeCloseTo(1);
    expect(panTo(near, -5, 99)).toMatchObject({ cropX: 0, cropY: expect.closeTo(4) });
  });

  it.each([
    ['the same part in a larger holder of the same shape', 8, 8, { imageHeight: 8, cropX: 4 / 3 }],
    ['no larger than necessary in a wider holder', 6, 4, { imageWidth: 6, cropX: 0 }],
    ['a smaller part in a narrower holder', 2, 4, { imageHeight: 4, cropX: 5 / 3 }],
  ] as const)('follows a new size of its holder: %s', (_, width, height, expected) => {
    // Only a holder of the same shape scales the picture with it. For 6 by 4 the scale is 6 /
    // (16/3) = 1.125, just enough to cover the width. For 2 by 4 it stays 1, and the crop moves to
    // 8/3 - 1 = 5/3 to keep the middle.
    const next = resizeHolder(filled, width, height);
    for (const [field, value] of Object.entries(expected)) expect(next[field as 'cropX']).toBeCloseTo(value);
  });

  it('is stretched only if it is a clipart', () => {
    // stretchPicture doesn't look at the kind of element, so the caller has to choose between it
    // and resizeHolder. Here only the width doubles, which distorts the picture.
    expect(stretchPicture({ ...filled, cropX: 1 }, 8, 4)).toMatchObject({ cropX: 2, imageHeight: 4 });
  });

  it('is turned by quarters and covers its holder again', () => {
    // A quarter turn swaps the sides to 4 by 16/3, which already covers 4 by 3 without scaling.
    // The rotation is kept from 0 to 359, so -90 becomes 270.
    const turned = turnPicture({ ...filled, width: 4, height: 3 }, -90);
    expect(turned).toMatchObject({ rotation: 270, imageWidth: 4, imageHeight: expect.closeTo(16 / 3), cropX: 0 });
    expect(turnPicture(turned, 90).rotation).toBe(0);
  });
});

// The letter follows from width divided by height: 1.1 and 0.9 still count as square, and values
// beyond them give L or P. A letter already in the name is replaced, and a name without an
// extension stays as it is.
it.each([
  ['heart.png', [331, 300], 'heart_L.png'],
  ['heart_L.png', [330, 300], 'heart_S.png'],
  ['heart_S.png', [270, 300], 'heart_S.png'],
  ['a.b_S.png', [269, 300], 'a.b_P.png'],
  ['heart', [10, 300], 'heart'],
])('picks the variant of %s for a holder of %j: %s', (file, box, expected) => {
  expect(fittingVariant(file, size(box))).toBe(expected);
  expect(variantFile('', 'L')).toBe('');
});

it('a text grows from its upper left corner, even if it is turned', () => {
  const text = { left: 0, top: 0, width: 4, height: 2, angle: 90 } as Text;
  // Turned about its middle (2, 1), its own upper left corner lies at (3, -1).
  const grown = withTextSize(text, { width: 4, height: 4 });
  // The new box is 4 by 4, so its middle is 2 from each side. Seen from there, the upper left
  // corner at (-2, -2) is turned by 90 degrees to (2, -2).
  const [x, y] = [grown.left + 2, grown.top + 2];
  expect([x + 2, y - 2]).toEqual([expect.closeTo(3), expect.closeTo(-1)]);
});

// The box grows by 4. Aligned to the right, its right edge stays at 1 + 2 = -3 + 6 = 3, and
// centred text gains 2 on each side.
it.each([
  ['left', 1],
  ['center', -1],
  ['right', -3],
] as const)('extends a text beyond its box according to its alignment: %s', (textAlign, left) => {
  const text = { left: 1, top: 0, width: 2, height: 1, angle: 0, textAlign } as Text;
  expect(withTextSize(text, { width: 6, height: 1 })).toMatchObject({ left, width: 6 });
});

describe('zooming in on faces', () => {
  const head = (left: number, top: number, size = 0.05) => ({ left, top, width: size, height: size });
  const shown = fillHolder({ ...holder, width: 6, height: 4, angle: 0 }, { ...record, width: 3000, height: 2000 });

  it.each([
    ['zooms in on small faces as far as allowed', [head(0.2, 0.4)], 3000, 1.6, 0],
    ['keeps a whole group in the picture', [head(0.1, 0.4), head(0.7, 0.42)], 3000, 1.14, 0.4],
    ['leaves large faces alone', [head(0.4, 0.2, 0.3)], 3000, 1, 0],
    ['does not zoom without enough pixels', [head(0.2, 0.4)], 354, 1, 0],
    ['does not zoom without faces', [], 3000, 1, 0],
  ])('%s', (_, heads, widthPx, zoom, cropX) => {
    const closer = zoomToFaces(shown, heads, widthPx);
    expect(zoomOf(closer)).toBeCloseTo(zoom, 2);
    expect(closer.cropX).toBeCloseTo(cropX, 0);
    // A second call must return the same object, or the picture would change each time the
    // function is applied.
    expect(zoomToFaces(closer, heads, widthPx)).toBe(closer);
  });

  it('keeps heads in view, and leaves a photo alone that cuts off none', () => {
    // The picture is 6 by 9 in a holder of 6 by 4, so it can only move vertically, with cropY from
    // 0 to 5. It starts at 2.5 and shows 2.5 to 6.5. A head at 0.05 begins at 0.45 and is cut off,
    // while one at 0.45 lies between 4.05 and 4.95.
    const tall = fillHolder({ ...holder, width: 6, height: 4, angle: 0 }, { ...record, width: 2000, height: 3000 });
    expect(withHeadsInView(tall, [head(0.4, 0.05, 0.1)]).cropY).toBe(0);
    expect(withHeadsInView(tall, [head(0.4, 0.45, 0.1)])).toBe(tall);
    // A person at the edge would be cut off at the shoulder.
    const broad = fillHolder({ ...holder, width: 4, height: 4, angle: 0 }, { ...record, width: 4000, height: 2000 });
    // The picture is 8 wide and shows 2 to 6. The head itself, from 5.6 to 6, only just fits.
    expect(withHeadsInView(broad, [head(0.7, 0.4, 0.05)]).cropX).toBeGreaterThan(broad.cropX!);
    // Without the small head, the large one would be in the middle.
    expect(withHeadsInView(tall, [head(0.4, 0.1, 0.05), head(0.4, 0.35, 0.15)]).cropY).toBeCloseTo(0.9);
    // A child at the lower edge would be cut off at the legs.
    expect(withHeadsInView(tall, [head(0.4, 0.6, 0.05)]).cropY).toBeCloseTo(0.9 * 9 - 4);
  });

  it.each([
    ['a canvas', 'CANVAS', { width: 60, height: 40, bleed: 3 }, 0.17],
    ['a hard cover', 'PHOTOBOOK', {}, 0.23],
  ])('keeps heads on the front of %s instead of folding them around its edge', (_, preview, changes, top) => {
    const product = testProduct(preview, changes);
    const photo = testPhoto('PHOTO_1', { width: 3000, height: 3000, analysis: { faces: [head(0.4, top, 0.1)] } });
    const { width, height } = testPage(product, 0);
    const filled = fillHolder(testHolder({ left: 0, top: 0, width, height }), photo);
    const project = testProject(product, [filled]);
    const context = testContext(preview, { product, photo: () => photo });
    const [shown] = withHeadsOnPage(project.pages[0]!, undefined, context, project).objects as Photo[];
    // The centred crop must cut something off at the top, or there would be no room to move the
    // picture down.
    expect(filled.cropY).toBeGreaterThan(0);
    // The head has to begin below the strip of the bleed, not merely below the edge of the holder.
    expect(shown!.cropY! + bleedOf(project.pages[0]!, project, product)).toBeLessThan(top * shown!.imageHeight!);
  });

  it('finds the faces in a turned photo', () => {
    // Heads are given for the unturned photo. A quarter turn takes this one from the lower left to
    // left 1 - 0.9 - 0.05 = 0.05 and top 0.1.
    const turned = turnPicture({ ...shown, height: 6 }, 90);
    const closer = zoomToFaces(turned, [head(0.1, 0.9)], 2000);
    // What was at the lower left is at the upper left now.
    expect([closer.cropX, closer.cropY]).toEqual([0, 0]);
  });
});
