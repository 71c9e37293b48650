import {
  type CalendarDate,
  eventColours,
  holidayEntries,
  isHoliday,
  isInRange,
  keyOfEntry,
} from '#web/document/calendar/entries';
import { getDays } from '#web/document/months';
import { newId } from '#web/document/new-id';
import type { CalendarRange, DayEntry } from '#web/document/project';

/** A holiday or one of the customer's dates that a calendar can show. */
export interface EventChoice {
  readonly id: string;
  readonly entry: DayEntry;
  readonly isChosen: boolean;
}

/**
 * All dates that the calendar can show: holidays, dates that it already has, and dates that the customer has saved
 * before.
 */
export function eventChoices(
  calendar: CalendarRange,
  holidays: ReadonlyMap<string, string>,
  saved: readonly DayEntry[],
): readonly EventChoice[] {
  const shown = calendar.entries.filter((entry) => isInRange(calendar, entry));
  const own = shown.filter((entry) => !isHoliday(entry));
  const shownHolidays = new Set(shown.filter(isHoliday).map(keyOfEntry));
  return sorted([
    ...holidayEntries(holidays, calendar).map((entry) => choice(entry, shownHolidays.has(keyOfEntry(entry)))),
    ...own.map((entry) => choice(entry, true)),
    ...savedFor(calendar, saved).map((entry) => choice(entry, false)),
  ]);
}

/** The years whose saved dates a calendar can show. Birthdays of the year before recur in it. */
export const yearsOfSaved = ({ first, last }: Pick<CalendarRange, 'first' | 'last'>): readonly number[] =>
  Array.from({ length: last.year - first.year + 2 }, (_, index) => first.year - 1 + index);

/**
 * Saved dates within the calendar's months that the calendar doesn't have yet. Ignores family members, which aren't
 * saved.
 */
export function savedFor(calendar: CalendarRange, saved: readonly DayEntry[]): readonly DayEntry[] {
  const unowned = (entry: DayEntry): string => wordsOf({ ...entry, member: undefined });
  const known = new Set(calendar.entries.filter((entry) => !isHoliday(entry)).map(unowned));
  const recurring = saved.flatMap((entry) => {
    const days = isYearly(entry.type ?? '') ? daysFor(entry.type!, entry, calendar) : [];
    return days.map((day) => ({ ...entry, ...day }));
  });
  return [...saved.filter((entry) => isInRange(calendar, entry)), ...recurring].filter((entry) => {
    const isNew = !known.has(unowned(entry));
    known.add(unowned(entry));
    return isNew;
  });
}

/** Replaces the holidays with those of another country, all ticked. The customer's own dates stay as they are. */
export const withOtherHolidays = (
  choices: readonly EventChoice[],
  calendar: CalendarRange,
  holidays: ReadonlyMap<string, string>,
): readonly EventChoice[] =>
  sorted([
    ...choices.filter(({ entry }) => !isHoliday(entry)),
    ...holidayEntries(holidays, calendar).map((entry) => choice(entry, true)),
  ]);

/** Whether dates of this type recur every year. The year that is entered for them is usually the year of birth. */
export const isYearly = (type: string): boolean => type === 'birthday';

/**
 * The days of the calendar on which a date of this type falls. In years without 29 February, it falls on the day
 * before.
 */
export function daysFor(
  type: string,
  day: CalendarDate,
  calendar: CalendarRange,
): readonly (CalendarDate & Pick<DayEntry, 'yearlyDate'>)[] {
  const { first, last } = calendar;
  const years = Array.from({ length: last.year - first.year + 1 }, (_, index) => first.year + index);
  const inYear = (year: number) => {
    const last = getDays({ ...day, year });
    return { ...day, year, ...(day.date > last ? { date: last, yearlyDate: day.date } : { yearlyDate: undefined }) };
  };
  const days = isYearly(type) ? years.map(inYear) : [day];
  return days.filter((each) => isInRange(calendar, each));
}

/** Copies yearly dates from the calendar's previous months to its new ones. */
export function withYearly(calendar: CalendarRange, former: CalendarRange): CalendarRange {
  const known = new Set(calendar.entries.map(wordsOf));
  const yearly = calendar.entries.filter((entry) => isYearly(entry.type ?? '') && isInRange(former, entry));
  const added = yearly.flatMap((entry) =>
    daysFor(entry.type!, { ...entry, date: entry.yearlyDate ?? entry.date }, calendar).flatMap((day) => {
      const next = { ...entry, ...day };
      if (isInRange(former, day) || known.has(wordsOf(next))) return [];
      known.add(wordsOf(next));
      return next;
    }),
  );
  return added.length ? { ...calendar, entries: [...calendar.entries, ...added] } : calendar;
}

/** Adds a new date, already ticked. It replaces a date with the same text on the same day. */
export function withNewEntry(choices: readonly EventChoice[], entry: DayEntry): readonly EventChoice[] {
  const text = entry.text.trim();
  if (!text) return choices;
  const added = { ...entry, text, color: entry.color || eventColours[entry.type ?? 'event']! };
  const rest = choices.filter((each) => isHoliday(each.entry) || wordsOf(each.entry) !== wordsOf(added));
  return sorted([...rest, choice(added, true)]);
}

/**
 * Gives the calendar the ticked dates. Keeps the dates of months that it doesn't have now, in case it gets them again.
 */
export function withChoices(calendar: CalendarRange, choices: readonly EventChoice[]): CalendarRange {
  const elsewhere = calendar.entries.filter((entry) => !isInRange(calendar, entry) && !isHoliday(entry));
  return { ...calendar, entries: [...elsewhere, ...choices.flatMap(({ entry, isChosen }) => (isChosen ? entry : []))] };
}

/** The customer's saved dates after a choice. Saved dates of other months stay. */
export const savedAfter = (
  saved: readonly DayEntry[],
  calendar: CalendarRange,
  choices: readonly EventChoice[],
): readonly DayEntry[] => [
  ...saved.filter((entry) => !isInRange(calendar, entry)),
  ...choices.flatMap(({ entry }) => (isHoliday(entry) ? [] : entry)),
];

const choice = (entry: DayEntry, isChosen: boolean): EventChoice => ({ id: newId(), entry, isChosen });

const wordsOf = (entry: DayEntry): string =>
  [keyOfEntry(entry), entry.member ?? '', entry.text.trim().toLowerCase()].join(' ');

const sorted = (choices: readonly EventChoice[]): readonly EventChoice[] =>
  choices.toSorted(
    (a, b) => keyOfEntry(a.entry).localeCompare(keyOfEntry(b.entry)) || a.entry.text.localeCompare(b.entry.text),
  );
