import { countryOf } from './editions';

/**
 * Returns the locale for dates and numbers, which uses the edition's country: British English, for example, not
 * American.
 */
export const localeOf = (language: string, oemCode: string): string => `${language}-${countryOf(oemCode)}`;

/** How languages write the first day of a month, if they don't just use the number. */
const firsts: Readonly<Record<string, string>> = { fr: '1er', it: '1°' };

/**
 * Formats dates like `Intl.DateTimeFormat`, but writes the first of a month correctly: "1er janvier" instead of "1
 * janvier".
 */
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
