/*
 * Checks that a page drawn from its stored XML looks like the same page on the screen. One page
 * with a background, a clipart, a calendar grid, a turned photo and several texts goes two ways:
 * drawPage paints it on a canvas, while writeProject turns it into XML, from which print and draw
 * build an SVG picture. Both results are then reduced and compared value by value. The test runs
 * once for each stored form, and draw allows for the differences between the two.
 */
import { expect, test } from 'vitest';
import { fitted, type Mark } from '#web/document/calendar/marks';
import type { StoredForm } from '#web/document/context';
import { type Page, type PageObject, POINT, type Project, type Text } from '#web/document/project';
import { testBackground, testContext, testHolder, testPage, testProduct, testText } from '#web/document/testing';
import { underPhoto } from '#web/document/texts/text-roles';
import { writeProject } from '#web/document/write-project';
import { Pictures } from '#web/photos/pictures/pictures';
import { drawPage } from './draw-page';
import { textLayout } from './texts/text-layout';
import { textWidth } from './texts/text-width';

/** Pixels per centimetre. */
const PIXELS = 20;

const calendars = testContext('WALLCALENDAR', {
  monthMarks({ width, height }) {
    const [whole, type] = [
      { left: 0, top: 0, width, height },
      { face: 'serif', size: 40, colour: '#ffffff' },
    ];
    // The later top and height replace those of the whole month, so each line takes half of it. In
    // a month 6 high, the lines start at 0 and 3.
    const line = (text: string, top: number): Mark =>
      fitted({ ...whole, ...type, kind: 'text', align: 'left', text, top, height: height / 2 }, textWidth);
    return [{ ...whole, kind: 'area', fill: '#003366' }, line('WEIHNACHTSMARKT MIT OMA', 0), line('Mai', height / 2)];
  },
});

const waves = `<svg xmlns="http://www.w3.org/2000/svg" width="9" height="9"><rect width="9" height="9" fill="green"/></svg>`;
const folders = { RESOURCE_URL_AMAZON: '', RESOURCE_URL_AMAZON_LAMDA: '', RESOURCE_CONTAINER: '', PROJECT_NORMAL: '' };
/**
 * Each picture resolves to the same plain green image. That lets draw paint a green rectangle for
 * a photo or clipart without loading anything, and cropping or stretching can't cause a
 * difference.
 */
const pictures = Object.assign(new Pictures({ ...folders, oemCode: '' }), {
  address: () => `data:image/svg+xml,${encodeURIComponent(waves)}`,
});

const product = testProduct('WALLCALENDAR');
const blank = testPage(product, 1);
const boxed = (text: string, boxFill: string, changes: Partial<Text>) =>
  testText(text, { fontFamily: 'serif', textAlign: 'center', boxFill, ...changes });
const photo = testHolder({
  left: 12,
  top: 4,
  width: 7,
  height: 4,
  angle: 30,
  currentImageName: 'PHOTO_1',
  stroke: '#aa0000',
  borderWidth: 20,
});
/**
 * The clipart spans the page from 10 downwards and the calendar grid starts at 12, so a wrong
 * stacking order would hide the month behind green.
 */
const objects: readonly PageObject[] = [
  testBackground(blank, { fill: '#eeddcc' }),
  { ...testHolder({ left: 0, top: 10, width: 21.6, height: 11.6 }), elementType: 'clipart', currentImageName: 'waves' },
  { ...testHolder({ left: 2, top: 12, width: 17, height: 6 }), elementType: 'calendar-grid', calendarType: '' },
  boxed('Unser Jahr', 'transparent', { left: 0, top: 0, width: 21.6, height: 3, fontSize: 30 }),
  photo,
  underPhoto(boxed('Am Meer', '#ffffff', { height: 1.5, fontSize: 20 }), photo),
  testText('Gold', { left: 1, top: 4, width: 9, fontFamily: 'serif', fontSize: 90, textEffects: ['gold'] }),
];

/** Draws a page from its stored form alone, as printing does. */
async function print(stored: Element, { width, height }: Page, form: StoredForm): Promise<HTMLCanvasElement> {
  // SVG paints later elements over earlier ones, so the nodes are sorted from the lowest depth to
  // the highest.
  const nodes = [...stored.children].toSorted((a, b) => depth(a) - depth(b)).map((node) => draw(node, form));
  const image = new Image();
  // The viewBox is in centimetres, so draw can use stored lengths directly and only the outer size
  // depends on the resolution.
  const size = `width="${width * PIXELS}" height="${height * PIXELS}" viewBox="0 0 ${width} ${height}"`;
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" ${size}>${nodes.join('')}</svg>`;
  // Without the encoding, the # of the first colour would end the data address.
  image.src = `data:image/svg+xml,${encodeURIComponent(svg)}`;
  // Drawing has to wait for the decoded image, or the canvas would stay empty. Malformed SVG makes
  // this reject, which fails the test.
  await image.decode();
  const canvas = document.createElement('canvas');
  [canvas.width, canvas.height] = [Math.round(width * PIXELS), Math.round(height * PIXELS)];
  canvas.getContext('2d')!.drawImage(image, 0, 0);
  return canvas;
}

const depth = (node: Element) => Number(node.getAttribute('depth'));

function draw(node: Element, form: StoredForm): string {
  // Only direct children count, so an element of the same name deeper in the node isn't read by
  // mistake. A missing one gives an empty string, which place turns into 0.
  const text = (name: string) => node.querySelector(`:scope > ${name}`)?.textContent ?? '';
  const place = (names: string, unit = 1) => names.split(' ').map((name) => Number(text(name)) * unit) as Place;
  // Six hex digits get exactly one #, whether or not they are stored with it: 003366 and #003366
  // both give #003366. Other values, such as transparent, stay as they are.
  const colour = (name: string) => text(name).replace(/^#?(?=[\da-f]{6}$)/i, '#');
  // The rotation follows the translation, so its centre is given relative to the box: a box of 4
  // by 2 turns around 2, 1.
  const turned = ([x, y, width, height]: Place, content: string) =>
    `<g transform="translate(${x} ${y}) rotate(${text('rotation') || 0} ${width / 2} ${height / 2})">${content}</g>`;
  const area = (box: Place, fill: string) => turned(box, `<rect width="${box[2]}" height="${box[3]}" fill="${fill}"/>`);
  switch (node.getAttribute('type')) {
    case 'background':
      return area(place('xpos ypos width height'), colour('colorCode'));
    case 'ornament':
      return area(place('xposOrnament yposOrnament widthOrnament heightOrnament'), 'green');
    case 'image': {
      const [x, y, width, height] = place('holderX holderY holderWidth holderHeight');
      const [line, isInside] = [Number(text('borderThinkness')) * POINT, form === 'simple'];
      // An SVG stroke is centred on the edge of its rectangle. Moving the rectangle inwards by
      // half the line keeps the whole border inside the holder in the simple form; in the canvas
      // form, half of it lies outside.
      const inset = isInside ? line / 2 : 0;
      const border = `stroke="${colour('borderColor')}" stroke-width="${line}" fill="none"`;
      // The simple form stores where the corner lies after turning.
      const pivot = isInside ? '' : `${width / 2} ${height / 2}`;
      return (
        `<g transform="translate(${x} ${y}) rotate(${text('holderRotation')} ${pivot})">` +
        `<rect width="${width}" height="${height}" fill="green"/><rect x="${inset}" y="${inset}"` +
        ` width="${width - 2 * inset}" height="${height - 2 * inset}" ${border}/></g>`
      );
    }
    case 'rect':
      return area(place('x y width height'), colour('backgroundColor'));
    case 'text': {
      const raised = form === 'canvas' ? 12 : 0;
      // The blank before y keeps attributes such as dy from matching. In the canvas form, a y of
      // 52 becomes 40.
      const lines = text('defaultText').replace(/(<tspan[^>]* y=")([^"]+)/g, (_, tag, y) => tag + (Number(y) - raised));
      return turned(place('xpos ypos width height'), `<g transform="scale(${POINT})">${lines}</g>`);
    }
    case 'calendar-grid': {
      // The position is stored in points with the opposite sign, so an xpos of -100 moves the grid
      // 100 points to the right.
      const [x, y] = place('xpos ypos', -POINT);
      return `<g transform="translate(${x} ${y}) scale(${POINT})">${text('gridsvg')}</g>`;
    }
    case 'calendarNode':
      return turned(
        place('holderX holderY holderWidth holderHeight'),
        `<g transform="scale(${POINT})">${text('svgContent')}</g>`,
      );
    default:
      // An element that can't be drawn stops the test instead of merely being absent from the
      // picture.
      throw new Error(`unknown: ${node.outerHTML}`);
  }
}
type Place = [x: number, y: number, width: number, height: number];

/** The share of values that clearly differ in two reduced pictures. In full size, letters never match exactly. */
function difference(...canvases: readonly HTMLCanvasElement[]): number {
  // Both canvases need the same size, because their values are compared by index.
  const [a, b] = canvases.map((canvas) => {
    const small = document.createElement('canvas').getContext('2d')!;
    const [width, height] = [canvas.width / 4, canvas.height / 4].map(Math.round) as [number, number];
    small.imageSmoothingQuality = 'high';
    small.drawImage(canvas, 0, 0, width, height);
    return small.getImageData(0, 0, width, height).data;
  });
  // Red, green, blue and opacity count as separate values from 0 to 255, and a gap of up to 40 is
  // ignored as smoothing.
  return a!.filter((value, index) => Math.abs(value - b![index]!) > 40).length / a!.length;
}

test.each(['canvas', 'simple'] as const)('prints a page as it looks on the screen: %s', async (form) => {
  const context = { ...calendars, form };
  const page = { ...blank, objects };
  const range = { first: { year: 2027, month: 4 }, last: { year: 2027, month: 4 }, look: { style: 'minimal' } };
  const calendar = { ...range, language: 'DE', holidays: '', entries: [] };
  const project: Project = { pages: [testPage(product, 0), page], photos: [], orientation: 'square', calendar };
  const shown = document.createElement('canvas');
  expect(await drawPage(shown, page, project, context, pictures, { width: page.width * PIXELS })).toEqual([]);
  const xml = writeProject(project, context, textLayout);
  const stored = new DOMParser().parseFromString(xml, 'text/xml').querySelector('layout > page')!;
  const printed = await print(stored, page, form);
  // In a reduced picture of 100 by 100 pixels, which has 40,000 values, fewer than 20 could
  // differ.
  expect(difference(shown, printed)).toBeLessThan(0.0005);
});
