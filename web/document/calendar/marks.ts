import { type Box, type DayEntry, type GridCell, POINT } from '../project';

/** A part of a drawn month, in centimetres from the corner of its grid. Marks are drawn in their order. */
export type Mark = TextMark | AreaMark | LineMark;

/** One line of text, vertically centred in its box. */
export interface TextMark extends Box {
  readonly kind: 'text';
  readonly text: string;
  readonly face: string;
  /** In points. */
  readonly size: number;
  readonly colour: string;
  readonly align: 'left' | 'center' | 'right';
  /** The text as it is stored in the document. Missing for words of the design itself. */
  readonly cell?: GridCell;
  /** The calendar's entries that the text shows. */
  readonly entries?: readonly DayEntry[];
}

export interface AreaMark extends Box {
  readonly kind: 'area';
  readonly fill?: string;
  readonly opacity?: number;
  /** Radius of the corners. */
  readonly radius?: number;
  readonly stroke?: string;
  readonly lineWidth?: number;
}

/** A horizontal or vertical line from the corner of its box. Either `width` or `height` is 0. */
export interface LineMark extends Box {
  readonly kind: 'line';
  readonly colour: string;
  readonly lineWidth: number;
}

/** The width of a text in a typeface, as a multiple of the font size. */
export type TextWidth = (text: string, face: string) => number;

/** The font size in points, at most the given one, at which a text fits the width of its box. */
const fittingSize = ({ text, face, size, width }: TextMark, widthOf: TextWidth): number =>
  text ? Math.min(size, width / POINT / widthOf(text, face)) : size;

/** Reduces the font size of a text that is too wide for its box, in the same way for every drawing. */
export function fitted(mark: Mark, widthOf: TextWidth): Mark {
  const size = mark.kind === 'text' && fittingSize(mark, widthOf);
  return size && size < mark.size ? { ...mark, size } : mark;
}

/** Sets texts of one kind in the font size that the longest one needs, as long as that is legible. */
export function inCommonSize(marks: readonly TextMark[], widthOf: TextWidth): readonly TextMark[] {
  const size = Math.max(LEAST, Math.min(...marks.map((mark) => fittingSize(mark, widthOf))));
  return marks.map((mark) => (mark.size > size ? { ...mark, size } : mark));
}
/** Smallest font size, in points. */
const LEAST = 6;

/** The distance from the middle of a digit to its baseline, as a multiple of the font size. */
export const HALF_DIGIT = 0.35;

/** The texts of a month that are stored in the document. */
export const cellsOf = (marks: readonly Mark[]): readonly GridCell[] =>
  marks.flatMap((mark) => (mark.kind === 'text' && mark.cell) || []);
