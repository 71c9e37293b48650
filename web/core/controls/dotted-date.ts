/** A day of the calendar. Months count from 1. */
export interface Day {
  readonly year: number;
  readonly month: number;
  readonly day: number;
}

/** What a customer types as a date: digits and single dots, also where a country writes "12-03-1980" or "12/03/1980". */
export const tidyDate = (typed: string): string =>
  typed
    .replace(/[/-]/g, '.')
    .replace(/[^\d.]/g, '')
    .replace(/\.{2,}/g, '.');

/** The day behind "05.03.2026"; nothing for another form, or for a day that no month has. */
export function readDay(text: string): Day | null {
  const [, day, month, year] = /^(\d\d)\.(\d\d)\.(\d{4})$/.exec(text)?.map(Number) ?? [];
  if (!day || !month || !year) return null;
  const date = new Date(year, month - 1, day);
  const isReal = date.getFullYear() === year && date.getMonth() === month - 1 && date.getDate() === day;
  return isReal ? { year, month, day } : null;
}

const two = (number: number) => String(number).padStart(2, '0');

export const writeDay = ({ year, month, day }: Day): string => `${two(day)}.${two(month)}.${year}`;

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
