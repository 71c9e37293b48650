import { Textbox } from 'fabric';
import { PageText } from './page-text';
import { fontFace } from '#web/document/fonts';
import { POINT, Text, TextStyles } from '#web/document/project';

/** Whether a text shows the words that stand in for it, which are printed only where the design says so. */
export function showsPlaceholder(record: Text): boolean {
  return !record.isPT && !!record.pt && (!record.text.trim() || record.text === record.pt);
}

/** What a text record says about its lines. The canvas library measures type in points. */
export function textOptions(record: Text) {
  return {
    text: record.text.trim() ? record.text : (record.pt ?? ''),
    width: record.width / POINT,
    fontSize: record.fontSize,
    fontFamily: fontFace(record),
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
  return new PageText(text, {
    ...options,
    fill: record.fill,
    scaleX: POINT,
    scaleY: POINT,
    strokeWidth: 0,
    objectCaching: false,
  });
}

export function stylesOf(text: Textbox): TextStyles | undefined {
  return Object.keys(text.styles).length ? (structuredClone(text.styles) as TextStyles) : undefined;
}
