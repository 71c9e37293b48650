import { streetLine } from '#editions/post';
import type { Country } from '#web/api/country';
import {
  type Address,
  type AddressDetail,
  addressFields,
  type FilledIn,
  type StoredFields,
} from '#web/api/records/account';

const filledIn = (valueOf: (stored: keyof StoredFields) => string) =>
  Object.fromEntries(Object.entries(addressFields).map(([field, stored]) => [field, valueOf(stored)])) as FilledIn;

/** A new address, with what is known already. */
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

/** A saved address as forms and orders have it. Some old ones carry a district's number behind the city. */
export function addressOf(saved: Address): AddressDetail {
  const dash = saved.Phone.indexOf('-');
  return {
    ...filledIn((stored) => saved[stored]),
    ID: saved.ID,
    city: tidyText(saved.City.replace(/\d/g, '')),
    selectedCountry: saved.CountryName,
    phoneExtension: dash < 0 ? (saved.Phone.startsWith('+') ? saved.Phone : '') : saved.Phone.slice(0, dash),
    phoneNo: dash < 0 ? (saved.Phone.startsWith('+') ? '' : saved.Phone) : saved.Phone.slice(dash + 1),
    phone: dash < 0 ? '' : saved.Phone,
  };
}

/**
 * Whether the number is asked for apart. Where a house may have a name, it stands in one line with the street, and the
 * number's place has the flat and the building.
 */
export const asksHouseNumber = (country: Pick<Country, 'code'> | undefined): boolean =>
  !['GB', 'UK', 'IE'].includes(country?.code ?? '');

/** Moves an address to a country. Its postal code belonged to the former one; `zip` is that of the customer's own address there. */
export const withCountry = (address: AddressDetail, country: Country, zip = ''): AddressDetail =>
  withPhone({
    ...address,
    selectedCountry: country.name,
    selectedCountryCode: country.code,
    // Without its first zero, a number is one of the country that it was given for.
    phoneExtension: /^[^0]/.test(address.phoneNo) ? address.phoneExtension : country.dialCode,
    zip: country.code === address.selectedCountryCode ? address.zip : zip,
    ...(asksHouseNumber(country) !== asksHouseNumber({ code: address.selectedCountryCode }) &&
      address.houseNumber && { street: streetLine(address), houseNumber: '' }),
  });

/** The stored form of the number follows its two parts. */
export const withPhone = (address: AddressDetail): AddressDetail => ({
  ...address,
  phone: address.phoneNo && (address.phoneExtension ? `${address.phoneExtension}-${address.phoneNo}` : address.phoneNo),
});

/** After "+" or "00" comes a dialling code: of one digit, of two, or of three. */
const international = /^(?:\+|00)\s*(1|7|2[07]|3[0-469]|4[013-9]|5[1-8]|6[0-6]|8[1246]|9[0-58]|\d{3})[\s/()-]*(\d.*)$/;

/** "+41 79 555" brings its own dialling code, whatever the country. */
export function withOwnDialCode(address: AddressDetail): AddressDetail {
  const [, code, phoneNo] = international.exec(address.phoneNo.trim().replace('(0)', ' ')) ?? [];
  return code && phoneNo ? withPhone({ ...address, phoneExtension: `+${code}`, phoneNo }) : address;
}

/** Whether parcels or letters to both go to the same place, whatever their numbers in the address book. */
export const isSameAddress = (one: AddressDetail, other: AddressDetail): boolean =>
  (Object.keys(one) as (keyof AddressDetail)[]).every(
    (field) => ['ID', 'phone', 'selectedCountry'].includes(field) || one[field] === other[field],
  );

/** No blanks at the ends, and single ones between words. */
export const tidyText = (text: string): string => text.trim().replace(/\s+/g, ' ');
