/*
 * Checks how the shop's choices for calendars are read, how a calendar's end follows a new first
 * month, and how settings that are no longer on offer are kept. The current date is passed in
 * where the result depends on it.
 */
import { expect, it } from 'vitest';
import { testProduct } from '../testing';
import { lastMonthFor, readCalendarChoices, withCurrentSettings } from './range-choices';

it('starts a calendar with a valid month, even if the shop names none', () => {
  const begin = (...dates: string[]) => {
    const calendarStartMonth = dates.map((each) => ({ dates: each, isDefault: 'Yes' }));
    const choices = { calendarLang: [], calendarHoliday: [], calendarStartMonth };
    return readCalendarChoices(choices, new Date(2026, 11, 24)).defaultFirst;
  };
  // An empty date yields year 0 and is skipped, although it is marked as the default.
  expect(begin('', '2027-03-01')).toEqual({ year: 2027, month: 2 });
  // No valid month remains, so the coming months are on offer, and the one after December 2026
  // falls in the next year.
  expect(begin('0000-00-00')).toEqual({ year: 2027, month: 0 });
});

it.each([
  ['keeps its length', 18, { year: 2029, month: 5 }],
  ['gets the usual length if the product is no longer sold in its own', 15, { year: 2028, month: 11 }],
])('a calendar that begins with another month %s', (_, length, last) => {
  const product = { ...testProduct('WALLCALENDAR'), pageRange: [12, 18] };
  // A length of 15 isn't in pageRange, so the first end on offer is taken, after 12 months.
  expect(lastMonthFor({ year: 2028, month: 0 }, product, length)).toEqual(last);
});

it("keeps a calendar's values that the shop no longer offers, first in the lists", () => {
  const calendarStartMonth = [{ dates: '2027-03-01', isDefault: 'Yes' }];
  const calendarHoliday = [{ countryCode: 'AT', countryName: 'Österreich' }];
  const offered = readCalendarChoices({ calendarLang: [], calendarHoliday, calendarStartMonth });
  const month = { year: 2026, month: 0 };
  const range = { first: month, last: month, language: 'DE_EN', holidays: 'DE', entries: [] };
  const { firstMonths, holidays, languages } = withCurrentSettings(range, offered);
  expect(firstMonths).toEqual([month, { year: 2027, month: 2 }]);
  expect(holidays.map(({ code }) => code)).toEqual(['DE', 'AT']);
  // The names depend on the program's language, so only the separator between them is compared.
  expect(languages).toEqual([{ code: 'DE_EN', name: expect.stringContaining(' / ') as string }]);
});
