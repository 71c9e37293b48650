/*
 * Writes dates as day and month without the year, using one shared formatter.
 */
import { DateFormat } from '#editions/dates';
import { dateLocale } from '#web/core/edition/globals';

const days = new DateFormat(dateLocale, { day: 'numeric', month: 'long' });
export const dayText = (date: Date): string => days.format(date);
