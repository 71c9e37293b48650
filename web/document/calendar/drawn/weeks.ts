import { getDays } from '../../months';
import { Size } from '../../project';
import { dateKey } from '../texts';
import { Look } from './looks';
import { Arrangement, DayPlace, daysOf, DrawnMonth, entriesOn, isFree, labelOf, set, titleMarks } from './month';
import { cellOf, tableOf } from './month-table';

/** A band for each week with its days below and room to write above, and one for the whole month on top. */
export const weekBands: Arrangement = {
  days: (look, size, drawn) =>
    daysOf(drawn).map((day): DayPlace => ({ ...cellOf(tableOf(look, size, drawn), day), day })),

  marks(look, size, drawn) {
    const table = tableOf(look, size, drawn);
    const { head, top, column, row, rows, offset } = table;
    const { cell, number, weekday } = look;
    const box = { kind: 'area', left: 0, width: size.width, stroke: cell.line, lineWidth: cell.width } as const;
    const pad = row * 0.12;
    const bands = Array.from({ length: rows }, (_, week) => {
      const up = top + week * row;
      const first = 1 - offset + week * 7;
      const days = Array.from({ length: 7 }, (_each, index) => first + index);
      const span = `${dateOf(drawn, first)} – ${dateOf(drawn, first + 6)}`;
      return [
        { ...box, top: up, height: row },
        set(look, span, { left: pad, top: up, width: column * 2, height: row * 0.5 }, row * 0.26, weekday.colour, {
          align: 'left',
        }),
        ...days.map((day) => {
          const isInside = day >= 1 && day <= getDays(drawn.month);
          const colour = !isInside ? number.other : isFree(drawn, day) ? number.sunday : number.colour;
          const place = { ...cellOf(table, day), top: up + row * 0.45, height: row * 0.5 };
          const inner = { ...place, left: place.left + pad, width: column - 2 * pad };
          return set(look, dateOf(drawn, day), inner, row * 0.36, colour, { align: 'left', isBold: isInside });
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

const dateOf = ({ month }: DrawnMonth, day: number): string => String(new Date(month.year, month.month, day).getDate());

/** What the customer has entered stands in the band on top, with its day. */
function noted(look: Look, size: Size, drawn: DrawnMonth) {
  const { head, top, row } = tableOf(look, size, drawn);
  const text = daysOf(drawn)
    .flatMap((day) =>
      entriesOn(drawn, day).map((entry) => `${Number(dateKey(drawn.month, day).slice(8))}. ${labelOf(entry)}`),
    )
    .join('   ');
  const pad = row * 0.12;
  const band = { left: pad, top: head, width: size.width - 2 * pad, height: (top - head) * 0.86 };
  return text ? [set(look, text, band, (top - head) * 0.3, look.number.colour, { align: 'left' })] : [];
}
