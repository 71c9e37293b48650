/*
 * Lays out a month as one row or one column of days, without writing the entries' texts; an entry
 * matters here just when its type makes the day free. In both arrangements `marks` starts from the
 * boxes that `days` returns, so the drawn cells and the clickable areas coincide. Each day
 * contributes its ground, then its leading line, then its two texts, and one more line closes the
 * last day. Shared helpers at the end choose colours and sizes for both directions.
 */
import { weekdayOf } from '../../months';
import type { Box, Size } from '../../project';
import type { Mark } from '../marks';
import type { MonthStyle } from './looks';
import {
  across,
  type Arrangement,
  daysOf,
  down,
  type DrawnMonth,
  faceOf,
  glaze,
  isFreeDay,
  monthName,
  MOST_DAYS,
  textMark,
  titleMarks,
  titleSize,
  weekdayName,
} from './month';

/** All days of a month in one row. */
export const monthStrip: Arrangement = {
  days: (look, { width, height }, drawn) =>
    daysOf(drawn).map((day) => {
      const top = height * look.title.height;
      // Dividing by the longest month keeps days equally wide in all months. A 30-day month
      // therefore ends at 30/31 of the width and leaves the rest empty.
      return { day, left: ((day - 1) * width) / MOST_DAYS, top, width: width / MOST_DAYS, height: height - top };
    }),

  marks(look, size, drawn) {
    const { cell } = look;
    // `days` is reached through `this`, so `marks` must be called on the arrangement object, not
    // as a detached function.
    const days = this.days(look, size, drawn);
    // Days differ only in `left`, so the first one supplies the measures for the title and the
    // closing line.
    const { width, top, height } = days[0]!;
    return [
      ...titleMarks(look, size.width, top, drawn),
      ...days.flatMap(({ day, ...box }) => [
        ...ground(look, box, isFreeDay(drawn, day)),
        down(box.left, box.top, box.height, cell.line, cell.width),
        ...dayMarks(look, drawn, day, {
          name: { ...box, height: box.height * 0.46 },
          number: { ...box, top: box.top + box.height * 0.42, height: box.height * 0.5 },
          size: Math.min(width, height * 0.6),
        }),
      ]),
      down(days.length * width, top, height, cell.line, cell.width),
    ];
  },
};

/** All days of a month in one column. */
export const monthColumn: Arrangement = {
  days: (look, { width, height }, drawn) =>
    daysOf(drawn).map((day) => {
      const top = height * look.title.height;
      // With a height of 34 and a title share of 0.088, about 31 remain, which gives rows of about
      // 1.
      const row = (height - top) / MOST_DAYS;
      return { day, left: 0, top: top + (day - 1) * row, width, height: row };
    }),

  marks(look, size, drawn) {
    const { cell, title } = look;
    const days = this.days(look, size, drawn);
    return [
      ...columnTitle(look, size, drawn),
      ...days.flatMap(({ day, ...box }) => [
        ...ground(look, box, isFreeDay(drawn, day)),
        across(box.left, box.top, box.width, cell.line, cell.width),
        ...dayMarks(look, drawn, day, {
          number: { ...box, left: box.width * 0.08, width: box.width * 0.4 },
          name: { ...box, left: box.width * 0.5, width: box.width * 0.42 },
          size: Math.min(box.height, box.width * 0.4),
          isUpright: true,
        }),
      ]),
      across(
        0,
        size.height * title.height + (days.length * size.height * (1 - title.height)) / MOST_DAYS,
        size.width,
        cell.line,
        cell.width,
      ),
    ];
  },
};

/** The title of a column. Beside twelve months, the last two digits of the year are enough. */
function columnTitle(look: MonthStyle, { width, height }: Size, drawn: DrawnMonth): readonly Mark[] {
  const { title } = look;
  const pad = width * 0.08;
  const line = { left: pad, top: 0, width: width - 2 * pad, height: height * title.height };
  const year = ` ${String(drawn.month.year).slice(-2)}`;
  // The size suits the longest month name plus year, not just this month's, so titles match across
  // columns of equal size.
  const size = titleSize(line.height * title.size, line.width, year, faceOf(look, true), drawn);
  return [textMark(look, monthName(drawn) + year, line, size, title.month, { isBold: true })];
}

const ground = ({ cell }: MonthStyle, box: Box, free: boolean): readonly Mark[] =>
  free && cell.sunday ? [{ ...box, kind: 'area', ...glaze(cell.sunday) }] : [];

interface Places {
  readonly name: Box;
  readonly number: Box;
  /** The length that the font sizes are fractions of. */
  readonly size: number;
  readonly isUpright?: boolean;
}

function dayMarks(
  look: MonthStyle,
  drawn: DrawnMonth,
  day: number,
  { name, number, size, isUpright }: Places,
): readonly Mark[] {
  const free = isFreeDay(drawn, day);
  const code = weekdayOf(drawn.month, day);
  const { colour: plain, saturday, sunday } = look.number;
  // A free Saturday takes the Sunday colour. `undefined` lets the weekday name and the number each
  // fall back to their own colour, which a single default here would prevent.
  const colour = free ? sunday : code === 'SAT' && saturday && saturday !== plain ? saturday : undefined;
  // The limit of two letters applies to each language before the names are joined.
  const weekday = weekdayName(drawn, code, 2);
  const isBold = look.number.isBold || free;
  return [
    textMark(look, weekday, name, size * 0.46, colour ?? look.weekday.colour, {
      align: isUpright ? 'right' : 'center',
    }),
    textMark(look, String(day), number, size * 0.62, colour ?? look.number.colour, {
      align: isUpright ? 'left' : 'center',
      isBold,
    }),
  ];
}
