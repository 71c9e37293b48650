import { streetLine } from '#editions/post';
import type { Country } from '#web/api/country';
import {
  type Address,
  type AddressDetail,
  addressFields,
  type FilledIn,
  type StoredFields,
} from '#web/api/records/account';
import { postalLines } from './postal-lines';

const filledIn = (valueOf: (stored: keyof StoredFields) => string) =>
  Object.fromEntries(Object.entries(addressFields).map(([field, stored]) => [field, valueOf(stored)])) as FilledIn;

/** Creates an address with the country and the e-mail address, if they are known. */
export const newAddress = (country: Country | undefined, email = ''): AddressDetail => ({
  ...filledIn(() => ''),
  ID: '',
  gender: 'Female',
  selectedCountry: country?.name ?? '',
  selectedCountryCode: country?.code ?? '',
  email,
  phoneExtension: country?.dialCode ?? '',
  phoneNo: '',
  phone: '',
});

/**
 * Converts a saved address to the format of forms and orders. Some old ones have the number of a district after the
 * city.
 */
export function addressOf(saved: Address): AddressDetail {
  const dash = saved.Phone.indexOf('-');
  return {
    ...filledIn((stored) => saved[stored]),
    ID: saved.ID,
    city: tidyCity(saved.City, saved.Country),
    selectedCountry: saved.CountryName,
    phoneExtension: dash < 0 ? (saved.Phone.startsWith('+') ? saved.Phone : '') : saved.Phone.slice(0, dash),
    phoneNo: dash < 0 ? (saved.Phone.startsWith('+') ? '' : saved.Phone) : saved.Phone.slice(dash + 1),
    phone: dash < 0 ? '' : saved.Phone,
  };
}

/**
 * Whether the house number has a field of its own. Where houses may have names, it is part of the street, and its field
 * is used for the flat and the building.
 */
export const asksHouseNumber = (country: Pick<Country, 'code'> | undefined): boolean =>
  !['GB', 'UK', 'IE'].includes(country?.code ?? '');

/**
 * Moves an address to another country. Its postal code is no longer valid there. `zip` is the one from the customer's
 * own address in that country.
 */
export const withCountry = (address: AddressDetail, country: Country, zip = ''): AddressDetail =>
  withPhone({
    ...address,
    selectedCountry: country.name,
    selectedCountryCode: country.code,
    // A number without its first zero keeps the dialling code with which it was entered.
    phoneExtension: /^[^0]/.test(address.phoneNo) ? address.phoneExtension : country.dialCode,
    zip: country.code === address.selectedCountryCode ? address.zip : zip,
    ...(asksHouseNumber(country) !== asksHouseNumber({ code: address.selectedCountryCode }) &&
      address.houseNumber && { street: streetLine(address), houseNumber: '' }),
  });

/** Updates the stored form of the phone number from its two parts. */
export const withPhone = (address: AddressDetail): AddressDetail => ({
  ...address,
  phone: address.phoneNo && (address.phoneExtension ? `${address.phoneExtension}-${address.phoneNo}` : address.phoneNo),
});

/** Formats a stored phone number for the customer. It has a dash after the dialling code. */
export const shownPhone = (stored: string): string => stored.replace(/^(\+\d+)-0?/, '$1 ');

/** Matches "+" or "00", a dialling code of one to three digits, and the rest of the number. */
const international = /^(?:\+|00)\s*(1|7|2[07]|3[0-469]|4[013-9]|5[1-8]|6[0-6]|8[1246]|9[0-58]|\d{3})[\s/()-]*(\d.*)$/;

/** Separates the dialling code from a number such as "+41 79 555", whatever the country. */
export function withOwnDialCode(address: AddressDetail): AddressDetail {
  const [, code, phoneNo] = international.exec(address.phoneNo.trim().replace('(0)', ' ')) ?? [];
  return code && phoneNo ? withPhone({ ...address, phoneExtension: `+${code}`, phoneNo }) : address;
}

/** Whether two addresses are the same, regardless of their ids in the address book. */
export const isSameAddress = (one: AddressDetail, other: AddressDetail): boolean =>
  (Object.keys(one) as (keyof AddressDetail)[]).every(
    (field) => ['ID', 'phone', 'selectedCountry'].includes(field) || one[field] === other[field],
  );

/**
 * The saved address with what the customer has changed since it was `known`. The place is taken from one of them as a
 * whole.
 */
export function withChanges(saved: AddressDetail, known: AddressDetail, changed: AddressDetail): AddressDetail {
  const placeOf = (address: AddressDetail) => postalLines({ ...address, country: address.selectedCountryCode }).join();
  if (placeOf(known) !== placeOf(changed)) return changed;
  const isNew = ([field, value]: [string, string]) => value !== known[field as keyof AddressDetail];
  return { ...saved, ...Object.fromEntries(Object.entries(changed).filter(isNew)) };
}

/** Removes spaces at both ends, and repeated ones between words. */
export const tidyText = (text: string): string => text.trim().replace(/\s+/g, ' ');

/**
 * Removes the district, which the postal code already names. The shop takes no digits in a city, except in Ireland, where
 * they are part of the address.
 */
export const tidyCity = (city: string, countryCode = ''): string =>
  tidyText(countryCode === 'IE' ? city : city.replace(/(\p{L}{3,})[\s,]+\d.*$/u, '$1').replace(/\d/g, ''));
