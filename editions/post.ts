export interface Place {
  readonly street: string;
  readonly houseNumber: string;
  readonly zip: string;
  readonly city: string;
}

/** Where the house number stands before its street. Some shops call Britain "UK". */
export const numberFirst: readonly string[] = ['FR', 'GB', 'UK', 'IE', 'LU', 'MC', 'US', 'CA', 'AU', 'NZ'];
/** Where the postal code stands behind its town. */
const codeLast: readonly string[] = ['GB', 'UK', 'IE', 'US', 'CA', 'AU', 'NZ'];

/** "14 High Street", "12 bis rue Lafayette", "Flat 2, Rose Court, 14 High Street": what goes before a street, as one line with it. */
export const streetLine = ({ street, houseNumber }: Pick<Place, 'street' | 'houseNumber'>): string =>
  [houseNumber, street].filter(Boolean).join(/^\d+\s?([a-z]|bis|ter)?$/i.test(houseNumber) ? ' ' : ', ');

/** Street and town as the post of their country wants them: "12 rue Lafayette", "London SW1A 2AA". */
export function linesOfPlace(place: Place, countryCode: string): readonly [street: string, town: string] {
  const line = (...words: readonly string[]) => words.filter(Boolean).join(' ');
  const { street, houseNumber, zip, city } = place;
  return [
    numberFirst.includes(countryCode) ? streetLine(place) : line(street, houseNumber),
    codeLast.includes(countryCode) ? line(city, zip) : line(zip, city),
  ];
}
