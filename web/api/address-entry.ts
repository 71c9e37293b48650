import type { AddressDetail, AddressEntry } from './records/account';

/** An address as it is sent to be saved, and taken from now on for its use. With an ID it replaces the saved one. */
export const addressEntry = (address: AddressDetail, use?: 'shipping' | 'billing'): AddressEntry => ({
  ...(address.ID && { ID: address.ID }),
  FirstName: address.firstName,
  LastName: address.lastName,
  gender: address.gender,
  Company: address.company,
  Address1: address.street,
  Address2: address.houseNumber,
  City: address.city,
  Country: address.selectedCountryCode,
  State: '',
  Zip: address.zip,
  Email: address.email,
  // The dialling code alone tells the form next time which country was meant.
  Phone: address.phone || address.phoneExtension,
  ...(use === 'shipping' && { IsDefaultShipping: '1' }),
  ...(use === 'billing' && { IsDefaultBilling: '1' }),
});
