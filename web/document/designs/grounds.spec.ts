/*
 * Checks how backgrounds and overlays are laid on a spread, one after the other, and what becomes
 * of those already there. layGround returns a new page, so its calls can be chained;
 * withKeptGrounds and withSameGround then bring back or repeat a background of the customer. The
 * list of objects runs from the bottom to the top, which is why many checks look at the order.
 */
import { expect, it } from 'vitest';
import { newBackground, newOverlay, type Side } from '../templates';
import { testHolder, testPage, testProduct, testProject } from '../testing';
import { layGround, withKeptGrounds, withSameGround } from './grounds';

const page = testPage(testProduct('SOFTBOOK'), 1, [testHolder()]);
const fold = page.width / 2;
/**
 * Exactly as large as the spread and uncropped, so a picture cut at the fold must start at cropX =
 * fold.
 */
const picture = { imageWidth: page.width, imageHeight: page.height, cropX: 0, cropY: 0 };
const background = (side: Side, currentImageName: string) => ({
  ...newBackground(page, side),
  ...picture,
  currentImageName,
});

it.each<[string, Side[], [string, number, number][]]>([
  ['replaces both halves by a background for the whole spread', ['left', 'right', 'spread'], [['2', 0, 0]]],
  [
    'keeps the other half of a spread’s background when one half changes',
    ['spread', 'left'],
    [
      ['1', 0, 0],
      ['0', fold, fold],
    ],
  ],
  ['replaces the background of the same half', ['right', 'right'], [['1', fold, 0]]],
])('%s', (_, sides, expected) => {
  // Each background is named after its turn: '0' is laid first. In the second case '1' takes the
  // left half from '0', which shrinks to the right half and shows its picture from the fold on.
  const laid = sides.reduce((next, side, index) => layGround(next, background(side, String(index))), page);
  const grounds = laid.objects.filter((object) => object.elementType === 'background');
  expect(grounds.map(({ currentImageName, left, cropX }) => [currentImageName, left, cropX])).toEqual(expected);
  // The holder must stay the same object and lie above the grounds.
  expect(laid.objects.at(-1)).toBe(page.objects[0]);
});

it('puts overlays above backgrounds and below photos', () => {
  // The background comes later and on the other half, yet it has to go below the overlay.
  const both = layGround(layGround(page, newOverlay(page, 'left', 'o')), background('right', 'b'));
  expect(both.objects.map(({ elementType }) => elementType)).toEqual(['background', 'overlay', 'image']);
});

it.each<[string, Side, boolean, boolean, string[], boolean?]>([
  ['a photo that fills the whole spread', 'spread', false, false, ['PHOTO_1']],
  ['a photo that fills one half, beside the new background', 'left', false, false, ['PHOTO_1', 'paper']],
  ['no photo that lies behind others', 'left', true, false, ['paper']],
  ['no photo that other pages have as their background, too', 'left', false, true, ['paper']],
  ['any background that the customer has locked', 'left', true, true, ['PHOTO_1', 'paper'], true],
])('keeps %s', (_, side, hasOthers, isEverywhere, expected, isLocked) => {
  const product = testProduct('SOFTBOOK');
  const photo = { ...background(side, 'PHOTO_1'), owner: 'user', isLocked } as const;
  const inFront = hasOthers ? [testHolder({ currentImageName: 'PHOTO_2' })] : [];
  // The photo on a further page makes it a background that pages share, which is not kept unless
  // it is locked.
  const project = testProject(product, [], [photo, ...inFront], isEverywhere ? [photo] : []);
  const former = project.pages[1]!;
  // The context holds the page as it was before the paper, because a ground for the whole spread
  // has already replaced the photo on the new page.
  const { objects } = withKeptGrounds(layGround(former, background('spread', 'paper')), {
    project,
    product,
    page: former,
  });
  const grounds = objects.filter((object) => object.elementType === 'background');
  expect(grounds.map(({ currentImageName }) => currentImageName)).toEqual(expected);
});

it('copies the background of one half to all halves, and keeps the original as it is', () => {
  const photo = { ...background('left', 'photo'), owner: 'user', imageWidth: 60, imageHeight: 40, cropX: 3 } as const;
  const laid = withSameGround(layGround(page, photo), photo, ['left', 'right']);
  // The copy lies first in the list, below the original, which must be the same object and not a
  // rebuilt one.
  const [right, left] = laid.objects.filter((object) => object.elementType === 'background');
  expect(left).toBe(photo);
  expect(right).toMatchObject({ owner: 'user', currentImageName: 'photo', left: fold });
});

it.each([true, false])(
  'leaves the half that is glued to the cover white, with a picture for a spread: %s',
  (isSpread) => {
    const photo = { ...background('right', 'photo'), isSpread, imageWidth: 60, imageHeight: 40, cropX: 0 };
    // Only the right half is asked for, so even a picture marked for the whole spread may cover no
    // more than that half.
    const grounds = withSameGround(page, photo, ['right']).objects.filter(
      ({ elementType }) => elementType === 'background',
    );
    expect(grounds).toMatchObject([{ left: fold, width: fold }]);
  },
);
