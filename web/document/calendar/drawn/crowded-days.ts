import type { ProjectContext } from '../../context';
import { gridMonths, isSameMonth } from '../../months';
import { type DayEntry, POINT, type Project } from '../../project';
import { isHoliday } from '../entries';
import { LEGIBLE } from './common-size';
import { hidesDates } from './looks';

/**
 * Limits a day's entries to `most`. Holidays are dropped before entries of the customer, and long ones before short.
 */
export function limitEntries(most: number, entries: readonly DayEntry[]): readonly DayEntry[] {
  const lengthOf = (entry: DayEntry) => (entry.shortLabel ?? entry.text).length;
  const ranked = entries.toSorted(
    (one, other) => Number(isHoliday(one)) - Number(isHoliday(other)) || lengthOf(one) - lengthOf(other),
  );
  const shown = new Set(ranked.slice(0, most));
  return entries.filter((entry) => shown.has(entry));
}

export interface CrowdedEntry {
  readonly entry: DayEntry;
  /** The entry is printed too small to be read. Otherwise it isn't printed at all. */
  readonly isSmall: boolean;
}

/**
 * The entries for which a day has too little room, or whose text the months don't show at all. Such months show
 * holidays by the colour of their day, which is enough.
 */
export function crowdedEntries(
  project: Project,
  { monthMarks }: Pick<ProjectContext, 'monthMarks'>,
): readonly CrowdedEntry[] {
  const { calendar, pages } = project;
  if (!calendar) return [];
  const namesHolidays = !!calendar.look && !hidesDates(calendar);
  const months = gridMonths(project);
  return pages.flatMap(({ objects }) =>
    objects.flatMap((grid) => {
      const month = months.get(grid.elementId);
      const marks = month && grid.elementType === 'calendar-grid' && monthMarks?.(grid, month, calendar);
      if (!marks) return [];
      const sizes = new Map(
        marks.flatMap((mark) => (mark.kind === 'text' ? (mark.entries ?? []).map((entry) => [entry, mark.size]) : [])),
      );
      return calendar.entries
        .filter((entry) => isSameMonth(entry, month) && (namesHolidays || entry.type !== 'holiday'))
        .filter((entry) => (sizes.get(entry) ?? 0) * POINT < LEGIBLE * 0.99)
        .map((entry) => ({ entry, isSmall: sizes.has(entry) }));
    }),
  );
}
