import { DateFormat } from '#editions/dates';
import { dateLocale } from '#web/core/edition/globals';

/** The language's own way of writing days. English is written as in Europe, where the shops are. */
const long = new DateFormat(dateLocale, { day: 'numeric', month: 'long', year: 'numeric' });

/** "12 July 2026"; nothing for days that aren't known. */
export function longDay(date: string): string {
  const [year = 0, month = 0, day = 0] = date.slice(0, 10).split('-').map(Number);
  return year && month && day ? long.format(new Date(year, month - 1, day)) : '';
}

/** Several days, by the first and the last of them. */
export const longDays = (days: readonly string[] = []): string => [...new Set(days)].map(longDay).join(' – ');
