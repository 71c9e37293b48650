import type { Textbox } from 'fabric';
import { POINT, SPINE_TEXT, type Text, type TextStyles } from '#web/document/project';
import { drawnStyle, fontFace } from '#web/document/texts/fonts';
import { isPrinted } from '#web/document/texts/is-printed';
import { edgeOf, fillOf } from './effects';
import { PageText, setBoxHeight } from './page-text';

/** Whether a text shows its placeholder, which is printed only if the design says so. */
export function showsPlaceholder(record: Text): boolean {
  return !!record.pt && !isPrinted(record);
}

/** Our own font families have a font for each style. For others, the browser makes the text bold and italic. */
function typeface(record: Text) {
  const fontFamily = fontFace(record);
  const style = fontFamily === record.fontFamily ? drawnStyle(record) : drawnStyle({ fontFamily });
  return { fontFamily, ...style };
}

/** The options of a text that determine its lines. The canvas library measures fonts in points. */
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

/** Opacity of the colour behind a placeholder, in hexadecimal. It shows that the text is still to be written. */
const VEIL = '4d';

/** The colours of a text, on the page and in the stored project. */
export function textColours(record: Text) {
  const { name, boxFill, backgroundColor = '' } = record;
  const own = boxFill ?? backgroundColor;
  const isToCome = (!own || own === 'transparent') && showsPlaceholder(record);
  // The colour behind the text of a spine belongs to the whole strip.
  const ground = name === SPINE_TEXT ? '' : isToCome ? record.fill + VEIL : own;
  return { fill: fillOf(record), ...edgeOf(record), backgroundColor: ground };
}

/** Whether a text stands in a box. The record's place and size are then those of the box. */
export const isBoxed = ({ boxFill }: Text): boolean => boxFill !== undefined;

export function stylesOf(text: Textbox): TextStyles | undefined {
  const isStyled = Object.values(text.styles).some((line) => Object.keys(line).length);
  return isStyled ? (structuredClone(text.styles) as TextStyles) : undefined;
}
