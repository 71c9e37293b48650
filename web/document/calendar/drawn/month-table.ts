import { getDays, weekdayOf } from '../../months';
import type { Box, Size } from '../../project';
import type { AreaMark, Mark } from '../marks';
import { inset, numberMarks } from './day-marks';
import type { MonthStyle } from './looks';
import {
  across,
  type Arrangement,
  daysOf,
  down,
  type DrawnMonth,
  entriesOn,
  glaze,
  isFreeDay,
  set,
  titleMarks,
  weekdayName,
} from './month';

/** Weeks below each other, each day in a cell of its own. */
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
      ...places.flatMap((day) => cellMarks(look, table, drawn, day)),
      ...lines,
      ...(cell.lines === 'grid' ? [across(0, table.head, size.width, cell.line, cell.width * 2)] : []),
      ...(frame ? [{ ...around, kind: 'area' as const, stroke: cell.line, lineWidth: frame }] : []),
    ];
  },
};

export interface Table {
  /** Height of the title, and where the days begin below the weekdays. */
  readonly head: number;
  readonly top: number;
  readonly column: number;
  readonly row: number;
  readonly rows: number;
  /** Cells before the first day. */
  readonly offset: number;
}

/** Where nobody sees an empty week, months always have six, so that their days are equally large beside each other. */
export function tableOf(
  { title, weekday, number, cell }: MonthStyle,
  { width, height }: Size,
  drawn: DrawnMonth,
): Table {
  const head = height * title.height;
  const top = head + height * weekday.height;
  const offset = Math.max(0, drawn.texts.week.indexOf(weekdayOf(drawn.month, 1)));
  const rows = number.other || cell.lines === 'none' ? 6 : Math.ceil((offset + getDays(drawn.month)) / 7);
  return { head, top, column: width / 7, row: (height - top) / rows, rows, offset };
}

export function cellOf({ top, column, row, offset }: Table, day: number): Box {
  const index = offset + day - 1;
  return { left: (index % 7) * column, top: top + Math.floor(index / 7) * row, width: column, height: row };
}

/** The names of the days stand where the numbers stand. */
function weekdayMarks(look: MonthStyle, { head, top, column, row }: Table, drawn: DrawnMonth): readonly Mark[] {
  const { weekday, blocks, number, cell } = look;
  const isMiddle = number.at === 'middle';
  const indent = isMiddle ? 0 : (cell.gap * row) / 2 + inset(look, row * (1 - cell.gap));
  const size = Math.min((top - head) * weekday.size * 1.5, column * 0.3);
  return drawn.texts.week.map((code, index) =>
    set(
      look,
      weekdayName(drawn, code),
      { left: index * column + indent, top: head, width: column - indent, height: top - head },
      size,
      blocks[index] ?? weekday.colour,
      { align: isMiddle ? 'center' : 'left', isBold: look.font !== 'Lora' },
    ),
  );
}

function cellMarks(look: MonthStyle, table: Table, drawn: DrawnMonth, day: number): readonly Mark[] {
  const { cell, number, blocks } = look;
  const isInside = day >= 1 && day <= getDays(drawn.month);
  const hasBox = cell.lines === 'boxes';
  if (!isInside && !number.other && !hasBox) return [];
  const whole = cellOf(table, day);
  const gap = cell.gap * table.row;
  const box = {
    left: whole.left + gap / 2,
    top: whole.top + gap / 2,
    width: whole.width - gap,
    height: whole.height - gap,
  };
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
      : // Most days show the page itself, and so do these.
        [{ ...area, ...glaze(fill) }, ...outline];
  if (!isInside && !number.other) return marks;
  const entries = isInside ? entriesOn(drawn, day) : [];
  const plain = isInside ? (code === 'SAT' && number.saturday) || number.colour : block ? '#ffffff' : number.other;
  const ink = free ? number.sunday : plain;
  const isBold = isInside && (number.isBold || (free && number.isSundayBold));
  const date = isInside ? day : new Date(drawn.month.year, drawn.month.month, day).getDate();
  const size = Math.min(number.size * table.row, table.column * 0.42);
  return [
    ...marks,
    ...numberMarks(look, box, { date: String(date), size, colour: ink, isBold }, entries, drawn.widthOf),
    ...noteLines(look, box),
  ];
}

function noteLines({ notes }: MonthStyle, { left, top, width, height }: Box): readonly Mark[] {
  const side = height * 0.09;
  return Array.from({ length: notes }, (_, index) =>
    across(left + side, top + height * (0.42 + (0.5 * (index + 0.5)) / notes), width - 2 * side, '#c9ced6', 0.015),
  );
}
