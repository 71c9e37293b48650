import { expect, it } from 'vitest';
import { testContext, testHolder, testProject } from '../testing';
import { withoutBlankSpreads } from './blank-pages';

const context = testContext('PHOTOBOOK');
const photoOn = (side: string) => testHolder({ left: side === 'left' ? 5 : 30, currentImageName: `PHOTO_${side}` });

it.each([
  ['the last one', ['right', 'left', ''], 'right left'],
  [
    'one before it, if a photo would be on the page that is glued to the cover',
    ['right', '', 'right', ''],
    'right right ',
  ],
  ['none, if all have photos', ['right', 'left', 'left'], undefined],
])('removes a blank spread from a book: %s', (_, spreads, left) => {
  const inside = spreads.map((side) => (side ? [photoOn(side)] : []));
  const shorter = withoutBlankSpreads(testProject(context.product, [], ...inside), 1, context);
  const shown = shorter?.pages.slice(1).map(({ objects }) => {
    const [photo] = objects;
    return photo ? (photo.left < 20 ? 'left' : 'right') : '';
  });
  expect(shown?.join(' ')).toBe(left);
});
