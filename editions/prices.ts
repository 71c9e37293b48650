import { countryOf, type Edition } from './editions';

/** How an edition formats prices. */
export interface PriceFormat {
  readonly pricetoLocale: string;
  readonly priceNumericSetting: Intl.NumberFormatOptions;
  /** Includes the space between symbol and number, if there is one. */
  readonly symbol: string;
  readonly isCurrencySymbolFirst: boolean;
}

const symbols: Record<Edition['currency'], Pick<PriceFormat, 'symbol' | 'isCurrencySymbolFirst'>> = {
  EUR: { symbol: ' €', isCurrencySymbolFirst: false },
  GBP: { symbol: '£', isCurrencySymbolFirst: true },
  CHF: { symbol: 'CHF\u00a0', isCurrencySymbolFirst: true },
  // Without the full stop of "kr.", which would be doubled at the end of a sentence.
  DKK: { symbol: ' kr', isCurrencySymbolFirst: false },
  SEK: { symbol: ' kr', isCurrencySymbolFirst: false },
};

/** The euro sign in countries that put it before the amount. */
const euros: Partial<Record<string, string>> = { be: '€\u00a0', ie: '€', nl: '€\u00a0' };

/** Returns the price format of an edition, which is the same in all its languages. */
export const priceFormat = (edition: Edition): PriceFormat => ({
  ...symbols[edition.currency],
  ...(euros[edition.country] && { symbol: euros[edition.country], isCurrencySymbolFirst: true }),
  pricetoLocale: `${edition.languages[0]}-${countryOf(edition.oemCode)}`,
  priceNumericSetting: { minimumFractionDigits: 2, maximumFractionDigits: 2 },
});

/** "1.234,50 €", "£12.50", "−£12.50". */
export function formatPrice(price: number, format: PriceFormat): string {
  const number = new Intl.NumberFormat(format.pricetoLocale, format.priceNumericSetting).format(Math.abs(price));
  return (price < 0 ? '−' : '') + (format.isCurrencySymbolFirst ? format.symbol + number : number + format.symbol);
}
