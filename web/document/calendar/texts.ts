import type { CalendarTexts as ShopTexts } from '#web/api/records/calendar';
import type { Month } from '../project';

/** What calendars say in one language. */
export interface LanguageTexts {
  /** January first. */
  readonly months: readonly string[];
  /** By the weekday's code: "MON". */
  readonly weekdays: ReadonlyMap<string, string>;
  /** By date: "2027-01-31". */
  readonly dates: ReadonlyMap<string, string>;
  readonly holidays: ReadonlyMap<string, string>;
}

/** The one table of texts for every look of a month. */
export interface CalendarTexts {
  /** Codes of the weekdays in the order in which weeks run, "SUN" or "MON" first. */
  readonly week: readonly string[];
  readonly first: LanguageTexts;
  /** Of a calendar in two languages. */
  readonly second?: LanguageTexts;
}

/** The shop's lists, each with texts by language. */
export type CalendarData = Readonly<
  Record<'caldays' | 'calMonths' | 'calDates' | 'calHolidays', readonly ShopTexts[] | undefined>
>;

/**
 * Reads what the shop answered for a calendar's language, or its two joined by "_". `monthCodes` are those of the shop's
 * list of months, January first. Nothing where it has no texts in the first language.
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

/** The shop's texts in a language, which older projects have in lower case. */
const entriesIn = (lists: readonly ShopTexts[] | undefined, language: string) =>
  (lists ?? []).flatMap((list) => list[language.toUpperCase()] ?? list[language] ?? []);

const textsIn = (lists: readonly ShopTexts[] | undefined, language: string): ReadonlyMap<string, string> =>
  new Map(entriesIn(lists, language).map(({ code, title }) => [code, title]));

/** The holidays by date. Several may fall on one day. */
function holidaysIn(lists: readonly ShopTexts[] | undefined, language: string): ReadonlyMap<string, string> {
  const entries = entriesIn(lists, language);
  const on = (day: string) => new Set(entries.flatMap(({ code, title }) => (code === day ? title : [])));
  return new Map(entries.map(({ code }) => [code, [...on(code)].join(', ')]));
}

export const twoDigits = (value: number): string => String(value).padStart(2, '0');

/** A day as the shop writes it: "2027-01-31". */
export const dateKey = ({ year, month }: Month, day: number): string =>
  `${year}-${twoDigits(month + 1)}-${twoDigits(day)}`;
