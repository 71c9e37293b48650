import { dateLocale } from '../edition/globals';

const format = new Intl.NumberFormat(dateLocale, { style: 'percent' });

/** "50 %", "50%": a part of 1 as the language writes it. */
export const percent = (part: number): string => format.format(part);
