import { DateFormat } from '#editions/dates';

/** A day of the calendar. Months count from 1. */
export interface Day {
  readonly year: number;
  readonly month: number;
  readonly day: number;
}

/** What a customer types as a date: digits with single dots, slashes or hyphens between them. */
export const tidyDate = (typed: string): string => typed.replace(/[^\d./-]/g, '').replace(/([./-])[./-]+/g, '$1');

/** The day behind "05.03.2026", "05/03/2026" or "2026-03-05"; nothing for another form, or for a day that no month has. */
export function readDay(text: string): Day | null {
  const dayFirst = text.replace(/^(\d{4})-(\d\d)-(\d\d)$/, '$3-$2-$1');
  const [, day, month, year] = /^(\d\d)[./-](\d\d)[./-](\d{4})$/.exec(dayFirst)?.map(Number) ?? [];
  if (!day || !month || !year) return null;
  const date = new Date(year, month - 1, day);
  const isReal = date.getFullYear() === year && date.getMonth() === month - 1 && date.getDate() === day;
  return isReal ? { year, month, day } : null;
}

const two = (number: number) => String(number).padStart(2, '0');

/** A day in digits, as people write it there: "05.03.2026" for "de-DE", "2026-03-05" for "sv-SE". */
export const writeDay = ({ year, month, day }: Day, locale: string): string =>
  new DateFormat(locale, { day: '2-digit', month: '2-digit', year: 'numeric' }).format(new Date(year, month - 1, day));

/** "2026-03-05", as the shop reads it. */
export const isoDay = ({ year, month, day }: Day): string => `${year}-${two(month)}-${two(day)}`;

export const dayOf = (date: Date): Day => ({
  year: date.getFullYear(),
  month: date.getMonth() + 1,
  day: date.getDate(),
});

/** Whether the text names a day since 1900 that isn't still to come. */
export function isPastDay(text: string, today: Date = new Date()): boolean {
  const day = readDay(text);
  return !!day && day.year >= 1900 && isoDay(day) <= isoDay(dayOf(today));
}
