import { countryOf } from './editions';

/** How an edition writes dates and numbers in one of its languages: English is that of its country, not American. */
export const localeOf = (language: string, oemCode: string): string => `${language}-${countryOf(oemCode)}`;

/** The first of a month, in languages that count it apart from all other days. */
const firsts: Readonly<Record<string, string>> = { fr: '1er', it: '1°' };

/** Writes dates as people do: "1er janvier", where `Intl.DateTimeFormat` says "1 janvier". */
export class DateFormat extends Intl.DateTimeFormat {
  private readonly first = firsts[this.resolvedOptions().locale.slice(0, 2)];

  override format(date?: Date | number): string {
    return this.written(this.formatToParts(date));
  }

  override formatRange(first: Date | number, last: Date | number): string {
    return this.written(this.formatRangeToParts(first, last));
  }

  private written(parts: readonly Intl.DateTimeFormatPart[]): string {
    const isInWords = parts.some(({ type, value }) => type === 'month' && !/\d/.test(value));
    return parts
      .map(({ type, value }) => (this.first && isInWords && type === 'day' && Number(value) === 1 ? this.first : value))
      .join('');
  }
}
