import { dateLocale } from '../edition/globals';

/** "50 %", "50%": a part of 1 as the language writes it. */
export const percent = (part: number, decimals = 0): string =>
  new Intl.NumberFormat(dateLocale, { style: 'percent', maximumFractionDigits: decimals }).format(part);
