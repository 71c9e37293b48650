import type { Box, GridCell } from '../project';

/** What a month is made of, in centimetres from the corner of its grid and the lowest first. */
export type Mark = TextMark | AreaMark | LineMark;

/** One line of text in the middle of its box's height. It is set smaller where it would be wider than the box. */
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

/** From the middle of a digit to its foot, in sizes of its type. */
export const HALF_DIGIT = 0.35;

/** The texts that the document keeps. */
export const cellsOf = (marks: readonly Mark[]): readonly GridCell[] =>
  marks.flatMap((mark) => (mark.kind === 'text' && mark.cell) || []);
