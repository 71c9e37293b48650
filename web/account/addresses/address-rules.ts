import { type Country, hasPostalCodes, isPostalCode } from '#web/api/country';
import type { AddressDetail, FilledIn } from '#web/api/records/account';
import { hasEmailForm } from '#web/core/controls/email';
import type { TextValues } from '#web/core/language/fill';
import { asksHouseNumber, tidyCity, tidyText } from './address-records';

export type AddressField = keyof FilledIn | 'phoneNo';

/** A text's key with its values. */
export interface FieldProblem {
  readonly text: string;
  readonly values?: TextValues;
}

/** Maximum lengths that fit on a shipping label. */
export const longest: Partial<Record<AddressField, number>> = {
  firstName: 17,
  lastName: 17,
  company: 50,
  street: 35,
  houseNumber: 10,
  city: 35,
};

/** Returns the maximum length of a field. Without a house number, its place has room for a whole line. */
export const longestIn = (field: AddressField, country: Country | undefined): number | undefined =>
  field === 'houseNumber' && !asksHouseNumber(country) ? longest.street : longest[field];

const missing: Partial<Record<AddressField, string>> = {
  gender: 'web.invalid_gender',
  firstName: 'web.address_fname_required',
  lastName: 'web.address_lname_required',
  street: 'web.address_street_required',
  houseNumber: 'web.address_houseNumber_required',
  city: 'web.address_city_required',
  email: 'web.register_val_invalid_email',
  selectedCountryCode: 'web.address_not_sent_there',
};

/** Splits postal codes that are written with a space. Some shops use "UK" for Britain. */
const partsOfZip: Readonly<Partial<Record<string, RegExp>>> = {
  GB: /^(\S{2,4})(\d[A-Z]{2})$/,
  UK: /^(\S{2,4})(\d[A-Z]{2})$/,
  IE: /^([A-Z]\d[\dW])([A-Z\d]{4})$/,
  NL: /^(\d{4})([A-Z]{2})$/,
};

/**
 * Cleans up a field when the customer leaves it. Removes digits from names and cities, and writes postal codes with
 * letters in capitals.
 */
export function tidyField(field: AddressField, value: string, country?: Country): string {
  if (field === 'zip' && country?.hasLetters) {
    const code = tidyText(value).toUpperCase();
    const spaced = partsOfZip[country.code]?.exec(code)?.slice(1).join(' ');
    return spaced && isPostalCode(spaced, country) ? spaced : code;
  }
  if (field === 'city') return tidyCity(value, country?.code);
  return tidyText(['firstName', 'lastName'].includes(field) ? value.replace(/\d/g, '') : value);
}

/**
 * Whether the customer entered a foreign postal code before its country. Any other code belongs to the previous
 * country.
 */
export const isZipAhead = (zip: string, former: Country | undefined, next: Country): boolean =>
  !!zip && !!former && !isPostalCode(zip, former) && isPostalCode(zip, next);

/** Returns the problems of an address by field. Nothing can be sent to an address without a country. */
export function addressProblems(
  address: AddressDetail,
  country: Country | undefined,
): Partial<Record<AddressField, FieldProblem>> {
  const problems: Partial<Record<AddressField, FieldProblem>> = {};
  for (const [field, text] of Object.entries(missing) as [AddressField, string][])
    if (!address[field].trim() && (field !== 'houseNumber' || asksHouseNumber(country))) problems[field] = { text };
  for (const field of Object.keys(longest) as AddressField[]) {
    const limit = longestIn(field, country)!;
    if (address[field].length > limit) problems[field] = { text: 'web.character_limit_title', values: { d: limit } };
  }
  if (address.company.length === 1) problems.company = { text: 'web.character_minimum_title', values: { d: 2 } };
  if (!problems.street && hasHouseNumber(address.street, address.houseNumber))
    problems.street = { text: 'web.address_house_in_street' };
  if (address.phoneNo.trim() && !/^\P{L}*\d\P{L}*$/u.test(address.phoneNo))
    problems.phoneNo = { text: 'web.contact_form_invalid_phone_no_error_msg' };
  if (!hasEmailForm(address.email)) problems.email = { text: 'web.register_val_invalid_email' };
  if (!country) problems.selectedCountryCode = { text: 'web.address_not_sent_there' };
  else if (hasPostalCodes(country) && !isPostalCode(address.zip, country)) problems.zip = { text: 'web.invalid_zip' };
  return problems;
}

export const isComplete = (address: AddressDetail | null, country: Country | undefined): address is AddressDetail =>
  !!address && Object.keys(addressProblems(address, country)).length === 0;

/** Whether the street also contains the house number. The number in "Straße des 17. Juni" isn't one. */
function hasHouseNumber(street: string, houseNumber: string): boolean {
  const bare = (text: string) => text.replace(/\s/g, '').toLowerCase();
  const [whole, number] = [bare(street), bare(houseNumber)];
  return number !== '' && whole.endsWith(number) && !/\d$/.test(whole.slice(0, -number.length));
}
