export interface Place {
  readonly street: string;
  readonly houseNumber: string;
  readonly zip: string;
  readonly city: string;
}

/** Countries in which the house number comes before the street. Some shops use "UK" for Britain. */
export const numberFirst: readonly string[] = ['FR', 'GB', 'UK', 'IE', 'LU', 'MC', 'US', 'CA', 'AU', 'NZ'];
/** Countries in which the postal code comes after the town. */
const codeLast: readonly string[] = ['GB', 'UK', 'IE', 'US', 'CA', 'AU', 'NZ'];

/**
 * Joins everything that comes before a street with the street itself: "14 High Street", "12 bis rue Lafayette", "Flat
 * 2, Rose Court, 14 High Street".
 */
export const streetLine = ({ street, houseNumber }: Pick<Place, 'street' | 'houseNumber'>): string =>
  [houseNumber, street].filter(Boolean).join(/^\d+\s?([a-z]|bis|ter)?$/i.test(houseNumber) ? ' ' : ', ');

/** Returns the street and town lines in the order that the country uses: "12 rue Lafayette", "London SW1A 2AA". */
export function linesOfPlace(place: Place, countryCode: string): readonly [street: string, town: string] {
  const line = (...words: readonly string[]) => words.filter(Boolean).join(' ');
  const { street, houseNumber, zip, city } = place;
  return [
    numberFirst.includes(countryCode) ? streetLine(place) : line(street, houseNumber),
    codeLast.includes(countryCode) ? line(city, zip) : line(zip, city),
  ];
}
