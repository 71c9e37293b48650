/*
 * Draws a month as full-width week bands below a title and a grey band that lists the customer's
 * entries. The places of the days and the marks both come from `tableOf`, so they agree only if it
 * gets the same look, size and month each time. Marks are drawn in order, so the grey band has to
 * come before the entries, or its fill would cover them.
 */
import { getDays } from '../../months';
import type { Size } from '../../project';
import type { Mark } from '../marks';
import type { MonthStyle } from './looks';
import {
  type Arrangement,
  type DayPlace,
  daysOf,
  type DrawnMonth,
  entriesOn,
  isFreeDay,
  labelOf,
  textMark,
  titleMarks,
} from './month';
import { cellOf, tableOf } from './month-table';

/** A band for each week, with its days below and room to write above, and a band for the whole month at the top. */
export const weekBands: Arrangement = {
  days: (look, size, drawn) =>
    daysOf(drawn).map((day): DayPlace => ({ ...cellOf(tableOf(look, size, drawn), day), day })),

  marks(look, size, drawn) {
    const table = tableOf(look, size, drawn);
    const { head, top, column, row, rows, offset } = table;
    const { cell, number, weekday } = look;
    const box = { kind: 'area', left: 0, width: size.width, stroke: cell.line, lineWidth: cell.width } as const;
    const pad = row * 0.12;
    const { week: weekWord } = wordsOf(drawn);
    const bands = Array.from({ length: rows }, (_, week) => {
      const up = top + week * row;
      // `offset` counts the cells before day 1, so a week can begin at zero or below. With an
      // offset of 5, the first week runs from -4 to 2 and the next from 3 to 9.
      const first = 1 - offset + week * 7;
      const days = Array.from({ length: 7 }, (_each, index) => first + index);
      const span = `${weekWord} ${week + 1}: ${dateOf(drawn, first)} – ${dateOf(drawn, first + 6)}`;
      return [
        { ...box, top: up, height: row },
        textMark(look, span, { left: pad, top: up, width: column * 2, height: row * 0.5 }, row * 0.26, weekday.colour, {
          align: 'left',
        }),
        ...days.map((day) => {
          const isInside = day >= 1 && day <= getDays(drawn.month);
          // Days of the neighbouring months complete the first and last weeks in their own colour.
          // They are sorted out first, so `isFreeDay` is asked only about days of this month.
          const colour = !isInside ? number.other : isFreeDay(drawn, day) ? number.sunday : number.colour;
          // The cell supplies the column. The date itself takes the strip from 45% to 95% of the
          // band's height, so that it stands below the line with the week's span.
          const place = { ...cellOf(table, day), top: up + row * 0.45, height: row * 0.5 };
          const inner = { ...place, left: place.left + pad, width: column - 2 * pad };
          return textMark(look, dateOf(drawn, day), inner, row * 0.36, colour, { align: 'left', isBold: isInside });
        }),
      ];
    });
    return [
      ...titleMarks(look, size.width, head, drawn),
      { ...box, top: head, height: (top - head) * 0.86, fill: '#f5f5f5' },
      ...bands.flat(),
      ...noted(look, size, drawn),
    ];
  },
};

/**
 * `Date` carries days outside the month over into its neighbours: for May 2027, day -4 gives 26
 * and day 32 gives 1. Months count from 0 here, as `Date` expects.
 */
const dateOf = ({ month }: DrawnMonth, day: number): string => String(new Date(month.year, month.month, day).getDate());

/** The customer's entries. They stand in the band at the top, so that there is room to write in the weeks. */
function noted(look: MonthStyle, size: Size, drawn: DrawnMonth): readonly Mark[] {
  const { head, top, row } = tableOf(look, size, drawn);
  const dates = daysOf(drawn).flatMap((day) => entriesOn(drawn, day));
  const pad = row * 0.12;
  const height = (top - head) * 0.86;
  const [first, rest] = [size.width * 0.3, size.width * 0.7 - 3 * pad];
  const { colour } = look.number;
  const heading = { left: pad, top: head, width: first, height };
  // Up to nine entries, a line is added for every three. Beyond that the lines get longer instead:
  // ten entries make lines of 4, 4 and 2. Without entries `lines` is 0 and `perLine` is NaN, which
  // is not used because no line is made.
  const lines = Math.min(LINES, Math.ceil(dates.length / 3));
  const perLine = Math.ceil(dates.length / lines);
  return [
    textMark(look, wordsOf(drawn).dates, heading, height * 0.34, colour, { align: 'left', isBold: true }),
    ...Array.from({ length: lines }, (_, index) => {
      const entries = dates.slice(index * perLine, (index + 1) * perLine);
      const text = entries.map((entry) => `${entry.date}. ${labelOf(entry)}`).join('  ·  ');
      // The extra 0.6 leaves a margin of 0.3 lines above and below three full lines. Fewer lines
      // keep this height and are centred as a block.
      const line = height / (LINES + 0.6);
      const up = head + (height - lines * line) / 2 + index * line;
      const box = { left: first + 2 * pad, top: up, width: rest, height: line };
      return { ...textMark(look, text, box, line * 0.8, colour, { align: 'left' }), entries };
    }),
  ];
}

/** The number of lines with entries for which the band at the top has room. */
const LINES = 3;

interface Words {
  readonly dates: string;
  readonly week: string;
}

/** The words of this look that the shop's calendar texts don't include. */
const words: Readonly<Record<string, Words>> = {
  DE: { dates: 'Aufgaben und Termine', week: 'Woche' },
  EN: { dates: 'Assignments and dates', week: 'Week' },
  FR: { dates: 'Devoirs et dates', week: 'Semaine' },
  IT: { dates: 'Compiti e date', week: 'Settimana' },
  ES: { dates: 'Tareas y fechas', week: 'Semana' },
  NL: { dates: 'Taken en afspraken', week: 'Week' },
  DA: { dates: 'Opgaver og datoer', week: 'Uge' },
  SV: { dates: 'Uppgifter och datum', week: 'Vecka' },
  BR: { dates: 'Tarefas e datas', week: 'Semana' },
  PT: { dates: 'Tarefas e datas', week: 'Semana' },
  JP: { dates: '課題と予定', week: '第' },
  JA: { dates: '課題と予定', week: '第' },
};
const wordsOf = ({ language }: DrawnMonth): Words => words[language] ?? words['EN']!;
