import { asPhone, given, lang, maybe, oem, post, text } from '../operation';
import type { CalendarDay, CalendarTexts } from '../records/calendar';
import type { PageLayout } from '../records/layout';

/** Where photos and texts lie on a page, and what a calendar says. */
export const layouts = {
  getLayout: post('raduduvid/layout', 'default', {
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
  }).answers<{ data: PageLayout[] }>(),

  /** `json` is the text of a `LayoutBody`. Thousands of layouts may be asked for at once. */
  getMultiLayoutJson: post('raduduvid/multilayout', 'default', { ids: text }).answers<{
    data: { ID: string; json: string }[];
  }>(),

  /** `json` is the text of a `CalendarGridTemplate`. Each code comes again with "_multi": the grid for two languages. */
  getGridMultiLayoutJson: post('raduduvid/multigridlayout', 'default', { codes: text }).answers<{
    data: { themeCode: string; groupCode: string; groupTitle: string; json: string }[];
  }>(),

  getMonths: post('calendar/months', 'default', { oemCode: oem, langCode: lang }).answers<{
    data: { code: string; title: string; sequence: number }[];
  }>(),

  /** The languages, holidays and first months that a calendar can have. */
  getCountryHolidayByLanguage: post(
    'calendar/getCountryHolidayByLanguage',
    'default',
    { oemCode: oem, langCode: lang, calLang: 'Yes', calHoliday: 'Yes', calStartMonth: 'Yes' },
    asPhone,
  ).answers<{
    data: {
      /** One language, or two joined by "_". */
      calendarLang: { calLanguage: string; displayText: string }[];
      /** A country, or "NO_HOLIDAY". */
      calendarHoliday: { countryCode: string; countryName: string; lastUpdateDate: string }[];
      calendarStartMonth: { dates: string; isDefault: 'Yes' | 'No' }[];
    };
  }>(),

  /** The first of `caldays` begins the weeks. */
  getCalendarData: post(
    'calendar/getdata',
    'default',
    { oemCode: oem, startDate: text, endDate: text, langCode: text, countryCode: text, textSize: 'medium' },
    asPhone,
  ).answers<{ data: Record<'caldays' | 'calMonths' | 'calDates' | 'calHolidays', CalendarTexts[]> }>(),

  /** By year. `year` "0" answers this and the next three. */
  getCalendarHolidaysList: post('calendar/getCalendarHolidaysList', 'default', {
    year: maybe('0'),
    langCode: lang,
    countryCode: text,
    oemCode: oem,
  }).answers<{ data: Record<string, { HolidayDate: string; Description: string; Title: string }[]> }>(),

  /** The customer's own entries by day, "YYYY_MM_DD"; those of a family member have "_" and the name behind it. */
  getCalendarEvents: post('calendar/events', 'user', { oemCode: oem, category: 'personal', type: 'object' }).answers<{
    data: Record<string, { text: string; color: string }[]>;
  }>(),

  /** The same entries, of one year, in the form in which they are saved. */
  getCalendarEventsOfYear: post('calendar/getEvents', 'user', { oemCode: oem, year: text }).answers<{
    data: CalendarDay[];
  }>(),

  /** Each day replaces the stored one, and without entries clears it. Other days stay. */
  saveCalendarEvents: post('calendar/setvents', 'user', {
    oemCode: oem,
    category: 'personal',
    calendarData: given<readonly CalendarDay[]>(),
  }).answers(),
};
