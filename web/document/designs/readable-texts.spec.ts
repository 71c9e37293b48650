import { expect, it } from 'vitest';
import type { Point } from '../project';
import { newOverlay } from '../templates';
import { testBackground, testHolder, testPage, testProduct, testText } from '../testing';
import { keepReadable, withReadableTexts } from './readable-texts';

const empty = testPage(testProduct('SOFTBOOK'), 1);
const colourOf = (file: string, at?: Point) =>
  at ? (file === 'STRIP' && at.y < 0.5 ? '#ffffff' : undefined) : { 'slate.jpg': '#33393c', NIGHT: '#101418' }[file];
const photo = (currentImageName: string) => testHolder({ left: 0, top: 0, width: 20, height: 20, currentImageName });
/** An overlay that is white in its upper half and transparent below. */
const strip = (more = {}) =>
  ({ ...newOverlay(empty, 'spread', 'STRIP'), left: 0, top: 0, width: 20, height: 20, ...more }) as const;
const petrol = testBackground(empty, { fill: '#2f5560' });
const slate = testBackground(empty, { currentImageName: 'slate.jpg' });

it.each([
  ['dark words vanish in a dark ground', '#333333', {}, [slate], '#ffffff'],
  ['new words begin in white on dark colours', '#000000', { text: '' }, [petrol], '#ffffff'],
  ['black stays where somebody has written in it', '#000000', {}, [petrol], '#000000'],
  ['light ones stay', '#eeeeee', {}, [slate], '#eeeeee'],
  ['a light ground takes light words', '#ffffff', {}, [testBackground(empty, { fill: '#fdfbf6' })], '#1c1f22'],
  ['a photo that nobody knows changes nothing', '#333333', {}, [slate, photo('NEW')], '#333333'],
  ['on a dark photo they are light', '#333333', {}, [photo('NIGHT')], '#ffffff'],
  ['an empty holder is not printed', '#333333', {}, [slate, testHolder({ width: 20, height: 20 })], '#ffffff'],
  ['a box of its own is ground enough', '#333333', { boxFill: '#ffffff' }, [slate], '#333333'],
  ['light words vanish in a light box', '#ffffff', { boxFill: '#ffffffcc' }, [slate], '#1c1f22'],
  ['a marker is nearer than the box', '#ffffff', { boxFill: '#ffffff', backgroundColor: '#333333' }, [], '#ffffff'],
  ['a box that is hardly seen is none', '#333333', { boxFill: '#8080801a' }, [slate], '#ffffff'],
  ['on a white strip they are dark', '#ffffff', {}, [slate, strip()], '#1c1f22'],
  ['where it is open they are light', '#333333', {}, [slate, strip({ flipY: true })], '#ffffff'],
  ['a real colour becomes a darker one', '#ffd400', {}, [testBackground(empty, { fill: '#f0f0f0' })], '#8e7a11'],
])('%s', (_, fill, more, below, expected) => {
  const page = withReadableTexts({ ...empty, objects: [...below, testText('Ahoi', { fill, ...more })] }, colourOf);
  expect(page.objects.at(-1)).toMatchObject({ fill: expected });
});

it.each([
  ['words that vanish in what came behind them change', '#333333', '#333333', [slate], '#ffffff'],
  ['a colour that was chosen in the same change stays', '#333333', '#34393c', [slate], '#34393c'],
])('after a change: %s', (_, former, fill, below, expected) => {
  const text = testText('Ahoi', { fill: former });
  const page = { ...empty, objects: [...below, { ...text, fill }] };
  const changed = keepReadable(page, { ...empty, objects: [text] }, colourOf);
  expect(changed.objects.at(-1)).toMatchObject({ fill: expected });
});

it('a copied text keeps the colour that the customer chose for it', () => {
  const text = testText('Ahoi', { fill: '#34393c' });
  const former = { ...empty, objects: [slate, text] };
  const page = { ...empty, objects: [slate, text, { ...text, elementId: 'copy' }] };
  expect(keepReadable(page, former, colourOf)).toBe(page);
});
