import { dateLocale } from '../edition/globals';

/** By the decimals that they may write. */
const formats = [0, 1].map(
  (maximumFractionDigits) => new Intl.NumberFormat(dateLocale, { style: 'percent', maximumFractionDigits }),
);

/** "50 %", "50%": a part of 1 as the language writes it. */
export const percent = (part: number, decimals: 0 | 1 = 0): string => formats[decimals]!.format(part);
