import { type Box, type DayEntry, POINT } from '../../project';
import type { Mark, TextWidth } from '../marks';
import { withRoom } from './crowded-days';
import type { MonthStyle } from './looks';
import { faceOf, labelOf, set } from './month';

/** How far a number stands from the edge of its cell: rounder corners need more. */
export const inset = ({ cell, number }: MonthStyle, height: number): number =>
  height * Math.max(MARGIN, cell.radius * (number.at === 'left' ? 0.6 : 0.35));
const MARGIN = 0.12;

interface DayNumber {
  readonly date: string;
  readonly size: number;
  readonly colour: string;
  readonly isBold: boolean;
}

/** The number of a day with what happens on it, in the box of the day. */
export function numberMarks(
  look: MonthStyle,
  box: Box,
  number: DayNumber,
  entries: readonly DayEntry[],
  widthOf: TextWidth,
): readonly Mark[] {
  const { at } = look.number;
  const { as } = look.events;
  const hasLines = as === 'text' && entries.length > 0;
  // Between lines of text there is no middle.
  const isInCorner = at === 'corner' || (hasLines && at === 'middle');
  const size = number.size * (isInCorner && at === 'middle' ? 0.75 : 1);
  const side = inset(look, box.height);
  const inner = { ...box, left: box.left + side, width: box.width - 2 * side };
  const corner = { ...inner, top: box.top + box.height * MARGIN, height: size * DIGIT };
  const isCounted = as === 'count' && entries.length > 0;
  const place = isInCorner ? corner : isCounted ? { ...inner, height: box.height * 0.68 } : inner;
  const align = at === 'middle' && !isInCorner ? 'center' : 'left';
  const mark = set(look, number.date, place, size, number.colour, { isBold: number.isBold, align });
  if (!entries.length || as === 'none') return [mark];
  if (as === 'dots') return [mark, ...dots(box, entries)];
  if (as === 'count') return [mark, summary(look, inner, entries)];
  const small = size * 0.7;
  const beside = (digits: number) => ({
    ...inner,
    left: inner.left + digits * 1.25,
    width: inner.width - digits * 1.25,
  });
  const usual = at === 'left' ? beside(size) : below(inner, corner.top + corner.height + box.height * 0.06);
  // On a full day the number is smaller, and the lines have the whole height beside it.
  const full = at === 'left' ? beside(small) : below(beside(small), corner.top);
  const { room, lines } = linesIn([usual, full], look, entries, box.height, widthOf);
  const smaller = { ...mark, size: (mark.size * small) / size, ...(isInCorner && { height: small * DIGIT }) };
  return [room === usual ? mark : smaller, ...entryLines(look, room, lines, box.height, at === 'left')];
}

/** Height of a digit's line, in sizes of its type. */
const DIGIT = 0.86;

const below = (box: Box, top: number): Box => ({ ...box, top, height: box.top + box.height * 0.97 - top });

const dot = (x: number, y: number, radius: number, fill: string): Mark => ({
  kind: 'area',
  left: x - radius,
  top: y - radius,
  width: 2 * radius,
  height: 2 * radius,
  radius,
  fill,
});

const dots = ({ left, top, width, height }: Box, entries: readonly DayEntry[]): readonly Mark[] =>
  entries.slice(0, 3).map(({ color }, index, shown) => {
    const x = left + width / 2 + (index - (shown.length - 1) / 2) * height * 0.14;
    return dot(x, top + height * 0.84, height * 0.042, color);
  });

/** What happens first, and how much more there is. */
function summary(look: MonthStyle, box: Box, entries: readonly DayEntry[]): Mark {
  const more = entries.length > 1 ? ` +${entries.length - 1}` : '';
  const line = { ...box, top: box.top + box.height * 0.67, height: box.height * 0.24 };
  return set(look, labelOf(entries[0]!) + more, line, box.height * 0.17, '#ffffff');
}

/** Smaller type is hard to read on a wall, in centimetres, and still smaller type anywhere. */
const READABLE = 8 * POINT;
const LEGIBLE = 6 * POINT;
const wantedSize = ({ events }: MonthStyle, height: number): number => Math.max(events.size * height, READABLE);

/** Radius of the dot before an entry, beside which its words have less room. */
const dotRadius = (height: number): number => height * 0.035;
const besideDots = ({ width }: Box, height: number): number => width - 3.2 * dotRadius(height);

interface Line {
  readonly entry: DayEntry;
  /** One line, or two. */
  readonly texts: readonly string[];
  /** Width of the longer line, in sizes of its type. */
  readonly width: number;
}

/** As many entries as can be read, in the first of the places that has room for them. A single one is always there. */
function linesIn(
  rooms: readonly Box[],
  look: MonthStyle,
  entries: readonly DayEntry[],
  height: number,
  widthOf: TextWidth,
): { readonly room: Box; readonly lines: readonly Line[] } {
  for (let most = Math.min(look.events.most, entries.length); ; most--) {
    const tries = rooms.map((room) => ({ room, ...linesOf(look, room, withRoom(most, entries), height, widthOf) }));
    const found = tries.find(({ size }) => size >= LEGIBLE);
    if (found || most <= 1) return found ?? tries.reduce((best, each) => (each.size > best.size ? each : best));
  }
}

/** The entries below each other. Long ones take two lines where that leaves larger type. */
function linesOf(look: MonthStyle, box: Box, shown: readonly DayEntry[], height: number, widthOf: TextWidth) {
  const wanted = wantedSize(look, height);
  const lineOf = (entry: DayEntry, texts: readonly string[]): Line => ({
    entry,
    texts,
    width: Math.max(...texts.map((text) => widthOf(text, faceOf(look)))),
  });
  const sizeOf = (lines: readonly Line[]) =>
    Math.min(
      wanted,
      box.height / lines.flatMap(({ texts }) => texts).length / LINE,
      besideDots(box, height) / Math.max(...lines.map(({ width }) => width)),
    );

  const single = shown.map((entry) => lineOf(entry, [labelOf(entry)]));
  const broken = single.map((line) =>
    sizeOf([line]) < wanted ? lineOf(line.entry, halves(labelOf(line.entry))) : line,
  );
  const lines = sizeOf(broken) > sizeOf(single) ? broken : single;
  return { lines, size: sizeOf(lines) };
}

/** Each entry with a dot in its colour. Their type gives way where a day is low. */
function entryLines(
  look: MonthStyle,
  box: Box,
  lines: readonly Line[],
  height: number,
  isCentred: boolean,
): readonly Mark[] {
  const radius = dotRadius(height);
  const width = besideDots(box, height);
  const count = lines.flatMap(({ texts }) => texts).length;
  const largest = width / Math.min(...lines.map((each) => each.width));
  const line = Math.min(wantedSize(look, height) * LINE, largest * LINE, box.height / count);
  let top = isCentred ? box.top + (box.height - count * line) / 2 : box.top;
  return lines.flatMap(({ entry, texts, width: own }) => {
    const mark = dot(box.left + radius, top + line / 2, radius, entry.color);
    const written = texts.map((text, place) => {
      const room = { left: box.left + 3.2 * radius, top: top + place * line, width, height: line };
      const size = Math.min(line / LINE, width / own);
      return { ...set(look, text, room, size, look.number.colour, { align: 'left' }), entry };
    });
    top += texts.length * line;
    return [mark, ...written];
  });
}

/** Height of a line, in sizes of its type. */
const LINE = 1.2;

/** A text in two lines that are as alike as its words allow. */
function halves(text: string): readonly string[] {
  const gaps = [...text.matchAll(/\s+/g)].map(({ index }) => index);
  const middle = gaps.toSorted((a, b) => Math.abs(a - text.length / 2) - Math.abs(b - text.length / 2))[0];
  return middle ? [text.slice(0, middle), text.slice(middle).trim()] : [text];
}
