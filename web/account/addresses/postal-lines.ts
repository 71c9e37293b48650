import { AppGlobals } from '#web/core/edition/globals';
import { streetLine } from './address-records';

interface Place {
  readonly street: string;
  readonly houseNumber: string;
  readonly zip: string;
  readonly city: string;
  /** Code or name: orders keep the name alone. */
  readonly country: string;
}

/** Where the house number stands before its street. */
const numberFirst = ['FR', 'GB', 'IE', 'LU', 'MC', 'US', 'CA', 'AU', 'NZ'];
/** Where the postal code stands behind its town. */
const codeLast = ['GB', 'IE', 'US', 'CA', 'AU', 'NZ'];

/** Street and town as the post of their country wants them: "12 rue Lafayette", "London SW1A 2AA". */
export function postalLines({
  street,
  houseNumber,
  zip,
  city,
  country,
}: Place): readonly [street: string, town: string] {
  const names = new Intl.DisplayNames(AppGlobals.lang, { type: 'region' });
  const isIn = (codes: readonly string[]) => codes.some((code) => code === country || names.of(code) === country);
  const line = (...words: readonly string[]) => words.filter(Boolean).join(' ');
  return [
    isIn(numberFirst) ? streetLine({ street, houseNumber }) : line(street, houseNumber),
    isIn(codeLast) ? line(city, zip) : line(zip, city),
  ];
}
