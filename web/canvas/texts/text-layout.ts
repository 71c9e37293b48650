import { cache, type Textbox } from 'fabric';
import { POINT, type Size, SPINE_TEXT, type Text } from '#web/document/project';
import type { TextLayout } from '#web/document/write-project';
import { makeText } from './text-box';

let layouts = new WeakMap<Text, TextLayout>();

/** What a stored project says about the lines of a text. Load its faces first: widths depend on them. */
export function textLayout(record: Text): TextLayout {
  let layout = layouts.get(record);
  // Long texts take seconds, and each save asks for all of them.
  if (!layout) layouts.set(record, (layout = laidOut(record)));
  return layout;
}

function laidOut(record: Text): TextLayout {
  // As wide as it is stored, so that it is the same when it is stored again.
  const text = makeText({ ...record, width: Number(record.width.toFixed(4)) });
  const ground = record.name === SPINE_TEXT ? undefined : record.backgroundColor;
  text.set({ backgroundColor: ground ?? '', flipX: record.flipX ?? false, flipY: record.flipY ?? false });
  return { lines: text.textLines, lineMap: lineMapOf(text), svg: textSvg(text) };
}

function lineMapOf(text: Textbox): TextLayout['lineMap'] {
  return text._styleMap;
}

let sizes = new WeakMap<Text, Size>();

/** The size that a text needs: its width, unless a word is longer, and the height of its lines. */
export function textSize(record: Text): Size {
  let size = sizes.get(record);
  if (!size) sizes.set(record, (size = sizeOf(makeText(record))));
  return size;
}

export const sizeOf = (text: Textbox): Size => ({ width: text.width * POINT, height: text.height * POINT });

/** Notes the size of a text that the page has set already. */
export function rememberSize(record: Text, size: Size): void {
  sizes.set(record, size);
}

/** After a face has arrived: what was measured without it is wrong. */
export function forgetSizes(face: string): void {
  cache.clearFontCache(face);
  sizes = new WeakMap();
  layouts = new WeakMap();
}

/** Printing sets the first line lower than the canvas does, by this many units. */
const FIRST_LINE = 12;

function textSvg(text: Textbox): string {
  const [width, height] = [text.width.toFixed(4), text.height.toFixed(4)];
  const svg = new DOMParser().parseFromString(
    `<svg xmlns="http://www.w3.org/2000/svg" xmlns:xlink="http://www.w3.org/1999/xlink" version="1.1" width="${width}" height="${height}" viewBox="0 0 ${width} ${height}" xml:space="preserve">${text.toSVG()}</svg>`,
    'image/svg+xml',
  );
  for (const line of svg.querySelectorAll('tspan')) {
    line.setAttribute('y', String(Number(line.getAttribute('y')) + FIRST_LINE));
  }
  const ground = [...svg.querySelectorAll('rect')].find((rect) => rect.hasAttribute('y') && rect.hasAttribute('fill'));
  if (ground) {
    const higher = Number(ground.getAttribute('height')) + FIRST_LINE;
    ground.setAttribute('height', String(higher));
    ground.setAttribute('y', String(-higher / 2));
  }
  // Place, angle and size are stored beside the picture.
  const mirrored = `${text.flipX ? ' matrix(-1 0 0 1 0 0)' : ''}${text.flipY ? ' matrix(1 0 0 -1 0 0)' : ''}`;
  svg.querySelector('g')?.setAttribute('transform', `translate(${text.width / 2} ${text.height / 2})${mirrored}`);
  return new XMLSerializer().serializeToString(svg);
}

/** The text of a spine, which is one line however long it is: smaller type rather than a second line. */
export function oneLine(record: Text): Text {
  const text = record.text.replace(/\s*\n\s*/g, ' ');
  const line = text === record.text ? record : { ...record, text };
  return shrunk(line, 6, (each) => makeText(each).textLines.length <= 1);
}

/** A text in type that is small enough for the box that it stands in. */
export const fitBox = (record: Text): Text =>
  shrunk(record, 5, (each) => {
    const { width, height } = textSize(each);
    return width <= record.width + 1e-6 && height <= record.height + 1e-6;
  });

/** The record in the largest whole size of type that fits, which is never under `least`. */
function shrunk(record: Text, least: number, fits: (record: Text) => boolean): Text {
  let smaller = record;
  while (smaller.fontSize > least && !fits(smaller))
    smaller = { ...smaller, fontSize: Math.max(least, Math.ceil(smaller.fontSize) - 1) };
  return smaller;
}
