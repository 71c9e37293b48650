import { expect, it } from 'vitest';
import type { Page, Point } from '../project';
import { newOverlay } from '../templates';
import { testBackground, testHolder, testPage, testProduct, testText } from '../testing';
import { keepReadable, readableAfterAll, withReadableTexts } from './readable-texts';

const empty = testPage(testProduct('SOFTBOOK'), 1);
/** The ornament STRIP and the photo SKY have another colour in their upper half. */
const colourOf = (file: string, at?: Point) =>
  at
    ? { STRIP: '#ffffff', SKY: '#101418' }[at.y < 0.5 ? file : '']
    : { 'slate.jpg': '#33393c', NIGHT: '#101418', SKY: '#dddddd' }[file];
const photo = (currentImageName: string) => testHolder({ left: 0, top: 0, width: 20, height: 20, currentImageName });
/** An overlay that is white in its upper half and transparent below. */
const strip = (more = {}) =>
  ({ ...newOverlay(empty, 'spread', 'STRIP'), left: 0, top: 0, width: 20, height: 20, ...more }) as const;
const petrol = testBackground(empty, { fill: '#2f5560' });
const slate = testBackground(empty, { currentImageName: 'slate.jpg' });

it.each([
  ['lightens dark text on a dark background', '#333333', {}, [slate], '#ffffff'],
  ['starts new text in white on a dark colour', '#000000', { text: '' }, [petrol], '#ffffff'],
  ['lightens text in the default black like new text', '#000000', {}, [petrol], '#ffffff'],
  ['keeps light text on a dark background', '#eeeeee', {}, [slate], '#eeeeee'],
  ['darkens light text on a light background', '#ffffff', {}, [testBackground(empty, { fill: '#fdfbf6' })], '#1c1f22'],
  ['changes nothing on an unknown photo', '#333333', {}, [slate, photo('NEW')], '#333333'],
  ['lightens text on the dark part of a light photo', '#333333', {}, [photo('SKY')], '#ffffff'],
  ['lightens text on a dark photo', '#333333', {}, [photo('NIGHT')], '#ffffff'],
  [
    'ignores an empty holder, which is not printed',
    '#333333',
    {},
    [slate, testHolder({ width: 20, height: 20 })],
    '#ffffff',
  ],
  ['keeps text that is readable in its own box', '#333333', { boxFill: '#ffffff' }, [slate], '#333333'],
  ['darkens light text in a light box', '#ffffff', { boxFill: '#ffffffcc' }, [slate], '#1c1f22'],
  [
    'compares text with its marker rather than its box',
    '#ffffff',
    { boxFill: '#ffffff', backgroundColor: '#333333' },
    [],
    '#ffffff',
  ],
  ['ignores a nearly transparent box', '#333333', { boxFill: '#8080801a' }, [slate], '#ffffff'],
  ['darkens text on the white part of an overlay', '#ffffff', {}, [slate, strip()], '#1c1f22'],
  ['lightens text on the transparent part of an overlay', '#333333', {}, [slate, strip({ flipY: true })], '#ffffff'],
  [
    'darkens a strong colour instead of replacing it',
    '#ffd400',
    {},
    [testBackground(empty, { fill: '#f0f0f0' })],
    '#8e7a11',
  ],
])('%s', (_, fill, more, below, expected) => {
  const page = withReadableTexts({ ...empty, objects: [...below, testText('Ahoi', { fill, ...more })] }, colourOf);
  expect(page.objects.at(-1)).toMatchObject({ fill: expected });
});

it('a design leaves a text on a photo in the colour that the customer chose', () => {
  const page = { ...empty, objects: [photo('NIGHT'), testText('Ahoi', { fill: '#333333' })] };
  expect(withReadableTexts(page, colourOf, page).objects.at(-1)).toMatchObject({ fill: '#333333' });
});

it.each([
  ['text changes when a new background hides it', '#333333', '#333333', [slate], '#ffffff'],
  ['a colour chosen in the same change stays', '#333333', '#34393c', [slate], '#34393c'],
  ['a white text stays white if the customer made it so', '#333333', '#ffffff', [], '#ffffff'],
])('after a change: %s', (_, former, fill, below, expected) => {
  const text = testText('Ahoi', { fill: former });
  const page = { ...empty, objects: [...below, { ...text, fill }] };
  const changed = keepReadable(page, { ...empty, objects: [text] }, colourOf);
  expect(changed.objects.at(-1)).toMatchObject({ fill: expected });
});

it.each([
  ['its dark background was removed', { objects: [slate] }],
  ['it was pasted on a bare page', undefined],
])('a white text becomes dark on bare paper: %s', (_, former) => {
  const text = testText('Ahoi', { fill: '#ffffff' });
  const before = { ...empty, objects: former ? [...former.objects, text] : [] };
  expect(keepReadable({ ...empty, objects: [text] }, before, colourOf).objects).toMatchObject([{ fill: '#1c1f22' }]);
});

it('a sample becomes readable as soon as it is written', () => {
  const sample = testText('', { pt: 'Text' });
  const written = { ...sample, text: 'A' };
  const page = (text: typeof sample) => ({ ...empty, objects: [slate, text] });
  expect(keepReadable(page(written), page(sample), colourOf).objects[1]).toMatchObject({ fill: '#ffffff' });
});

it.each([
  ['a background that suits it', '#9d0d15', [[], [slate], [petrol], []]],
  ['the photo for which it was chosen', '#ffffff', [[photo('SKY')], [], [photo('SKY')]]],
  ['a photo of unknown colour', '#ffffff', [[photo('NEW')], [], [photo('NEW')]]],
])('the colour that the customer chose returns with %s', (_, fill, grounds) => {
  const [first, ...others] = grounds.map((below) => ({ ...empty, objects: below }));
  const text = testText('Ahoi', { fill, top: 14 });
  const back = others.reduce<Page>(
    (former, page) => keepReadable({ ...page, objects: [...page.objects, former.objects.at(-1)!] }, former, colourOf),
    { ...empty, objects: [...first!.objects, text] },
  );
  expect(back.objects.at(-1)).toMatchObject({ fill });
});

it('a text stays light if the photo under it turns out to be as dark as its former background', () => {
  const text = testText('Ahoi', { fill: '#333333' });
  const former = withReadableTexts({ ...empty, objects: [slate, text] }, colourOf);
  const onPhoto = { ...former, objects: [photo('NIGHT'), former.objects.at(-1)!] };
  const unknown = keepReadable(onPhoto, former, (file) => (file === 'NIGHT' ? undefined : colourOf(file)));
  expect(unknown.objects.at(-1)).toMatchObject({ fill: '#333333' });
  expect(readableAfterAll(unknown, former, colourOf).objects.at(-1)).toMatchObject({ fill: '#ffffff' });
});

it('a copied text keeps the colour that the customer chose', () => {
  const text = testText('Ahoi', { fill: '#34393c' });
  const former = { ...empty, objects: [slate, text] };
  const page = { ...empty, objects: [slate, text, { ...text, elementId: 'copy' }] };
  expect(keepReadable(page, former, colourOf)).toBe(page);
});
