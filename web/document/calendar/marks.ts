import { type Box, type DayEntry, type GridCell, POINT } from '../project';

/** What a month is made of, in centimetres from the corner of its grid and the lowest first. */
export type Mark = TextMark | AreaMark | LineMark;

/** One line of text in the middle of its box's height. */
export interface TextMark extends Box {
  readonly kind: 'text';
  readonly text: string;
  readonly face: string;
  /** In points. */
  readonly size: number;
  readonly colour: string;
  readonly align: 'left' | 'center' | 'right';
  /** What the text is in the stored document; missing for a design's own words. */
  readonly cell?: GridCell;
  /** What the customer has entered there. */
  readonly entry?: DayEntry;
}

export interface AreaMark extends Box {
  readonly kind: 'area';
  readonly fill?: string;
  readonly opacity?: number;
  /** Of its corners. */
  readonly radius?: number;
  readonly stroke?: string;
  readonly lineWidth?: number;
}

/** From its corner along its width or its height; the other of the two is 0. */
export interface LineMark extends Box {
  readonly kind: 'line';
  readonly colour: string;
  readonly lineWidth: number;
}

/** How wide a text is in a face, in sizes of its type. */
export type TextWidth = (text: string, face: string) => number;

/** The size in points at which a text isn't wider than its box. */
const fittingSize = ({ text, face, size, width }: TextMark, widthOf: TextWidth): number =>
  text ? Math.min(size, width / POINT / widthOf(text, face)) : size;

/** A text that would be wider than its box is set smaller: here, so that every drawing of the month has it alike. */
export function fitted(mark: Mark, widthOf: TextWidth): Mark {
  const size = mark.kind === 'text' && fittingSize(mark, widthOf);
  return size && size < mark.size ? { ...mark, size } : mark;
}

/** Texts of one kind in the size of the longest one, as long as that can be read. */
export function alike(marks: readonly TextMark[], widthOf: TextWidth): readonly TextMark[] {
  const size = Math.max(LEAST, Math.min(...marks.map((mark) => fittingSize(mark, widthOf))));
  return marks.map((mark) => (mark.size > size ? { ...mark, size } : mark));
}
/** In points. */
const LEAST = 6;

/** From the middle of a digit to its foot, in sizes of its type. */
export const HALF_DIGIT = 0.35;

/** The texts that the document keeps. */
export const cellsOf = (marks: readonly Mark[]): readonly GridCell[] =>
  marks.flatMap((mark) => (mark.kind === 'text' && mark.cell) || []);
