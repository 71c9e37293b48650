import { expect, it } from 'vitest';
import { readCalendarChoices, withCurrentSettings } from './range-choices';

it('a calendar begins with a month, also where the shop names none that can be read', () => {
  const begin = (...dates: string[]) => {
    const calendarStartMonth = dates.map((each) => ({ dates: each, isDefault: 'Yes' }));
    const choices = { calendarLang: [], calendarHoliday: [], calendarStartMonth };
    return readCalendarChoices(choices, new Date(2026, 11, 24)).defaultFirst;
  };
  expect(begin('', '2027-03-01')).toEqual({ year: 2027, month: 2 });
  expect(begin('0000-00-00')).toEqual({ year: 2027, month: 0 });
});

it('a calendar keeps what the shop no longer offers, first in its lists', () => {
  const calendarStartMonth = [{ dates: '2027-03-01', isDefault: 'Yes' }];
  const calendarHoliday = [{ countryCode: 'AT', countryName: 'Österreich' }];
  const offered = readCalendarChoices({ calendarLang: [], calendarHoliday, calendarStartMonth });
  const month = { year: 2026, month: 0 };
  const range = { first: month, last: month, language: 'DE_EN', holidays: 'DE', entries: [] };
  const { firstMonths, holidays, languages } = withCurrentSettings(range, offered);
  expect(firstMonths).toEqual([month, { year: 2027, month: 2 }]);
  expect(holidays.map(({ code }) => code)).toEqual(['DE', 'AT']);
  expect(languages).toEqual([{ code: 'DE_EN', name: expect.stringContaining(' / ') as string }]);
});
