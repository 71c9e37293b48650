import { expect, it } from 'vitest';
import { testBackground, testHolder, testPage, testProduct, testText } from '../testing';
import { withReadableTexts } from './readable-texts';

const empty = testPage(testProduct('SOFTBOOK'), 1);
const colours = new Map([['slate.jpg', '#33393c']]);
const slate = testBackground(empty, { currentImageName: 'slate.jpg' });

it.each([
  ['dark words vanish in a dark ground', '#333333', {}, [slate], '#ffffff'],
  ['light ones stay', '#eeeeee', {}, [slate], '#eeeeee'],
  ['a light ground takes light words', '#ffffff', {}, [testBackground(empty, { fill: '#fdfbf6' })], '#1c1f22'],
  [
    'on a photo nobody knows',
    '#333333',
    {},
    [slate, testHolder({ left: 0, top: 0, width: 20, height: 20 })],
    '#333333',
  ],
  ['a box of its own is ground enough', '#333333', { boxFill: '#ffffff' }, [slate], '#333333'],
])('%s', (_, fill, more, below, expected) => {
  const page = withReadableTexts({ ...empty, objects: [...below, testText('Ahoi', { fill, ...more })] }, colours);
  expect(page.objects.at(-1)).toMatchObject({ fill: expected });
});
