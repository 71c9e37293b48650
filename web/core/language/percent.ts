import { dateLocale } from '../edition/globals';

/** Indexed by the maximum number of decimals. */
const formats = [0, 1].map(
  (maximumFractionDigits) => new Intl.NumberFormat(dateLocale, { style: 'percent', maximumFractionDigits }),
);

/** Formats a fraction of 1 as a percentage in the page's language: "50 %" or "50%". */
export const percent = (part: number, decimals: 0 | 1 = 0): string => formats[decimals]!.format(part);
