import { DateFormat } from '#editions/dates';

/** A day of the calendar. Months count from 1. */
export interface Day {
  readonly year: number;
  readonly month: number;
  readonly day: number;
}

/** Reduces typed text to digits with single dots, slashes or hyphens between them. */
export const tidyDate = (typed: string): string => typed.replace(/[^\d./-]/g, '').replace(/([./-])[./-]+/g, '$1');

/** Parses "05.03.2026", "05/03/2026" or "2026-03-05". Returns null for other formats and for days that don't exist. */
export function readDay(text: string): Day | null {
  const dayFirst = text.replace(/^(\d{4})-(\d\d)-(\d\d)$/, '$3-$2-$1');
  const [, day, month, year] = /^(\d\d)[./-](\d\d)[./-](\d{4})$/.exec(dayFirst)?.map(Number) ?? [];
  if (!day || !month || !year) return null;
  const date = new Date(year, month - 1, day);
  const isReal = date.getFullYear() === year && date.getMonth() === month - 1 && date.getDate() === day;
  return isReal ? { year, month, day } : null;
}

const two = (number: number) => String(number).padStart(2, '0');

/** Formats a day in digits for a locale: "05.03.2026" for "de-DE", "2026-03-05" for "sv-SE". */
export const writeDay = ({ year, month, day }: Day, locale: string): string =>
  new DateFormat(locale, { day: '2-digit', month: '2-digit', year: 'numeric' }).format(new Date(year, month - 1, day));

/** Formats a day as the shop expects it: "2026-03-05". */
export const isoDay = ({ year, month, day }: Day): string => `${year}-${two(month)}-${two(day)}`;

export const dayOf = (date: Date): Day => ({
  year: date.getFullYear(),
  month: date.getMonth() + 1,
  day: date.getDate(),
});

/** Whether the text is a date between 1900 and today. */
export function isPastDay(text: string, today: Date = new Date()): boolean {
  const day = readDay(text);
  return !!day && day.year >= 1900 && isoDay(day) <= isoDay(dayOf(today));
}
