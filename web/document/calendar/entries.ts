import { diff_months } from '../months';
import type { CalendarRange, DayEntry, Month } from '../project';
import { isPlanner } from './drawn/looks';
import { dateKey } from './texts';

/** A day of a calendar. `member` is its column in a family planner; without it, the day is everybody's. */
export interface CalendarDate extends Month {
  readonly date: number;
  /** Id of the family member. */
  readonly member?: string;
}

export const keyOfEntry = (entry: CalendarDate): string => dateKey(entry, entry.date);

/** Reads a date in the format of the shop, such as "2027-01-31". */
export function dateOfKey(key: string): CalendarDate | undefined {
  const [year, month, date] = key.split(/[-_]/).map(Number);
  return year && month && date ? { year, month: month - 1, date } : undefined;
}

export const isInRange = ({ first, last }: Pick<CalendarRange, 'first' | 'last'>, month: Month): boolean =>
  diff_months(first, month) > 0 && diff_months(month, last) > 0;

export const isHoliday = ({ source }: DayEntry): boolean => source === 'system';

/** The customer's own entries for a day. Only a family planner shows those of its members apart. */
export const ownEntriesOn = (calendar: CalendarRange, day: CalendarDate): readonly DayEntry[] =>
  calendar.entries.filter(
    (entry) =>
      !isHoliday(entry) &&
      keyOfEntry(entry) === keyOfEntry(day) &&
      (entry.member === day.member || !isPlanner(calendar)),
  );

/** Replaces the customer's entries for one day. Holidays and the entries for other days and family members stay. */
export function withOwnEntries(
  calendar: CalendarRange,
  day: CalendarDate,
  entries: readonly DayEntry[],
): CalendarRange {
  const former = new Set(ownEntriesOn(calendar, day));
  const others = calendar.entries.filter((entry) => !former.has(entry));
  const place = calendar.entries.findIndex((entry) => former.has(entry));
  return { ...calendar, entries: others.toSpliced(place < 0 ? others.length : place, 0, ...entries) };
}

/** Changes the text of an entry. Drops its short label, which belongs to the old text. */
export const renamedEntry = (entry: DayEntry, text: string): DayEntry =>
  text === entry.text ? entry : { ...entry, text, shortLabel: undefined };

/** The colours of entries, by type. */
export const eventColours: Readonly<Record<string, string>> = {
  event: '#2563eb',
  birthday: '#ec4899',
  travel: '#0ea5e9',
  note: '#f59e0b',
  custom: '#6b7280',
};

const holidayColour = '#dc2626';

/** The holidays of a calendar as entries. `holidays` has their names by date. */
export const holidayEntries = (holidays: ReadonlyMap<string, string>, range: CalendarRange): readonly DayEntry[] =>
  [...holidays].flatMap(([key, text]) => {
    const day = dateOfKey(key);
    if (!day || !isInRange(range, day)) return [];
    return { ...day, text, color: holidayColour, type: 'holiday', source: 'system' as const };
  });

const holidayKey = ({ holidays }: CalendarRange, entry: DayEntry): string => `${holidays}:${keyOfEntry(entry)}`;

/** The `removedHolidays` of a calendar that is about to get other months or another country. */
export function removedHolidays(calendar: CalendarRange, holidays: ReadonlyMap<string, string>): readonly string[] {
  const all = holidayEntries(holidays, calendar);
  const [known, shown] = [all, calendar.entries.filter(isHoliday)].map(
    (entries) => new Set(entries.map((entry) => holidayKey(calendar, entry))),
  );
  const former = calendar.removedHolidays?.filter((key) => !known!.has(key)) ?? [];
  return [...former, ...[...known!].filter((key) => !shown!.has(key))];
}

/** Gives a calendar its holidays, except those that the customer has removed. */
export function withHolidays(calendar: CalendarRange, holidays: ReadonlyMap<string, string>): CalendarRange {
  const removed = new Set(calendar.removedHolidays);
  const shown = holidayEntries(holidays, calendar).filter((entry) => !removed.has(holidayKey(calendar, entry)));
  return { ...calendar, entries: [...calendar.entries.filter((entry) => !isHoliday(entry)), ...shown] };
}
