/*
 * Checks how the dates on offer are gathered, ticked and saved, and how holidays and birthdays
 * carry over when a calendar gets other months. The cases share a calendar of December 2026 and
 * January 2027 with three holidays, one of them outside it. Most compare plain lists of texts or
 * date keys, so the order of the results is checked as well.
 */
import { expect, it } from 'vitest';
import { dateOfKey, keyOfEntry, removedHolidays, withHolidays } from '#web/document/calendar/entries';
import type { CalendarRange, DayEntry } from '#web/document/project';
import {
  daysFor,
  eventChoices,
  savedAfter,
  withChoices,
  withNewEntry,
  withOtherHolidays,
  withYearly,
} from './event-choices';

/**
 * Months count from 1 in these keys but from 0 in the entries. 'Danach' on 1 February is just past
 * the calendar's end.
 */
const holidays = new Map([
  ['2026-12-25', 'Weihnachten'],
  ['2027-01-01', 'Neujahr'],
  ['2027-02-01', 'Danach'],
]);
const calendar: CalendarRange = {
  first: { year: 2026, month: 11 },
  last: { year: 2027, month: 0 },
  language: 'DE',
  holidays: 'DE',
  entries: [],
};
/**
 * The year is 2027 unless the last argument overrides it.
 */
const entry = (month: number, date: number, text: string, more: Partial<DayEntry> = {}): DayEntry => ({
  year: 2027,
  month,
  date,
  text,
  color: '#000000',
  ...more,
});
/**
 * Puts the texts of unticked dates in parentheses.
 */
const shown = (choices: ReturnType<typeof eventChoices>) =>
  choices.map(({ entry: { text }, isChosen }) => (isChosen ? text : `(${text})`));

it('offers the holidays and dates of its months once, ticked as in the calendar', () => {
  const range = withHolidays(
    { ...calendar, entries: [entry(0, 7, 'Oma 70', { member: 'Lina' }), entry(5, 7, 'Sommer')] },
    holidays,
  );
  // The first differs from the calendar's 'Oma 70' only in case, spaces and family member, so it
  // isn't offered twice. 'Urlaub' is in August, outside the calendar.
  const saved = [entry(0, 7, ' oma 70'), entry(0, 3, 'Zahnarzt'), entry(7, 3, 'Urlaub')];
  const choices = eventChoices(range, holidays, saved);
  expect(shown(choices)).toEqual(['Weihnachten', 'Neujahr', '(Zahnarzt)', 'Oma 70']);

  const without = choices.map((each) => (each.entry.text === 'Neujahr' ? { ...each, isChosen: false } : each));
  const next = withChoices(range, without);
  // 'Sommer' in June was never among the choices. It is kept for later months and comes first,
  // ahead of the ticked dates.
  expect(next.entries.map(({ text }) => text)).toEqual(['Sommer', 'Weihnachten', 'Oma 70']);
  expect(shown(eventChoices(next, holidays, saved))).toContain('(Neujahr)');
  // Ticked or not, the customer's own dates stay saved, so 'Zahnarzt' remains. Holidays are never
  // saved, and 'Urlaub' stays because it belongs to another month.
  expect(savedAfter(saved, range, without).map(({ text }) => text)).toEqual(['Urlaub', 'Zahnarzt', 'Oma 70']);
});

it('offers the birthdays of the year before, but not its appointments', () => {
  const lastYear = [entry(0, 9, 'Lina', { year: 2025, type: 'birthday' }), entry(0, 9, 'Zahnarzt', { year: 2025 })];
  // The birthday of 2025 recurs on 9 January 2027, where the same one is already saved, so only
  // one is offered.
  const saved = [...lastYear, entry(0, 9, 'Lina', { type: 'birthday' })];
  expect(shown(eventChoices(calendar, new Map(), saved))).toEqual(['(Lina)']);
});

it('adds a date once, ignoring upper and lower case, and takes the holidays of another country', () => {
  const once = withNewEntry([], entry(0, 7, ' Lina ', { color: '', type: 'birthday' }));
  const twice = withNewEntry(once, entry(0, 7, 'LINA'));
  expect(shown(twice)).toEqual(['LINA']);
  // A blank text returns the very same list, hence toBe.
  expect(withNewEntry(twice, entry(0, 7, '  '))).toBe(twice);
  expect(shown(withOtherHolidays(twice, calendar, new Map([['2027-01-06', 'Dreikönig']])))).toEqual([
    'Dreikönig',
    'LINA',
  ]);
});

it('keeps removed holidays out, also after other months or another country', () => {
  const all = withHolidays(calendar, holidays);
  const [christmas] = all.entries;
  // Applies the changes one after another. Before each, the holidays missing from the current
  // months are recorded, as changeCalendar does.
  const shownAfter = (...changes: readonly Partial<CalendarRange>[]) =>
    changes
      .reduce<CalendarRange>(
        (range, change) =>
          withHolidays({ ...range, removedHolidays: removedHolidays(range, holidays), ...change }, holidays),
        { ...all, entries: all.entries.filter((each) => each !== christmas) },
      )
      .entries.map(({ text }) => text);
  const january = { first: { year: 2027, month: 0 }, last: { year: 2027, month: 1 } };
  const { first, last } = calendar;
  expect(shownAfter(january)).toEqual(['Neujahr', 'Danach']);
  // Christmas stays out when December returns, although the step in between had no December.
  expect(shownAfter(january, { first, last })).toEqual(['Neujahr']);
  // A removal counts for one country only: Christmas appears for 'AT' and is gone again after the
  // return to 'DE' below.
  expect(shownAfter({ holidays: 'AT' })).toEqual(['Weihnachten', 'Neujahr']);
  expect(shownAfter({ holidays: 'AT' }, january, { first, last, holidays: 'DE' })).toEqual(['Neujahr']);
});

it.each([
  ['shows a birthday in each year of the calendar', 'birthday', '1958-12-06', ['2026-12-06', '2027-12-06']],
  ['moves a birthday on 29 February in other years', 'birthday', '2004-02-29', ['2027-02-28', '2028-02-29']],
  ['shows an appointment on its day only', 'event', '2027-12-06', ['2027-12-06']],
  ['leaves out an appointment of another time', 'event', '1958-12-06', []],
])('%s', (_, type, day, expected) => {
  // The calendar runs from December 2026 to May 2028. A birthday on 6 December therefore falls in
  // it twice, and one on 29 February falls on the 28th in 2027 and on the 29th in 2028.
  const long = { ...calendar, last: { year: 2028, month: 4 } };
  expect(daysFor(type, dateOfKey(day)!, long).map(keyOfEntry)).toEqual(expected);
});

it('repeats birthdays in new months, each once', () => {
  const former = { ...calendar, entries: [entry(0, 7, 'Lina', { type: 'birthday' }), entry(0, 8, 'Zahnarzt')] };
  const next = { ...former, first: { year: 2027, month: 0 }, last: { year: 2028, month: 11 } };
  // Skips the two entries that were there before. Only the birthday gets a day in 2028, the
  // appointment doesn't.
  const added = withYearly(next, former).entries.slice(2);
  expect(added).toEqual([entry(0, 7, 'Lina', { type: 'birthday', year: 2028 })]);
  // A second run finds the birthday of 2028 in place and adds nothing.
  expect(withYearly({ ...next, entries: [...next.entries, ...added] }, former).entries).toHaveLength(3);
});

it.each([
  ['removed', [], []],
  ['renamed', ['Lina wird 3'], ['Lina wird 3']],
])('a birthday that is %s in one year is so in all years', (_, texts, expected) => {
  const during = (year: number, entries: readonly DayEntry[]) => {
    return { ...calendar, first: { year, month: 0 }, last: { year, month: 11 }, entries };
  };
  const birthday = (year: number, text: string) => entry(2, 15, text, { year, type: 'birthday' });
  const before = birthday(2027, 'Lina wird 2');
  // The calendar has moved on to 2028 but still holds the birthday of 2027. Its text is missing in
  // 2028, which marks it as outdated.
  const changed = during(2028, [before, ...texts.map((text) => birthday(2028, text))]);
  const shownIn = (year: number) =>
    withYearly({ ...changed, ...during(year, changed.entries) }, changed)
      .entries.filter((each) => each.year === year)
      .map(({ text }) => text);
  // The change has to hold both back in 2027 and ahead in 2029.
  expect([2027, 2029].map(shownIn)).toEqual([expected, expected]);

  // The saved dates follow the same rule: the old text is dropped, and 2029 offers only what 2028
  // still has.
  const saved = savedAfter([before], changed, eventChoices(changed, new Map(), []));
  expect(shown(eventChoices(during(2029, []), new Map(), saved))).toEqual(expected.map((text) => `(${text})`));
});

it('returns a birthday on 29 February to its own day in leap years', () => {
  const during = (year: number, entries: readonly DayEntry[] = []): CalendarRange => ({
    ...calendar,
    first: { year, month: 0 },
    last: { year, month: 11 },
    entries,
  });
  const [day] = daysFor('birthday', dateOfKey('2000-02-29')!, during(2027));
  // The day replaces the date and brings yearlyDate 29 along, which is how the entry on 28
  // February remembers its real day.
  const former = during(2027, [{ ...entry(1, 28, 'Emil', { type: 'birthday' }), ...day }]);
  const later = withYearly(during(2028, former.entries), former);
  // For 2029 the entry of 2028 is nearer than that of 2027, so the birthday is added once, from
  // that one.
  const last = withYearly(during(2029, later.entries), later);
  expect(last.entries.map(keyOfEntry)).toEqual(['2027-02-28', '2028-02-29', '2029-02-28']);
});
