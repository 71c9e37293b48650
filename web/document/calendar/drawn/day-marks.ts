import { type Box, type DayEntry, POINT } from '../../project';
import type { Mark, TextWidth } from '../marks';
import { withRoom } from './crowded-days';
import type { Look } from './looks';
import { faceOf, labelOf, set } from './month';

/** How far a number stands from the edge of its cell: rounder corners need more. */
export const inset = ({ cell, number }: Look, height: number): number =>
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
  look: Look,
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
  const lines =
    at === 'left'
      ? { ...inner, left: inner.left + size * 1.25, width: inner.width - size * 1.25 }
      : below(inner, corner.top + corner.height + box.height * 0.06);
  return [mark, ...entryLines(look, lines, entries, box.height, at === 'left', widthOf)];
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
function summary(look: Look, box: Box, entries: readonly DayEntry[]): Mark {
  const more = entries.length > 1 ? ` +${entries.length - 1}` : '';
  const line = { ...box, top: box.top + box.height * 0.67, height: box.height * 0.24 };
  return set(look, labelOf(entries[0]!) + more, line, box.height * 0.17, '#ffffff');
}

/** Smaller type is hard to read on a wall, in centimetres. */
const READABLE = 8 * POINT;

/**
 * The entries below each other, each with a dot in its colour. Their type gives way where a day is low; long ones
 * take two lines where that leaves larger type.
 */
function entryLines(
  look: Look,
  box: Box,
  entries: readonly DayEntry[],
  height: number,
  isCentred: boolean,
  widthOf: TextWidth,
): readonly Mark[] {
  const radius = height * 0.035;
  const width = box.width - 3.2 * radius;
  const wanted = Math.max(look.events.size * height, READABLE);
  const widest = (lines: readonly string[]) => Math.max(...lines.map((line) => widthOf(line, faceOf(look))));
  const sizeOf = (lines: readonly string[]) =>
    Math.min(wanted, box.height / lines.length / LINE, width / widest(lines));

  const shown = withRoom(look, entries);
  const single = shown.map((entry) => [labelOf(entry)]);
  const broken = single.map(([label = '']) => (sizeOf([label]) < wanted ? halves(label) : [label]));
  const texts = sizeOf(broken.flat()) > sizeOf(single.flat()) ? broken : single;
  const count = texts.flat().length;
  const line = Math.min(wanted * LINE, box.height / count);
  let top = isCentred ? box.top + (box.height - count * line) / 2 : box.top;
  return texts.flatMap((lines, index) => {
    const mark = dot(box.left + radius, top + line / 2, radius, shown[index]!.color);
    const written = lines.map((text, place) => {
      const room = { left: box.left + 3.2 * radius, top: top + place * line, width, height: line };
      return set(look, text, room, Math.min(line / LINE, width / widest(lines)), look.number.colour, { align: 'left' });
    });
    top += lines.length * line;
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
