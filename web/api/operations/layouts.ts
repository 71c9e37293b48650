import { byName, given, listOf, maybe, number, record, text, yesNo } from '../fields';
import { asPhone, lang, oem, post, read } from '../operation';
import { calendarDay, calendarTexts } from '../records/calendar';
import type { CalendarDay } from '../records/calendar';
import { pageLayout } from '../records/layout';

/** Layouts for pages, and everything that calendars contain. */
export const layouts = {
  getLayout: read('raduduvid/layout', 'default', {
    /** Joined by ",". */
    groupCode: text,
    layoutType: '',
    themeCode: 'MODERN',
    isFilter: 'Yes',
    internalCode: '',
    limit: '10000',
    isDefault: maybe<'Yes' | ''>(''),
    offset: '0',
    client: 'Online',
  }).answers({ data: listOf(pageLayout) }),

  /** `json` is the text of a `LayoutBody`. Thousands of layouts may be asked for at once. */
  getMultiLayoutJson: read('raduduvid/multilayout', 'default', { ids: text }).answers({
    data: listOf(record({ ID: text, json: text })),
  }),

  /** `json` is the text of a `CalendarGridTemplate`. Codes with "_multi" are grids for two languages. */
  getGridMultiLayoutJson: read('raduduvid/multigridlayout', 'default', { codes: text }).answers({
    data: listOf(record({ themeCode: text, groupCode: text, groupTitle: text, json: text })),
  }),

  getMonths: read('calendar/months', 'default', { oemCode: oem, langCode: lang }).answers({
    data: listOf(record({ code: text, title: text, sequence: number })),
  }),

  /** The languages, holidays and first months that a calendar can have. */
  getCountryHolidayByLanguage: read(
    'calendar/getCountryHolidayByLanguage',
    'default',
    { oemCode: oem, langCode: lang, calLang: 'Yes', calHoliday: 'Yes', calStartMonth: 'Yes' },
    asPhone,
  ).answers({
    data: record({
      /** One language, or two joined by "_". */
      calendarLang: listOf(record({ calLanguage: text, displayText: text })),
      /** A country, or "NO_HOLIDAY". */
      calendarHoliday: listOf(record({ countryCode: text, countryName: text, lastUpdateDate: text })),
      calendarStartMonth: listOf(record({ dates: text, isDefault: yesNo })),
    }),
  }),

  /** Weeks start on the first day in `caldays`. */
  getCalendarData: read(
    'calendar/getdata',
    'default',
    { oemCode: oem, startDate: text, endDate: text, langCode: text, countryCode: text, textSize: 'medium' },
    asPhone,
  ).answers({
    data: record({
      caldays: listOf(calendarTexts),
      calMonths: listOf(calendarTexts),
      calDates: listOf(calendarTexts),
      calHolidays: listOf(calendarTexts),
    }),
  }),

  /** Holidays by year. With `year` "0", returns this year and the next three. */
  getCalendarHolidaysList: read('calendar/getCalendarHolidaysList', 'default', {
    year: maybe('0'),
    langCode: lang,
    countryCode: text,
    oemCode: oem,
  }).answers({ data: byName(listOf(record({ HolidayDate: text, Description: text, Title: text }))) }),

  /** The customer's own entries by day, "YYYY_MM_DD". For those of a family member, "_" and the name follow. */
  getCalendarEvents: read('calendar/events', 'user', { oemCode: oem, category: 'personal', type: 'object' }).answers({
    data: byName(listOf(record({ text: text, color: text }))),
  }),

  /** The customer's own entries of one year, in the format in which they are saved. */
  getCalendarEventsOfYear: read('calendar/getEvents', 'user', { oemCode: oem, year: text }).answers({
    data: listOf(calendarDay),
  }),

  /** Replaces the stored entries of the given days. A day without entries is cleared, and other days stay. */
  saveCalendarEvents: post('calendar/setvents', 'user', {
    oemCode: oem,
    category: 'personal',
    calendarData: given<readonly CalendarDay[]>(),
  }).answers(),
};
