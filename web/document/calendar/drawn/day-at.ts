import { Point, Size } from '../../project';
import { familyPlanner } from './family';
import { Look } from './looks';
import { Arrangement, DayPlace, DrawnMonth } from './month';
import { monthTable } from './month-table';
import { monthColumn, monthStrip } from './strips';
import { weekBands } from './weeks';

/** Each kind of look arranges its month in its own way. */
export const arrangements: Readonly<Record<Look['kind'], Arrangement>> = {
  table: monthTable,
  weeks: weekBands,
  strip: monthStrip,
  column: monthColumn,
  family: familyPlanner,
};

/** The day that a point of a drawn month lies in, from its grid's corner. */
export const dayAt = (look: Look, size: Size, drawn: DrawnMonth, { x, y }: Point): DayPlace | undefined =>
  arrangements[look.kind]
    .days(look, size, drawn)
    .find(({ left, top, width, height }) => x >= left && x < left + width && y >= top && y < top + height);
