import { cache, type Textbox } from 'fabric';
import type { StoredForm } from '#web/document/context';
import { withTextSize } from '#web/document/placement/placement';
import { POINT, type Size, SPINE_TEXT, type Text } from '#web/document/project';
import { textRoleOf } from '#web/document/texts/text-roles';
import { withTypeOf } from '#web/document/texts/text-styles';
import type { TextLayout } from '#web/document/write-project';
import { type PageText, setBoxHeight } from './page-text';
import { isBoxed, makeText, showsPlaceholder, textColours } from './text-box';

type Layouts = Readonly<Record<StoredForm, WeakMap<Text, TextLayout>>>;
const noLayouts = (): Layouts => ({ canvas: new WeakMap(), simple: new WeakMap() });
let layouts = noLayouts();

/** What a stored project says about the lines of a text. Load its faces first: widths depend on them. */
export function textLayout(record: Text, form: StoredForm): TextLayout {
  let layout = layouts[form].get(record);
  // Long texts take seconds, and each save asks for all of them.
  if (!layout) layouts[form].set(record, (layout = laidOut(record, form)));
  return layout;
}

/** Lays a text out as on the page, so that what is printed is what was seen. */
function laidOut(record: Text, form: StoredForm): TextLayout {
  // As wide as it is stored, so that it is the same when it is stored again.
  const text = makeText({ ...record, width: Number(record.width.toFixed(4)) });
  text.set({ ...textColours(record), flipX: record.flipX ?? false, flipY: record.flipY ?? false });
  const whole = { width: text.width, height: text.height };
  const ground = withTextSize(record, sizeOf(text));
  // A box is a rectangle of its own. Then the text's place is that of its lines, but the simple editor keeps both alike.
  // Behind a hint there is something on the page alone.
  if (isBoxed(record) || showsPlaceholder(record)) text.backgroundColor = '';
  if (form === 'canvas' && record.name !== SPINE_TEXT) setBoxHeight(text);
  const height = text.height * POINT;
  const place = { ...ground, top: ground.top + (ground.height - height) / 2, height };
  return { lines: text.textLines, lineMap: text._styleMap, svg: textSvg(text, whole, form), ground, place };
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

/** Forgets what was measured without a face, once that has arrived. */
export function forgetSizes(face: string): void {
  cache.clearFontCache(face);
  sizes = new WeakMap();
  layouts = noLayouts();
}

/** Printing raises lines by this many units, but not those of the simple form. */
const RAISED = 12;

/** `whole` is what letters shine across: the text with its box. */
function textSvg(text: PageText, whole: Size, form: StoredForm): string {
  const [width, height] = [text.width.toFixed(4), text.height.toFixed(4)];
  const svg = new DOMParser().parseFromString(
    `<svg xmlns="http://www.w3.org/2000/svg" xmlns:xlink="http://www.w3.org/1999/xlink" version="1.1" width="${width}" height="${height}" viewBox="0 0 ${width} ${height}" xml:space="preserve">${text.toSVG()}</svg>`,
    'image/svg+xml',
  );
  if (form === 'canvas') lower(svg);
  const shine = svg.querySelector('linearGradient');
  if (shine) stretch(shine, whole);
  // Place, angle and size are stored beside the picture.
  const mirrored = `${text.flipX ? ' matrix(-1 0 0 1 0 0)' : ''}${text.flipY ? ' matrix(1 0 0 -1 0 0)' : ''}`;
  svg.querySelector('g')?.setAttribute('transform', `translate(${text.width / 2} ${text.height / 2})${mirrored}`);
  return new XMLSerializer().serializeToString(svg);
}

function lower(svg: Document): void {
  for (const line of svg.querySelectorAll('tspan')) {
    line.setAttribute('y', String(Number(line.getAttribute('y')) + RAISED));
  }
  const ground = [...svg.querySelectorAll('rect')].find((rect) => rect.hasAttribute('y') && rect.hasAttribute('fill'));
  if (!ground) return;
  const higher = Number(ground.getAttribute('height')) + RAISED;
  ground.setAttribute('height', String(higher));
  ground.setAttribute('y', String(-higher / 2));
}

/** The canvas lets letters shine across the whole text; a drawing would do so across its letters alone. */
function stretch(shine: Element, whole: Size): void {
  // Rounded, so that it is the same when the stored text is stored again.
  const [width, height] = [Math.round(whole.width), Math.round(whole.height)];
  const [id, text] = [shine.id, shine.parentElement?.querySelector('text')];
  // An effect has the same id in every drawing, as all of them may be put into one document.
  shine.id = `shine-${[...shine.children].map((stop) => stop.getAttribute('style')).join()}-${width}-${height}`.replace(
    /[^\w-]+/g,
    '_',
  );
  shine.setAttribute('gradientUnits', 'userSpaceOnUse');
  shine.setAttribute('gradientTransform', `matrix(${width} 0 0 ${height} ${-width / 2} ${-height / 2})`);
  text?.setAttribute('style', text.getAttribute('style')!.replace(id, shine.id));
}

/** The text of a spine, which is one line however long it is: smaller type rather than a second line. */
export function oneLine(record: Text): Text {
  const text = record.text.replace(/\s*\n\s*/g, ' ');
  const line = text === record.text ? record : { ...record, text };
  return shrunk(line, 6, (each) => makeText(each).textLines.length <= 1);
}

/** How far words stay from where the page is cut, in centimetres. */
const SAFE = 0.3;

/** A heading's box reaches to the edge of the sheet or of the trimmed page, and a footer's to that of the page: words don't. */
function airIn(record: Text): number {
  const role = textRoleOf(record);
  if (role === 'heading') return record.top <= 0 ? 2 * SAFE : SAFE;
  return role === 'footer' ? SAFE : 0;
}

/** A text in type that is small enough for the box that it stands in. */
export const fitBox = (record: Text): Text =>
  shrunk(record, 5, (each) => {
    const { width, height } = textSize({ ...each, boxFill: undefined });
    return width <= record.width + 1e-6 && height <= record.height - 2 * airIn(record) + 1e-6;
  });

/** The record in the largest whole size of type that fits, which is never under `least`. */
function shrunk(record: Text, least: number, fits: (record: Text) => boolean): Text {
  let smaller = record;
  while (smaller.fontSize > least && !fits(smaller))
    smaller = withTypeOf(record, Math.max(least, Math.ceil(smaller.fontSize) - 1));
  return smaller;
}
