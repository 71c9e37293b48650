import { DateFormat } from '#editions/dates';
import { dateLocale } from '#web/core/edition/globals';

/** Date format of the language. English uses the European order, because the shops are in Europe. */
const long = new DateFormat(dateLocale, { day: 'numeric', month: 'long', year: 'numeric' });

/** Formats a date like "12 July 2026". Returns an empty text for unknown days. */
export function longDay(date: string): string {
  const [year = 0, month = 0, day = 0] = date.slice(0, 10).split('-').map(Number);
  return year && month && day ? long.format(new Date(year, month - 1, day)) : '';
}

/** Formats a period by its first and last day, or a single day once. */
export const longDays = (days: readonly string[] = []): string => [...new Set(days)].map(longDay).join(' – ');
