import type { Point, Size } from '../../project';
import type { Mark } from '../marks';
import { familyPlanner } from './family';
import type { MonthStyle } from './looks';
import type { Arrangement, DayPlace, DrawnMonth } from './month';
import { monthTable } from './month-table';
import { monthColumn, monthStrip } from './strips';
import { weekBands } from './weeks';

/** The arrangement of a month for each kind of look. */
const arrangements: Readonly<Record<MonthStyle['kind'], Arrangement>> = {
  table: monthTable,
  weeks: weekBands,
  strip: monthStrip,
  column: monthColumn,
  family: familyPlanner,
};

/** Everything that a drawn month consists of, the lowest mark first. Its outer lines stay inside its box. */
export function drawMonth(look: MonthStyle, { width, height }: Size, drawn: DrawnMonth): readonly Mark[] {
  const line = Math.max(look.frame, look.cell.lines === 'none' ? 0 : look.cell.width);
  const marks = arrangements[look.kind].marks(look, { width: width - line, height: height - line }, drawn);
  return marks.map((mark) => ({ ...mark, left: mark.left + line / 2, top: mark.top + line / 2 }));
}

/** The boxes of a drawn month's days, relative to the corner of its grid. */
export const dayPlaces = (look: MonthStyle, size: Size, drawn: DrawnMonth): readonly DayPlace[] =>
  arrangements[look.kind].days(look, size, drawn);

/** The day at a point of a drawn month. The point is relative to the corner of the grid. */
export const dayAt = (look: MonthStyle, size: Size, drawn: DrawnMonth, { x, y }: Point): DayPlace | undefined =>
  dayPlaces(look, size, drawn).find(
    ({ left, top, width, height }) => x >= left && x < left + width && y >= top && y < top + height,
  );
