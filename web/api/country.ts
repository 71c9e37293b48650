import { EnvironmentConfig } from '#web/core/edition/environment';
import { dateLocale } from '#web/core/edition/globals';
import type { OemCountry } from './records/account';
import type { ZoneCountry } from './records/price';

/** A country for shipping or billing, from either of the shop's lists. */
export interface Country {
  readonly code: string;
  readonly name: string;
  /** "+49" */
  readonly dialCode: string;
  /** Minimum and maximum length of a postal code. Both are 0 if the country has no postal codes. */
  readonly postal: readonly [number, number];
  readonly hasLetters: boolean;
}

export const billingCountry = (country: OemCountry): Country => ({
  code: country.countryCode,
  name: country.countryName,
  dialCode: country.ISD,
  postal: [Number(country.MinPostalLength), Number(country.PostalLength)],
  hasLetters: country.isAlphaNumeric === 'Yes',
});

export const shippingCountry = (country: ZoneCountry): Country => ({
  code: country.code,
  name: country.country,
  dialCode: country.ISD,
  postal: [Number(country.minPostalLength), Number(country.maxPostalLength)],
  hasLetters: country.isAlphaNumeric === 'Yes',
});

/** Sorts a list by name, with the edition's own country at the top, because most customers live there. */
export const ownFirst = (countries: readonly Country[]): readonly Country[] =>
  countries.toSorted(
    (one, other) => Number(isOwn(other)) - Number(isOwn(one)) || one.name.localeCompare(other.name, dateLocale),
  );

const isOwn = ({ code }: Country): boolean => code === EnvironmentConfig.defaultCountryCode;

export const hasPostalCodes = ({ postal }: Country): boolean => postal[1] > 0;

/**
 * Whether the text can be a postal code of the country. Any length within the range is valid: British codes have 5 to 8
 * characters, and Swedish ones are written "118 46".
 */
export function isPostalCode(text: string, country: Country): boolean {
  if (!hasPostalCodes(country)) return true;
  const pattern = country.hasLetters ? /^[- a-z\d]+$/i : /^\d[- \d]*$/;
  return pattern.test(text) && text.length >= country.postal[0] && text.length <= country.postal[1];
}
