import {
  type CalendarDate,
  eventColours,
  holidayEntries,
  isHoliday,
  isInRange,
  keyOfEntry,
  withHolidays,
} from '#web/document/calendar/entries';
import { getDays } from '#web/document/months';
import { newId } from '#web/document/new-id';
import type { CalendarRange, DayEntry } from '#web/document/project';

type Months = Pick<CalendarRange, 'first' | 'last'>;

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
  const own = calendar.entries.filter((entry) => isInRange(calendar, entry) && !isHoliday(entry));
  return sorted([
    ...holidayChoices(calendar, holidays),
    ...own.map((entry) => choice(entry, true)),
    ...savedFor(calendar, saved).map((entry) => choice(entry, false)),
  ]);
}

function holidayChoices(calendar: CalendarRange, holidays: ReadonlyMap<string, string>): readonly EventChoice[] {
  const shown = new Set(calendar.entries.filter(isHoliday).map(keyOfEntry));
  return holidayEntries(holidays, calendar).map((entry) => choice(entry, shown.has(keyOfEntry(entry))));
}

/** The years whose saved dates a calendar can show. Birthdays of the years before and after recur in it. */
export const yearsOfSaved = ({ first, last }: Months): readonly number[] =>
  Array.from({ length: last.year - first.year + 3 }, (_, index) => first.year - 1 + index);

/**
 * Saved dates within the calendar's months that the calendar doesn't have yet. Ignores family members, which aren't
 * saved.
 */
export function savedFor(calendar: CalendarRange, saved: readonly DayEntry[]): readonly DayEntry[] {
  const known = new Set(calendar.entries.filter((entry) => !isHoliday(entry)).map(unowned));
  const recurring = saved.flatMap((entry) => recurrences(entry, calendar));
  return [...saved.filter((entry) => isInRange(calendar, entry)), ...recurring].filter((entry) => {
    const isNew = !known.has(unowned(entry));
    known.add(unowned(entry));
    return isNew;
  });
}

/** Replaces the holidays with those of the calendar's new country. The customer's own dates stay as they are. */
export const withOtherHolidays = (
  choices: readonly EventChoice[],
  calendar: CalendarRange,
  holidays: ReadonlyMap<string, string>,
): readonly EventChoice[] =>
  sorted([
    ...choices.filter(({ entry }) => !isHoliday(entry)),
    ...holidayChoices(withHolidays(calendar, holidays), holidays),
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
  months: Months,
): readonly (CalendarDate & Pick<DayEntry, 'yearlyDate'>)[] {
  const { first, last } = months;
  const years = Array.from({ length: last.year - first.year + 1 }, (_, index) => first.year + index);
  const inYear = (year: number) => {
    const last = getDays({ ...day, year });
    return { ...day, year, ...(day.date > last ? { date: last, yearlyDate: day.date } : { yearlyDate: undefined }) };
  };
  const days = isYearly(type) ? years.map(inYear) : [day];
  return days.filter((each) => isInRange(months, each));
}

/** The days of a yearly date in these months, as entries. Empty for all other dates. */
export function recurrences(entry: DayEntry, months: Months): readonly DayEntry[] {
  const { type = '', date, yearlyDate = date } = entry;
  return isYearly(type)
    ? daysFor(type, { ...entry, date: yearlyDate }, months).map((day) => ({ ...entry, ...day }))
    : [];
}

/**
 * Returns a function that tells whether a date of another year is outdated. A yearly date is the same in every year, so
 * it has to be among the dates of the calendar's months, unless the customer has removed or renamed it.
 */
function isOutdated(months: Months, entries: readonly DayEntry[], words: (entry: DayEntry) => string) {
  const there = new Set(entries.map(words));
  return (entry: DayEntry): boolean => {
    const days = isInRange(months, entry) ? [] : recurrences(entry, months);
    return days.length > 0 && !days.some((day) => there.has(words(day)));
  };
}

/** Brings yearly dates from the calendar's previous months to its new ones. */
export function withYearly(calendar: CalendarRange, former: CalendarRange): CalendarRange {
  const isGone = isOutdated(former, calendar.entries, wordsOf);
  const entries = calendar.entries.filter((entry) => !isGone(entry));
  const known = new Set(entries.map(wordsOf));
  const added = entries.flatMap((entry) => {
    const years = recurrences(entry, former).map(({ year }) => year);
    return recurrences(entry, calendar).filter((next) => {
      // If the customer has given the date another text in another year, the text of the nearest year counts.
      const isNearest = years.every((year) => Math.abs(year - next.year) >= Math.abs(entry.year - next.year));
      if (isInRange(former, next) || !isNearest || known.has(wordsOf(next))) return false;
      known.add(wordsOf(next));
      return true;
    });
  });
  return { ...calendar, entries: [...entries, ...added] };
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

/** The customer's saved dates after a choice. Saved dates of other months stay, except yearly ones that are gone. */
export function savedAfter(
  saved: readonly DayEntry[],
  calendar: CalendarRange,
  choices: readonly EventChoice[],
): readonly DayEntry[] {
  const own = choices.flatMap(({ entry }) => (isHoliday(entry) ? [] : entry));
  const isGone = isOutdated(calendar, own, unowned);
  return [...saved.filter((entry) => !isInRange(calendar, entry) && !isGone(entry)), ...own];
}

const choice = (entry: DayEntry, isChosen: boolean): EventChoice => ({ id: newId(), entry, isChosen });

const wordsOf = (entry: DayEntry): string =>
  [keyOfEntry(entry), entry.member ?? '', entry.text.trim().toLowerCase()].join(' ');

/** Like `wordsOf`, but without the family member, who isn't saved. */
const unowned = (entry: DayEntry): string => wordsOf({ ...entry, member: undefined });

const sorted = (choices: readonly EventChoice[]): readonly EventChoice[] =>
  choices.toSorted(
    (a, b) => keyOfEntry(a.entry).localeCompare(keyOfEntry(b.entry)) || a.entry.text.localeCompare(b.entry.text),
  );
