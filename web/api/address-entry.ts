import {
  type AddressDetail,
  type AddressEntry,
  addressFields,
  type FilledIn,
  type StoredFields,
} from './records/account';

/** Converts an address for saving. With an ID, it replaces the saved one. `use` makes it the default. */
export const addressEntry = (address: AddressDetail, use?: 'shipping' | 'billing'): AddressEntry => ({
  ...(address.ID && { ID: address.ID }),
  ...(Object.fromEntries(
    Object.entries(addressFields).map(([field, name]) => [name, address[field as keyof FilledIn]]),
  ) as StoredFields),
  State: '',
  // Without a phone number, the dialling code is saved, so that the form knows the country next time.
  Phone: address.phone || address.phoneExtension,
  ...(use === 'shipping' && { IsDefaultShipping: '1' }),
  ...(use === 'billing' && { IsDefaultBilling: '1' }),
});
