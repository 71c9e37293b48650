import type { Box, Size } from '../project';

/** The result of snapping. All lengths here are screen pixels, so that snapping is the same at every zoom. */
export interface Snap {
  /** How far the object has to move. */
  readonly x: number;
  readonly y: number;
  readonly guides: readonly Guide[];
}

/** A line across the whole page. */
export type Guide = { readonly x: number } | { readonly y: number };

/** The distance at which a line attracts an object. */
const REACH = 6;
/** If snapping is off, a guide only shows which objects already lie on a line. */
const reachOf = (pulls: boolean): number => (pulls ? REACH : 0.5);

/** Start, middle and end of an object along one axis. */
type Span = readonly [start: number, middle: number, end: number];
const across = ({ left, width }: Box): Span => [left, left + width / 2, left + width];
const down = ({ top, height }: Box): Span => [top, top + height / 2, top + height];

type Pair = readonly [line: number, edge: number];
const [START, MIDDLE, END] = [0, 1, 2];
/** Which line of another object attracts which edge of the moved object. If several do, the last one wins. */
const pairs: Record<'x' | 'y', readonly Pair[]> = {
  x: [
    [START, END],
    [END, START],
    [END, END],
    [END, MIDDLE],
    [START, START],
    [START, MIDDLE],
    [MIDDLE, END],
    [MIDDLE, START],
    [MIDDLE, MIDDLE],
  ],
  y: [
    [START, END],
    [START, START],
    [END, START],
    [END, END],
    [MIDDLE, END],
    [MIDDLE, START],
    [MIDDLE, MIDDLE],
    [END, MIDDLE],
    [START, MIDDLE],
  ],
};

/**
 * Snaps a moved object to the edges and centres of the others, the topmost first, and to the safe line. That line is
 * `safe` pixels inside the page, and applies even if snapping is off. `safe` is missing for objects that may lie in the
 * margin.
 */
export function snapMoved(moved: Box, others: readonly Box[], page: Size, safe?: number, pulls = true): Snap {
  const x = alongAxis(across(moved), others.map(across), pairs.x, page.width, safe, reachOf(pulls));
  const y = alongAxis(down(moved), others.map(down), pairs.y, page.height, safe, reachOf(pulls));
  return {
    x: x.way,
    y: y.way,
    guides: [...x.lines.map((line) => ({ x: line })), ...y.lines.map((line) => ({ y: line }))],
  };
}

function alongAxis(
  span: Span,
  others: readonly Span[],
  rules: readonly Pair[],
  length: number,
  safe: number | undefined,
  reach: number,
) {
  let way = 0;
  for (const other of others) {
    for (const [line, edge] of rules) {
      if (Math.abs(Math.round(other[line]!) - Math.round(span[edge]!)) <= reach) way = other[line]! - span[edge]!;
    }
  }
  const margin = safe === undefined ? undefined : intoMargin(span, length, safe, true);
  if (margin) way = margin.way;
  const lines = new Set(margin?.line === undefined ? [] : [margin.line]);
  for (const other of others) {
    for (const [line, edge] of rules) {
      if (Math.abs(other[line]! - span[edge]! - way) < 1) lines.add(other[line]!);
    }
  }
  // The edge of the page needs no guide.
  lines.delete(0);
  return { way, lines: [...lines] };
}

/**
 * Snaps the edge that a dragged handle moves to the edges of other objects. Returns how much longer the object becomes,
 * and the guide on which the edge then lies.
 */
export function snapEdge(
  edge: 'start' | 'end',
  axis: 'x' | 'y',
  resized: Box,
  others: readonly Box[],
  pulls = true,
): { longer: number; guide: Guide } | undefined {
  const span = axis === 'x' ? across : down;
  const [start, , end] = span(resized);
  const at = edge === 'start' ? start : end;
  const line = others
    .flatMap((other) => [span(other)[START]!, span(other)[END]!])
    .find((each) => Math.abs(each - at) <= reachOf(pulls));
  if (line === undefined) return undefined;
  return { longer: edge === 'start' ? at - line : line - at, guide: axis === 'x' ? { x: line } : { y: line } };
}

/** The way to the safe line for an object that was dropped between that line and the edge of the page. */
export function outOfMargin(moved: Box, page: Size, safe: number): { x: number; y: number } {
  return {
    x: intoMargin(across(moved), page.width, safe, false)?.way ?? 0,
    y: intoMargin(down(moved), page.height, safe, false)?.way ?? 0,
  };
}

/** An edge at or beyond the page's edge is left alone, so that a photo can fill the page. */
function intoMargin([start, , end]: Span, length: number, safe: number, toEdge: boolean) {
  const startIn = start > 0 && start <= safe;
  const endIn = end < length && end >= length - safe;
  // An object wider than the safe area has no place inside it.
  if (startIn === endIn) return undefined;
  if (startIn) return toEdge && start <= REACH ? { way: -start } : { way: safe - start, line: safe };
  return toEdge && end >= length - REACH ? { way: length - end } : { way: length - safe - end, line: length - safe };
}
