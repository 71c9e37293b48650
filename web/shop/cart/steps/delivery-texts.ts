import { dateLocale } from '#web/core/edition/globals';

const days = new Intl.DateTimeFormat(dateLocale, { day: 'numeric', month: 'long' });
export const dayText = (date: Date): string => days.format(date);
