import type { ProjectContext } from '../../context';
import { gridMonths, isSameMonth } from '../../months';
import { type DayEntry, POINT, type Project } from '../../project';
import { isHoliday } from '../entries';
import { LEGIBLE } from './common-size';
import { monthStyleOf } from './looks';

/** At most so many entries of a day. Holidays give way to what the customer has entered. */
export function withRoom(most: number, entries: readonly DayEntry[]): readonly DayEntry[] {
  const own = entries.filter((entry) => !isHoliday(entry));
  const shown = new Set([...own, ...entries.filter(isHoliday)].slice(0, most));
  return entries.filter((entry) => shown.has(entry));
}

export interface CrowdedEntry {
  readonly entry: DayEntry;
  /** Printed too small to be read; all others aren't printed. */
  readonly isSmall: boolean;
}

/** The customer's entries that their day has too little room for. Looks without any words say so themselves. */
export function crowdedEntries(
  project: Project,
  { monthMarks }: Pick<ProjectContext, 'monthMarks'>,
): readonly CrowdedEntry[] {
  const { calendar, pages } = project;
  const drawn = calendar?.look && monthStyleOf(calendar.look);
  if (!calendar || drawn?.kind !== 'table' || drawn.events !== 'text') return [];
  const months = gridMonths(project);
  return pages.flatMap(({ objects }) =>
    objects.flatMap((grid) => {
      const month = months.get(grid.elementId);
      const marks = month && grid.elementType === 'calendar-grid' && monthMarks?.(grid, month, calendar);
      if (!marks) return [];
      const sizes = new Map(
        marks.flatMap((mark) => (mark.kind === 'text' && mark.entry ? [[mark.entry, mark.size]] : [])),
      );
      return calendar.entries
        .filter((entry) => isSameMonth(entry, month) && !isHoliday(entry))
        .filter((entry) => (sizes.get(entry) ?? 0) * POINT < LEGIBLE * 0.99)
        .map((entry) => ({ entry, isSmall: sizes.has(entry) }));
    }),
  );
}
