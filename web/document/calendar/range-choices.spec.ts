import { expect, it } from 'vitest';
import { readCalendarChoices } from './range-choices';

it('a calendar begins with a month, also where the shop names none that can be read', () => {
  const begin = (...dates: string[]) => {
    const calendarStartMonth = dates.map((each) => ({ dates: each, isDefault: 'Yes' }));
    const choices = { calendarLang: [], calendarHoliday: [], calendarStartMonth };
    return readCalendarChoices(choices, new Date(2026, 11, 24)).defaultFirst;
  };
  expect(begin('', '2027-03-01')).toEqual({ year: 2027, month: 2 });
  expect(begin('0000-00-00')).toEqual({ year: 2027, month: 0 });
});
