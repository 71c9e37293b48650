import { AppGlobals } from '#web/core/edition/globals';
import { asHeading } from '#web/core/language/as-heading';
import { withCurrent } from '#web/core/with-own';
import type { ProductInfo } from '../context';
import { addMonths, changeStartDate, diff_months, isSameMonth } from '../months';
import { traitsOf } from '../product-traits';
import type { CalendarRange, Month } from '../project';

/** A language or country, with its name in the customer's language. */
export interface CalendarChoice {
  readonly code: string;
  readonly name: string;
}

/** The choices that the shop offers for calendars. */
export interface CalendarChoices {
  readonly languages: readonly CalendarChoice[];
  readonly holidays: readonly CalendarChoice[];
  readonly firstMonths: readonly Month[];
  readonly defaultFirst: Month;
}

interface ShopChoices {
  readonly calendarLang: readonly { readonly calLanguage: string; readonly displayText: string }[];
  readonly calendarHoliday: readonly { readonly countryCode: string; readonly countryName: string }[];
  readonly calendarStartMonth: readonly { readonly dates: string; readonly isDefault: string }[];
}

const monthOf = (date: Date): Month => ({ year: date.getFullYear(), month: date.getMonth() });

/** Whether a calendar that begins with this month has days in the past. */
export const isPast = (first: Month, now = new Date()): boolean => diff_months(monthOf(now), first) < 1;

/**
 * Reads the shop's choices. If the shop has no default, a calendar begins next month, or with the first month on offer.
 * If it names no first months, the next two years are on offer.
 */
export function readCalendarChoices(data: ShopChoices, now = new Date()): CalendarChoices {
  const named = data.calendarStartMonth.flatMap(({ dates, isDefault }) => {
    const [year = 0, month = 0] = dates.split('-').map(Number);
    // A calendar can't be drawn without a valid first month.
    return year && month ? { year, month: month - 1, isDefault: isDefault === 'Yes' } : [];
  });
  const coming = Array.from({ length: 24 }, (_, index) => ({ ...addMonths(monthOf(now), index), isDefault: false }));
  const months = named.length ? named : coming;
  const next = addMonths(monthOf(now), 1);
  const { isDefault: _, ...first } =
    months.find((month) => month.isDefault) ?? months.find((month) => isSameMonth(month, next)) ?? months[0]!;
  return {
    languages: data.calendarLang.map(({ calLanguage, displayText }) => ({ code: calLanguage, name: displayText })),
    holidays: data.calendarHoliday.map(({ countryCode, countryName }) => ({ code: countryCode, name: countryName })),
    firstMonths: months.map(({ year, month }) => ({ year, month })),
    defaultFirst: first,
  };
}

/** Adds the settings of an existing calendar to the choices, because the shop may no longer offer them. */
export function withCurrentSettings(
  { first, language, holidays }: CalendarRange,
  choices: CalendarChoices,
): CalendarChoices {
  const spoken = language.split('_').map((code) => nameOf('language', code));
  return {
    ...choices,
    firstMonths: withCurrent(choices.firstMonths, first, isSameMonth),
    languages: withCurrent(choices.languages, { code: language, name: spoken.join(' / ') }, isSameChoice),
    holidays: withCurrent(choices.holidays, { code: holidays, name: nameOf('region', holidays) }, isSameChoice),
  };
}

export const isSameChoice = (one: Pick<CalendarChoice, 'code'>, other: Pick<CalendarChoice, 'code'>): boolean =>
  one.code.toUpperCase() === other.code.toUpperCase();

/** The name of a language or country, or its code if the name is unknown. */
function nameOf(type: 'language' | 'region', code: string): string {
  try {
    return asHeading(new Intl.DisplayNames(AppGlobals.lang, { type }).of(code) ?? code);
  } catch {
    return code;
  }
}

/** The months with which a calendar of the product may end. A year on one page always has twelve months. */
export const lastMonths = (first: Month, { preview, pageRange }: ProductInfo): readonly Month[] =>
  changeStartDate(first, traitsOf(preview).isWholeYear ? [] : pageRange);

/** The last month of a calendar that keeps its length with another first month, if the product is sold in it. */
export function lastMonthFor(first: Month, product: ProductInfo, length?: number): Month {
  const ends = lastMonths(first, product);
  return ends.find((last) => diff_months(first, last) === length) ?? ends[0]!;
}

/** Settings of a new calendar, with the `length` in months that was chosen before. */
export function firstRange(choices: CalendarChoices, product: ProductInfo, length?: number): CalendarRange {
  const { defaultFirst, languages, holidays } = choices;
  return {
    first: defaultFirst,
    last: lastMonthFor(defaultFirst, product, length),
    language: languages[0]?.code ?? AppGlobals.lang.toUpperCase(),
    holidays: holidays[0]?.code ?? '',
    entries: [],
  };
}

export const isSameRange = (a: CalendarRange, b: CalendarRange): boolean =>
  isSameMonth(a.first, b.first) &&
  isSameMonth(a.last, b.last) &&
  a.language.toUpperCase() === b.language.toUpperCase() &&
  a.holidays === b.holidays;
