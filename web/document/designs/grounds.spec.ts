import { expect, it } from 'vitest';
import { newBackground, newOverlay, type Side } from '../templates';
import { testHolder, testPage, testProduct } from '../testing';
import { layGround, withSameGround } from './grounds';

const page = testPage(testProduct('SOFTBOOK'), 1, [testHolder()]);
const fold = page.width / 2;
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
  const laid = sides.reduce((next, side, index) => layGround(next, background(side, String(index))), page);
  const grounds = laid.objects.filter((object) => object.elementType === 'background');
  expect(grounds.map(({ currentImageName, left, cropX }) => [currentImageName, left, cropX])).toEqual(expected);
  expect(laid.objects.at(-1)).toBe(page.objects[0]);
});

it('puts overlays above backgrounds and below photos', () => {
  const both = layGround(layGround(page, newOverlay(page, 'left', 'o')), background('right', 'b'));
  expect(both.objects.map(({ elementType }) => elementType)).toEqual(['background', 'overlay', 'image']);
});

it('copies the background of one half to all halves, and keeps the original as it is', () => {
  const photo = { ...background('left', 'photo'), owner: 'user', imageWidth: 60, imageHeight: 40, cropX: 3 } as const;
  const laid = withSameGround(layGround(page, photo), photo, ['left', 'right']);
  const [right, left] = laid.objects.filter((object) => object.elementType === 'background');
  expect(left).toBe(photo);
  expect(right).toMatchObject({ owner: 'user', currentImageName: 'photo', left: fold });
});

it.each([true, false])(
  'leaves the half that is glued to the cover white, with a picture for a spread: %s',
  (isSpread) => {
    const photo = { ...background('right', 'photo'), isSpread, imageWidth: 60, imageHeight: 40, cropX: 0 };
    const grounds = withSameGround(page, photo, ['right']).objects.filter(
      ({ elementType }) => elementType === 'background',
    );
    expect(grounds).toMatchObject([{ left: fold, width: fold }]);
  },
);
