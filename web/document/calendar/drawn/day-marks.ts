import { type Box, type DayEntry, POINT } from '../../project';
import { isHoliday } from '../entries';
import type { Mark, TextWidth } from '../marks';
import { largestSize, LEGIBLE, LINE, linesIn, READABLE } from './common-size';
import { limitEntries } from './crowded-days';
import type { MonthStyle } from './looks';
import { faceOf, labelOf, textMark } from './month';

/** The part of a day's box between its side margins, which are wider for rounder corners. */
export function innerOf({ cell, number }: MonthStyle, box: Box): Box {
  const side = Math.min(box.width, box.height) * Math.max(MARGIN, cell.radius * (number.at === 'left' ? 0.6 : 0.35));
  return { ...box, left: box.left + side, width: box.width - 2 * side };
}
const MARGIN = 0.12;

/** The font sizes of a month, in centimetres. */
export interface DayType {
  /** Size of the day numbers. It is the same for all months of a calendar. */
  readonly number: number;
  readonly dates: number;
}

/** The box of a day and the day's entries. */
export interface DrawnDay {
  readonly box: Box;
  readonly entries: readonly DayEntry[];
}

/** The largest font size at which all entries of a month fit. Days that can't be legible anyway don't count. */
export function dayType(look: MonthStyle, number: number, days: readonly DrawnDay[], widthOf: TextWidth): DayType {
  const hasRoom = (box: Box, entries: readonly DayEntry[], dates: number) =>
    !!written(look, box, { number, dates }, entries, widthOf);
  const readable = days.flatMap(({ box, entries }) => {
    const choices = [3, 2, 1].map((most) => limitEntries(most, entries));
    const some = choices.find((each) => hasRoom(box, each, LEGIBLE));
    return some ? [{ box, some }] : [];
  });
  const wanted = Math.max(number * 0.8, READABLE);
  return {
    number,
    dates: largestSize(wanted, (size) => readable.every(({ box, some }) => hasRoom(box, some, size))),
  };
}

interface DayNumber {
  readonly date: string;
  readonly colour: string;
  readonly isBold: boolean;
}

/** The number of a day and the day's entries. */
export function dayMarks(
  look: MonthStyle,
  { box, entries }: DrawnDay,
  { date, colour, isBold }: DayNumber,
  type: DayType,
  widthOf: TextWidth,
): readonly Mark[] {
  const { at } = look.number;
  const inner = innerOf(look, box);
  // The number may reach to the other edge of the box, so that two digits have room.
  const aside = { ...inner, width: box.left + box.width - inner.left };
  const corner = { ...aside, top: box.top + box.height * MARGIN, height: type.number * DIGIT };
  const place = { middle: inner, left: aside, corner }[at];
  const align = at === 'middle' ? 'center' : 'left';
  const number = textMark(look, date, place, type.number, colour, { isBold, align });
  if (look.events === 'none') return [number];
  return [number, ...(look.events === 'dots' ? dots(box, entries) : dates(look, box, type, entries, widthOf))];
}

/** Line height of a day number, and width of two digits with a gap, as multiples of the font size. */
const DIGIT = 0.86;
const NUMBER = 1.3;

/** The places for text in a day, in order of preference: below its number, then beside it. */
function roomsIn(look: MonthStyle, box: Box, number: number): readonly Box[] {
  const inner = innerOf(look, box);
  const aside = number * NUMBER;
  const beside = { ...inner, left: inner.left + aside, width: inner.width - aside };
  if (look.number.at === 'left') return [beside];
  const [top, end] = [box.top + box.height * MARGIN, box.top + box.height * 0.97];
  // Text may come closer to the edge than numbers.
  const wider = inner.width + (inner.left - box.left) / 2;
  const under = top + number * DIGIT;
  return [
    { ...inner, top: under, width: wider, height: end - under },
    { ...beside, top, width: wider - aside, height: end - top },
  ];
}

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

/** The radius of the dot before each entry, and the indent of the text after it, as multiples of the font size. */
const DOT = 0.14;
const INDENT = 3.2 * DOT;

interface Written {
  readonly room: Box;
  /** The lines of each entry. */
  readonly lines: readonly (readonly string[])[];
}

/** Wraps a day's entries for the first place in the day that has room for them. */
function written(
  look: MonthStyle,
  box: Box,
  { number, dates: size }: DayType,
  entries: readonly DayEntry[],
  widthOf: TextWidth,
): Written | undefined {
  const texts = entries.map(labelOf);
  for (const room of roomsIn(look, box, number)) {
    const words = { width: room.width - INDENT * size, height: room.height };
    const lines = linesIn(words, texts, size, (text) => widthOf(text, faceOf(look)));
    if (lines) return { room, lines };
  }
  return undefined;
}

/** As many of a day's entries as fit, each with a dot. If none fits, one of the customer's is printed smaller. */
function dates(
  look: MonthStyle,
  box: Box,
  type: DayType,
  entries: readonly DayEntry[],
  widthOf: TextWidth,
): readonly Mark[] {
  const at = (size: number, some: readonly DayEntry[]) => written(look, box, { ...type, dates: size }, some, widthOf);
  const fitting = entries
    .map((_, index) => limitEntries(entries.length - index, entries))
    .find((some) => at(type.dates, some));
  const shown = fitting ?? entries.filter((entry) => !isHoliday(entry)).slice(0, 1);
  const size = fitting ? type.dates : largestSize(type.dates, (each) => !!at(each, shown), POINT);
  const { room, lines } = at(size, shown) ?? { room: box, lines: [] };

  const line = size * LINE;
  const radius = size * DOT;
  const isCentred = look.number.at === 'left';
  let top = room.top + (isCentred ? (room.height - lines.flat().length * line) / 2 : 0);
  return lines.flatMap((texts, index) => {
    const entry = shown[index]!;
    // The entry's own colour wouldn't be visible on a coloured block.
    const colour = look.blocks.length ? look.number.colour : entry.color;
    const first = dot(room.left + radius, top + line / 2, radius, colour);
    const words = texts.map((text, place) => {
      const indent = size * INDENT;
      const own = { left: room.left + indent, top: top + place * line, width: room.width - indent, height: line };
      return { ...textMark(look, text, own, size, look.number.colour, { align: 'left' }), entries: [entry] };
    });
    top += texts.length * line;
    return [first, ...words];
  });
}
