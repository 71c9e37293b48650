import { Box, GridCell } from '../project';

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
  readonly stroke?: string;
  readonly lineWidth?: number;
}

/** From its corner along its width or its height; the other of the two is 0. */
export interface LineMark extends Box {
  readonly kind: 'line';
  readonly colour: string;
  readonly lineWidth: number;
}

/** The texts that the document keeps. */
export const cellsOf = (marks: readonly Mark[]): readonly GridCell[] =>
  marks.flatMap((mark) => (mark.kind === 'text' && mark.cell) || []);
