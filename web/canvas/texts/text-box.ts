import type { Textbox } from 'fabric';
import { POINT, SPINE_TEXT, type Text, type TextStyles } from '#web/document/project';
import { drawnStyle, fontFace } from '#web/document/texts/fonts';
import { isPrinted } from '#web/document/texts/is-printed';
import { edgeOf, fillOf } from './effects';
import { PageText, setBoxHeight } from './page-text';

/** Whether a text shows the words that stand in for it, which are printed only where the design says so. */
export function showsPlaceholder(record: Text): boolean {
  return !!record.pt && !isPrinted(record);
}

/** A family of ours has a face for each style. Any other one is made bold and italic by the browser. */
function typeface(record: Text) {
  const fontFamily = fontFace(record);
  const style = fontFamily === record.fontFamily ? drawnStyle(record) : drawnStyle({ fontFamily });
  return { fontFamily, ...style };
}

/** What a text record says about its lines. The canvas library measures type in points. */
export function textOptions(record: Text) {
  return {
    text: record.text.trim() ? record.text : (record.pt ?? ''),
    width: record.width / POINT,
    fontSize: record.fontSize,
    ...typeface(record),
    textAlign: record.textAlign ?? 'left',
    lineHeight: record.lineHeight ?? 1.1,
    // The canvas library edits styles in place.
    styles: structuredClone(record.styles ?? {}) as Textbox['styles'],
  };
}

export const LINE_FIELDS = [
  'text',
  'pt',
  'width',
  'fontSize',
  'fontFamily',
  'fontWeight',
  'fontStyle',
  'textAlign',
  'lineHeight',
  'styles',
] as const satisfies (keyof Text)[];

export function makeText(record: Text): PageText {
  const { text, ...options } = textOptions(record);
  const look = { fill: record.fill, scaleX: POINT, scaleY: POINT, strokeWidth: 0, objectCaching: false };
  const made = new PageText(text, { ...options, ...look });
  if (isBoxed(record)) setBoxHeight(made, record.height / POINT);
  return made;
}

/** How much of its letters' colour lies behind a hint: it isn't a finished line, but words are to come. */
const VEIL = '4d';

/** How a text is coloured, on the page and in what is stored of it. */
export function textColours(record: Text) {
  const { name, boxFill, backgroundColor = '' } = record;
  const own = boxFill ?? backgroundColor;
  const isToCome = (!own || own === 'transparent') && showsPlaceholder(record);
  // The colour behind a spine's text is the whole strip's.
  const ground = name === SPINE_TEXT ? '' : isToCome ? record.fill + VEIL : own;
  return { fill: fillOf(record), ...edgeOf(record), backgroundColor: ground };
}

/** Whether the record's place and size are those of a box that the text stands in. */
export const isBoxed = ({ boxFill }: Text): boolean => boxFill !== undefined;

export function stylesOf(text: Textbox): TextStyles | undefined {
  const isStyled = Object.values(text.styles).some((line) => Object.keys(line).length);
  return isStyled ? (structuredClone(text.styles) as TextStyles) : undefined;
}
