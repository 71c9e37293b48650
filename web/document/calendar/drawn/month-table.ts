import { getDays, weekdayOf } from '../../months';
import type { Box, Size } from '../../project';
import type { AreaMark, Mark } from '../marks';
import { sizeForAll } from './common-size';
import { type DrawnDay, dayMarks, dayType, type DayType, innerOf } from './day-marks';
import type { MonthStyle } from './looks';
import {
  across,
  type Arrangement,
  daysOf,
  down,
  type DrawnMonth,
  entriesOn,
  faceOf,
  glaze,
  isFreeDay,
  textMark,
  titleMarks,
  weekdayName,
} from './month';

/** A table with a row for each week and a cell for each day. */
export const monthTable: Arrangement = {
  days(look, size, drawn) {
    const table = tableOf(look, size, drawn);
    return daysOf(drawn).map((day) => ({ ...cellOf(table, day), day }));
  },

  marks(look, size, drawn) {
    const table = tableOf(look, size, drawn);
    const { cell, frame } = look;
    const { top, column, row, rows } = table;
    const places = Array.from({ length: rows * 7 }, (_, index) => index - table.offset + 1);
    const number = Math.min(look.number.size * table.least, column * 0.42);
    const busy = daysOf(drawn).map((day) => dayOf(look, table, drawn, day));
    const type = dayType(look, number, look.events === 'text' ? busy : [], drawn.widthOf);
    const lines =
      cell.lines === 'grid'
        ? [
            ...Array.from({ length: rows + 1 }, (_, index) =>
              across(0, top + index * row, size.width, cell.line, cell.width),
            ),
            ...Array.from({ length: 8 }, (_, index) => down(index * column, top, rows * row, cell.line, cell.width)),
          ]
        : [];
    const around = { left: 0, top: table.head, width: size.width, height: size.height - table.head };
    return [
      ...titleMarks(look, size.width, table.head, drawn),
      ...weekdayMarks(look, table, drawn),
      ...places.flatMap((day) => cellMarks(look, table, drawn, day, type)),
      ...lines,
      ...(cell.lines === 'grid' ? [across(0, table.head, size.width, cell.line, cell.width * 2)] : []),
      ...(frame ? [{ ...around, kind: 'area' as const, stroke: cell.line, lineWidth: frame }] : []),
    ];
  },
};

export interface Table {
  /** The height of the title, and the upper edge of the days below the weekdays. */
  readonly head: number;
  readonly top: number;
  readonly column: number;
  readonly row: number;
  readonly rows: number;
  /** Height of a week in the longest months. Font sizes depend on it, so that they are the same in all months. */
  readonly least: number;
  /** The number of cells before the first day of the month. */
  readonly offset: number;
}

/** A month's table. It always has six weeks unless an empty one would show, so that days are equally large. */
export function tableOf(
  { title, weekday, number, cell }: MonthStyle,
  { width, height }: Size,
  drawn: DrawnMonth,
): Table {
  const head = height * title.height;
  const top = head + height * weekday.height;
  const offset = Math.max(0, drawn.texts.week.indexOf(weekdayOf(drawn.month, 1)));
  const rows = number.other || cell.lines === 'none' ? 6 : Math.ceil((offset + getDays(drawn.month)) / 7);
  return { head, top, column: width / 7, row: (height - top) / rows, rows, least: (height - top) / 6, offset };
}

export function cellOf({ top, column, row, offset }: Table, day: number): Box {
  const index = offset + day - 1;
  return { left: (index % 7) * column, top: top + Math.floor(index / 7) * row, width: column, height: row };
}

/** The names of the weekdays, aligned with the day numbers. */
function weekdayMarks(look: MonthStyle, table: Table, drawn: DrawnMonth): readonly Mark[] {
  const { head, top, column } = table;
  const { weekday, number } = look;
  const isMiddle = number.at === 'middle';
  const indent = isMiddle ? 0 : innerOf(look, boxOf(look, table, 1)).left - cellOf(table, 1).left;
  const isBold = look.font !== 'Lora';
  const names = drawn.texts.week.map((code) => weekdayName(drawn, code));
  const wanted = Math.min((top - head) * weekday.size * 1.5, column * 0.3);
  const size = sizeForAll(wanted, column - indent, names, faceOf(look, isBold), drawn.widthOf);
  return names.map((name, index) =>
    textMark(
      look,
      name,
      { left: index * column + indent, top: head, width: column - indent, height: top - head },
      size,
      weekday.colour,
      { align: isMiddle ? 'center' : 'left', isBold },
    ),
  );
}

function boxOf({ cell }: MonthStyle, table: Table, day: number): Box {
  const { left, top, width, height } = cellOf(table, day);
  const gap = cell.gap * Math.min(width, height);
  return { left: left + gap / 2, top: top + gap / 2, width: width - gap, height: height - gap };
}

/** The box of a day inside its cell, and the day's entries. Days of other months have none. */
const dayOf = (look: MonthStyle, table: Table, drawn: DrawnMonth, day: number): DrawnDay => ({
  box: boxOf(look, table, day),
  entries: entriesOn(drawn, day),
});

function cellMarks(look: MonthStyle, table: Table, drawn: DrawnMonth, day: number, type: DayType): readonly Mark[] {
  const { cell, number, blocks } = look;
  const isInside = day >= 1 && day <= getDays(drawn.month);
  const hasBox = cell.lines === 'boxes';
  if (!isInside && !number.other && !hasBox) return [];
  const place = dayOf(look, table, drawn, day);
  const { box } = place;
  const code = weekdayOf(drawn.month, day);
  const free = isInside && isFreeDay(drawn, day);
  const block = blocks[(table.offset + day - 1) % 7];
  const own = (free && cell.sunday) || (code === 'SAT' && cell.saturday) || cell.fill;
  const fill = block ?? (isInside ? own : '');
  const area = { ...box, kind: 'area', radius: Math.min(cell.radius * box.height, box.width / 2) } as const;
  const outlined: AreaMark = { ...area, ...(hasBox && { stroke: cell.line, lineWidth: cell.width }) };
  const outline = hasBox ? [outlined] : [];
  const marks: readonly Mark[] = !fill
    ? outline
    : block || cell.fill
      ? [{ ...outlined, fill, opacity: isInside ? 1 : 0.3 }]
      : // The page shows through the other days of such a look, so it shows through this colour, too.
        [{ ...area, ...glaze(fill) }, ...outline];
  if (!isInside && !number.other) return marks;
  const plain = isInside ? (code === 'SAT' && number.saturday) || number.colour : number.other;
  const ink = free ? number.sunday : plain;
  const isBold = isInside && (number.isBold || (free && number.isSundayBold));
  const date = isInside ? day : new Date(drawn.month.year, drawn.month.month, day).getDate();
  return [
    ...marks,
    ...dayMarks(look, place, { date: String(date), colour: ink, isBold }, type, drawn.widthOf),
    ...noteLines(look, box),
  ];
}

/** The lines for handwritten notes, from the bottom of a day up to its number. */
function noteLines({ notes, number }: MonthStyle, { left, top, width, height }: Box): readonly Mark[] {
  const side = height * 0.09;
  const count = notes && Math.floor((height - side - height * (0.12 + number.size)) / notes + 1);
  return Array.from({ length: count }, (_, index) =>
    across(left + side, top + height - side - index * notes, width - 2 * side, '#c9ced6', 0.015),
  );
}
