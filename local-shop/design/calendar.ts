import { localeOf } from '#editions/dates';
import { countryOf } from '#editions/editions';
import { isSupportedLanguage, languages } from '#editions/pages';
import type { Area } from '../area';
import { countryName } from '../catalogue/postage';
import { say } from '../catalogue/words';
import { dayMs } from '../dates';
import { isRecord, type Json, Refusal, yes } from '../fields';
import { holidayCountries, holidaysOf } from './holidays';

export const calendarTables = `
  create table if not exists calendarDays (
    userId integer not null references users on delete cascade,
    date text not null,
    events text not null,
    primary key (userId, date)
  );`;

const monthCodes = ['JAN', 'FEB', 'MAR', 'APR', 'MAY', 'JUN', 'JUL', 'AUG', 'SEP', 'OCT', 'NOV', 'DEC'];
const dayCodes = ['SUN', 'MON', 'TUE', 'WED', 'THU', 'FRI', 'SAT'];
const noHoliday = 'NO_HOLIDAY';

/** Names of months and days, holidays, and the customers' own dates. */
export const calendar: Area = {
  'calendar/months': {
    token: 'default',
    handle: ({ language, oemCode }) => ({
      data: monthCodes.map((code, month) => ({
        code,
        title: monthName(localeOf(language, oemCode), month),
        sequence: month + 1,
      })),
    }),
  },
  'calendar/getCountryHolidayByLanguage': {
    token: 'default',
    handle({ language, oemCode }, { now }) {
      const own = countryOf(oemCode);
      const name = (code: string) => {
        const text = new Intl.DisplayNames(code, { type: 'language' }).of(code)!;
        return text[0]!.toUpperCase() + text.slice(1);
      };
      const others = languages.filter((code) => code !== language);
      const today = now();
      return {
        data: {
          calendarLang: [
            ...[language, ...others].map((code) => ({ calLanguage: code.toUpperCase(), displayText: name(code) })),
            ...others.map((code) => ({
              calLanguage: `${language}_${code}`.toUpperCase(),
              displayText: `${name(language)} / ${name(code)}`,
            })),
          ],
          calendarHoliday: [
            ...[own, ...holidayCountries.filter((code) => code !== own)].map((countryCode) => ({
              countryCode,
              countryName: countryName(countryCode, language),
              lastUpdateDate: '',
            })),
            {
              countryCode: noHoliday,
              countryName: say(['Keine Feiertage', 'No holidays'], language),
              lastUpdateDate: '',
            },
          ],
          // Most customers want a calendar from January, so the next January is preselected. In January, it is the
          // current month, or the next one once half of January is over.
          calendarStartMonth: Array.from({ length: 24 }, (_, index) => {
            const month = new Date(Date.UTC(today.getFullYear(), today.getMonth() + index));
            const isDefault = index === (today.getMonth() ? 12 - today.getMonth() : Number(today.getDate() > 15));
            return { dates: month.toISOString().slice(0, 10), isDefault: yes(isDefault) };
          }),
        },
      };
    },
  },
  'calendar/getdata': {
    token: 'default',
    handle({ data, language, oemCode }) {
      const [start, end] = [readDate(data.filled('startDate')), readDate(data.filled('endDate'))];
      if (end < start || end - start > 5 * 366 * dayMs) throw new Refusal('The calendar is too long.');
      const dates = Array.from({ length: Math.floor((end - start) / dayMs) + 1 }, (_, index) =>
        new Date(start + index * dayMs).toISOString().slice(0, 10),
      );
      const years = [...new Set(dates.map((date) => Number(date.slice(0, 4))))];
      const country = data.text('countryCode', noHoliday);
      const asked = data.text('langCode', language).toLowerCase().split('_');
      const spoken = asked.map((code) => (isSupportedLanguage(code) ? code : 'en'));
      const inEach = (texts: (code: string) => { code: string; title: string }[]) =>
        spoken.map((code, index) => ({ [asked[index]!.toUpperCase()]: texts(code) }));
      return {
        data: {
          // The list starts with Monday, like the weeks.
          caldays: inEach((code) =>
            [1, 2, 3, 4, 5, 6, 0].map((day) => ({ code: dayCodes[day]!, title: dayName(code, day) })),
          ),
          calMonths: inEach((code) =>
            monthCodes.map((month, index) => ({
              code: `MED${month}`,
              title: inTitle(monthName(localeOf(code, oemCode), index)),
            })),
          ),
          calDates: inEach(() => dates.map((date) => ({ code: date, title: String(Number(date.slice(8))) }))),
          calHolidays: inEach((code) =>
            years
              .flatMap((year) => holidaysOf(country, year, code))
              .filter(({ date }) => date >= dates[0]! && date <= dates.at(-1)!)
              .map(({ date, name }) => ({ code: date, title: name })),
          ),
        },
      };
    },
  },
  'calendar/getCalendarHolidaysList': {
    token: 'default',
    handle({ data, language }, { now }) {
      const year = data.count('year', 0);
      const first = year || now().getFullYear();
      const years = Array.from({ length: year ? 1 : 4 }, (_, index) => first + index);
      const country = data.text('countryCode', noHoliday);
      return {
        data: Object.fromEntries(
          years.map((each) => [
            each,
            holidaysOf(country, each, language).map(({ date, name }) => ({
              HolidayDate: date,
              Description: name,
              Title: name,
            })),
          ]),
        ),
      };
    },
  },

  'calendar/events': {
    token: 'user',
    handle: ({ user }, { database }) => ({
      data: Object.fromEntries(
        daysOf(database.all('select * from calendarDays where userId = ? order by date', user.id)).map(
          ({ date, events }) => [date.replaceAll('-', '_'), events],
        ),
      ),
    }),
  },
  'calendar/getEvents': {
    token: 'user',
    handle: ({ user, data }, { database }) => ({
      data: daysOf(
        database.all(
          'select * from calendarDays where userId = ? and date like ? order by date',
          ...[user.id, `${data.count('year', 0) || ''}%`],
        ),
      ).map(({ date, events }) => {
        const [year, month, day] = date.split('-');
        return { year, month, date: day, eventsData: events };
      }),
    }),
  },
  'calendar/setvents': {
    token: 'user',
    handle({ user, data }, { database }) {
      for (const day of data.list('calendarData')) {
        const date = [
          day.filled('year'),
          day.filled('month').padStart(2, '0'),
          day.filled('date').padStart(2, '0'),
        ].join('-');
        readDate(date);
        const events = day.list('eventsData').map((event) => ({
          text: event.text('text').slice(0, 200),
          color: /^#[\da-f]{6}$/i.exec(event.text('color', ''))?.[0] ?? '#000000',
          ...(event.has('type') && { type: event.text('type') }),
          ...(event.has('enabled') && { enabled: event.flag('enabled') }),
        }));
        database.run('delete from calendarDays where userId = ? and date = ?', user.id, date);
        if (events.length) database.insert('calendarDays', { userId: user.id, date, events: JSON.stringify(events) });
      }
      return {};
    },
  },
};

const daysOf = (rows: { date: string; events: string }[]): { date: string; events: Json[] }[] =>
  rows.map(({ date, events }) => ({ date, events: (JSON.parse(events) as unknown[]).filter(isRecord) }));

const monthName = (language: string, month: number): string =>
  new Date(Date.UTC(2027, month, 1)).toLocaleDateString(language, { month: 'long', timeZone: 'UTC' });

/** Capitalizes the name of a month for the title above it: "Janvier". */
const inTitle = (name: string): string => name[0]!.toUpperCase() + name.slice(1);

/** Short name of a weekday, such as "Mo". 3 January 2027 is a Sunday. */
const dayName = (language: string, day: number): string =>
  new Date(Date.UTC(2027, 0, 3 + day))
    .toLocaleDateString(language, { weekday: 'short', timeZone: 'UTC' })
    .replace('.', '');

function readDate(text: string): number {
  const time = /^\d{4}-\d\d-\d\d$/.test(text) ? Date.parse(text) : NaN;
  if (Number.isNaN(time)) throw new Refusal(`"${text}" is not a date.`);
  return time;
}
