import { type Fields, Refusal } from '../fields';

/** An address in an order. */
export interface OrderAddress {
  readonly gender: string;
  readonly firstName: string;
  readonly lastName: string;
  readonly company: string;
  readonly street: string;
  readonly houseNumber: string;
  readonly zip: string;
  readonly city: string;
  readonly countryCode: string;
  readonly countryName: string;
  readonly email: string;
  readonly phone: string;
}

/** Reads an address from the cart. Refuses an address that is too incomplete for a parcel or an invoice. */
export function readAddress(sent: Fields): OrderAddress {
  const address = {
    gender: sent.text('gender', ''),
    firstName: sent.text('firstName', '').trim(),
    lastName: sent.text('lastName', '').trim(),
    company: sent.text('company', ''),
    street: sent.text('street', '').trim(),
    houseNumber: sent.text('houseNumber', ''),
    // Some countries have no postal codes.
    zip: sent.text('zip', ''),
    city: sent.text('city', '').trim(),
    countryCode: sent.text('selectedCountryCode', '').toUpperCase(),
    countryName: sent.text('selectedCountry', ''),
    email: sent.text('email', ''),
    phone: sent.text('phone', ''),
  };
  const { firstName, lastName, company, street, city, countryCode } = address;
  if (!(firstName || lastName || company) || !street || !city || !countryCode) throw new Refusal('addressIncomplete');
  return address;
}
