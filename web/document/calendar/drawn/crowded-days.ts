import type { ProjectContext } from '../../context';
import { gridMonths, isSameMonth } from '../../months';
import { type DayEntry, POINT, type Project } from '../../project';
import { isHoliday } from '../entries';
import type { TextMark } from '../marks';
import { LEGIBLE } from './common-size';
import { monthStyleOf } from './looks';

/** At most so many entries of a day. Holidays give way to what the customer has entered. */
export function withRoom(most: number, entries: readonly DayEntry[]): readonly DayEntry[] {
  const own = entries.filter((entry) => !isHoliday(entry));
  const shown = new Set([...own, ...entries.filter(isHoliday)].slice(0, most));
  return entries.filter((entry) => shown.has(entry));
}

/**
 * The customer's entries that their day has no room for: they won't be printed, or too small to be read. Looks without any
 * words say so themselves.
 */
export function withoutRoom(project: Project, { monthMarks }: Pick<ProjectContext, 'monthMarks'>): readonly DayEntry[] {
  const { calendar, pages } = project;
  const drawn = calendar?.look && monthStyleOf(calendar.look);
  if (!calendar || drawn?.kind !== 'table' || drawn.events !== 'text') return [];
  const months = gridMonths(project);
  return pages.flatMap(({ objects }) =>
    objects.flatMap((grid) => {
      const month = months.get(grid.elementId);
      const marks = month && grid.elementType === 'calendar-grid' && monthMarks?.(grid, month, calendar);
      if (!marks) return [];
      const isLegible = ({ size }: TextMark) => size * POINT > LEGIBLE * 0.99;
      const shown = new Set(marks.map((mark) => mark.kind === 'text' && isLegible(mark) && mark.entry));
      return calendar.entries.filter((entry) => isSameMonth(entry, month) && !isHoliday(entry) && !shown.has(entry));
    }),
  );
}
