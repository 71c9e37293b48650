import { cache, type Textbox } from 'fabric';
import type { StoredForm } from '#web/document/context';
import { withTextSize } from '#web/document/placement/placement';
import { POINT, type Size, SPINE_TEXT, type Text } from '#web/document/project';
import { withoutUnwritable } from '#web/document/stored/xml';
import type { TextLayout } from '#web/document/write-project';
import { type PageText, setBoxHeight } from './page-text';
import { isBoxed, makeText, showsPlaceholder, textColours } from './text-box';

type Layouts = Readonly<Record<StoredForm, WeakMap<Text, TextLayout>>>;
const noLayouts = (): Layouts => ({ canvas: new WeakMap(), simple: new WeakMap() });
let layouts = noLayouts();

/** What a stored project says about the lines of a text. Load its fonts first, because widths depend on them. */
export function textLayout(record: Text, form: StoredForm): TextLayout {
  let layout = layouts[form].get(record);
  // Long texts take seconds, and each save needs all texts.
  if (!layout) layouts[form].set(record, (layout = laidOut(record, form)));
  return layout;
}

/** Lays out a text as on the page, so that the print matches what the customer has seen. */
function laidOut(record: Text, form: StoredForm): TextLayout {
  // Uses the width as it is stored, so that the layout is the same when the text is stored again.
  const text = makeText({ ...record, width: Number(record.width.toFixed(4)) });
  text.set({ ...textColours(record), flipX: record.flipX ?? false, flipY: record.flipY ?? false });
  const whole = { width: text.width, height: text.height };
  const ground = withTextSize(record, sizeOf(text));
  // The box is stored as a separate rectangle, and the text's place is that of its lines. In the simple form, both have
  // the same place. The colour behind a placeholder exists only on the page.
  if (isBoxed(record) || showsPlaceholder(record)) text.backgroundColor = '';
  if (form === 'canvas' && record.name !== SPINE_TEXT) setBoxHeight(text);
  const height = text.height * POINT;
  const place = { ...ground, top: ground.top + (ground.height - height) / 2, height };
  return { lines: text.textLines, lineMap: text._styleMap, svg: textSvg(text, whole, form), ground, place };
}

let sizes = new WeakMap<Text, Size>();

/** The size that a text needs: its width, or that of a longer word, and the height of its lines. */
export function textSize(record: Text): Size {
  let size = sizes.get(record);
  if (!size) sizes.set(record, (size = sizeOf(makeText(record))));
  return size;
}

export const sizeOf = (text: Textbox): Size => ({ width: text.width * POINT, height: text.height * POINT });

/** Stores the size of a text that the page has already laid out. */
export function rememberSize(record: Text, size: Size): void {
  sizes.set(record, size);
}

/** Forgets what was measured without a font, once the font has arrived. */
export function forgetSizes(face: string): void {
  cache.clearFontCache(face);
  sizes = new WeakMap();
  layouts = noLayouts();
}

/** Printing raises lines by this many units, except in the simple form. It takes the first rectangle for the ground. */
const RAISED = 12;

/** `whole` is the size of the text with its box, across which the colours of shiny letters are spread. */
function textSvg(text: PageText, whole: Size, form: StoredForm): string {
  const [width, height] = [text.width.toFixed(4), text.height.toFixed(4)];
  const svg = new DOMParser().parseFromString(
    `<svg xmlns="http://www.w3.org/2000/svg" xmlns:xlink="http://www.w3.org/1999/xlink" version="1.1" width="${width}" height="${height}" viewBox="0 0 ${width} ${height}" xml:space="preserve">${withoutUnwritable(text.toSVG())}</svg>`,
    'image/svg+xml',
  );
  if (form === 'canvas') lower(svg, text);
  const shine = svg.querySelector('linearGradient');
  if (shine) stretch(shine, whole);
  // The place, angle and size are stored separately from the drawing.
  const mirrored = `${text.flipX ? ' matrix(-1 0 0 1 0 0)' : ''}${text.flipY ? ' matrix(1 0 0 -1 0 0)' : ''}`;
  svg.querySelector('g')?.setAttribute('transform', `translate(${text.width / 2} ${text.height / 2})${mirrored}`);
  return new XMLSerializer().serializeToString(svg);
}

function lower(svg: Document, { backgroundColor, width, height }: PageText): void {
  for (const line of svg.querySelectorAll('tspan')) {
    line.setAttribute('y', String(Number(line.getAttribute('y')) + RAISED));
  }
  const first = [...svg.querySelectorAll('rect')].find((rect) => rect.hasAttribute('y') && rect.hasAttribute('fill'));
  if (!first) return;
  // If only some words have a colour behind them, the text gets a ground without a colour.
  const ground = backgroundColor ? first : svg.createElementNS(first.namespaceURI, 'rect');
  if (ground !== first) {
    const place = { fill: 'none', x: -width / 2, width, height };
    for (const [name, value] of Object.entries(place)) ground.setAttribute(name, String(value));
    first.before(ground);
  }
  const higher = Number(ground.getAttribute('height')) + RAISED;
  ground.setAttribute('height', String(higher));
  ground.setAttribute('y', String(-higher / 2));
}

/** Spreads the colours of shiny letters across the whole text, as the canvas does, not across the letters alone. */
function stretch(shine: Element, whole: Size): void {
  // Rounded, so that the drawing is the same when the stored text is stored again.
  const [width, height] = [Math.round(whole.width), Math.round(whole.height)];
  const [id, text] = [shine.id, shine.parentElement?.querySelector('text')];
  // An effect has the same id in every drawing, because all drawings may be put into one document.
  shine.id = `shine-${[...shine.children].map((stop) => stop.getAttribute('style')).join()}-${width}-${height}`.replace(
    /[^\w-]+/g,
    '_',
  );
  shine.setAttribute('gradientUnits', 'userSpaceOnUse');
  shine.setAttribute('gradientTransform', `matrix(${width} 0 0 ${height} ${-width / 2} ${-height / 2})`);
  text?.setAttribute('style', text.getAttribute('style')!.replace(id, shine.id));
}
