import type { Point, Size } from '../../project';
import type { Mark } from '../marks';
import { familyPlanner } from './family';
import type { MonthStyle } from './looks';
import type { Arrangement, DayPlace, DrawnMonth } from './month';
import { monthTable } from './month-table';
import { monthColumn, monthStrip } from './strips';
import { weekBands } from './weeks';

/** Each kind of look arranges its month in its own way. */
const arrangements: Readonly<Record<MonthStyle['kind'], Arrangement>> = {
  table: monthTable,
  weeks: weekBands,
  strip: monthStrip,
  column: monthColumn,
  family: familyPlanner,
};

/** A drawn month: what there is to draw, from the lowest to the highest. Its outer lines lie inside its box. */
export function drawMonth(look: MonthStyle, { width, height }: Size, drawn: DrawnMonth): readonly Mark[] {
  const line = Math.max(look.frame, look.cell.lines === 'none' ? 0 : look.cell.width);
  const marks = arrangements[look.kind].marks(look, { width: width - line, height: height - line }, drawn);
  return marks.map((mark) => ({ ...mark, left: mark.left + line / 2, top: mark.top + line / 2 }));
}

/** Where the days of a drawn month lie, from its grid's corner. */
export const dayPlaces = (look: MonthStyle, size: Size, drawn: DrawnMonth): readonly DayPlace[] =>
  arrangements[look.kind].days(look, size, drawn);

/** The day that a point of a drawn month lies in, from its grid's corner. */
export const dayAt = (look: MonthStyle, size: Size, drawn: DrawnMonth, { x, y }: Point): DayPlace | undefined =>
  dayPlaces(look, size, drawn).find(
    ({ left, top, width, height }) => x >= left && x < left + width && y >= top && y < top + height,
  );
