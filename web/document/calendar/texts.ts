import type { CalendarTexts as ShopTexts } from '#web/api/records/calendar';
import type { Month } from '../project';

/** The texts of calendars in one language. */
export interface LanguageTexts {
  /** Names of the months, January first. */
  readonly months: readonly string[];
  /** Names of the weekdays by their code, such as "MON". */
  readonly weekdays: ReadonlyMap<string, string>;
  /** Texts of the days by date, such as "2027-01-31". */
  readonly dates: ReadonlyMap<string, string>;
  readonly holidays: ReadonlyMap<string, string>;
}

/** The texts of a calendar, which every look of a month uses. */
export interface CalendarTexts {
  /** Codes of the weekdays in the order of the calendar's weeks, starting with "SUN" or "MON". */
  readonly week: readonly string[];
  readonly first: LanguageTexts;
  /** The second language of a bilingual calendar. */
  readonly second?: LanguageTexts;
}

/** The shop's lists of texts, each by language. */
export type CalendarData = Readonly<
  Record<'caldays' | 'calMonths' | 'calDates' | 'calHolidays', readonly ShopTexts[] | undefined>
>;

/**
 * Reads the shop's texts for a calendar in one language, or in two joined by "_". `monthCodes` are the codes of the
 * shop's months, January first. `undefined` if there are no texts in the first language.
 */
export function readCalendarTexts(
  data: CalendarData,
  language: string,
  monthCodes: readonly string[],
): CalendarTexts | undefined {
  const read = (code: string): LanguageTexts => {
    const months = textsIn(data.calMonths, code);
    return {
      months: monthCodes.map((month) => months.get(`MED${month}`) ?? ''),
      weekdays: textsIn(data.caldays, code),
      dates: textsIn(data.calDates, code),
      holidays: holidaysIn(data.calHolidays, code),
    };
  };
  const [first, second] = language.split('_').map(read);
  if (first?.weekdays.size !== 7) return undefined;
  return { week: [...first.weekdays.keys()], first, second };
}

/** The shop's texts in a language. Older projects have its code in lower case. */
const entriesIn = (lists: readonly ShopTexts[] | undefined, language: string) =>
  (lists ?? []).flatMap((list) => list[language.toUpperCase()] ?? list[language] ?? []);

const textsIn = (lists: readonly ShopTexts[] | undefined, language: string): ReadonlyMap<string, string> =>
  new Map(entriesIn(lists, language).map(({ code, title }) => [code, title]));

/** The names of the holidays by date, joined where several fall on one day. */
function holidaysIn(lists: readonly ShopTexts[] | undefined, language: string): ReadonlyMap<string, string> {
  const entries = entriesIn(lists, language);
  const on = (day: string) => new Set(entries.flatMap(({ code, title }) => (code === day ? title : [])));
  return new Map(entries.map(({ code }) => [code, [...on(code)].join(', ')]));
}

export const twoDigits = (value: number): string => String(value).padStart(2, '0');

/** A date in the format of the shop, such as "2027-01-31". */
export const dateKey = ({ year, month }: Month, day: number): string =>
  `${year}-${twoDigits(month + 1)}-${twoDigits(day)}`;
