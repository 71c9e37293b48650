import {
  type AddressDetail,
  type AddressEntry,
  addressFields,
  type FilledIn,
  type StoredFields,
} from './records/account';

/** An address as it is sent to be saved, and taken from now on for its use. With an ID it replaces the saved one. */
export const addressEntry = (address: AddressDetail, use?: 'shipping' | 'billing'): AddressEntry => ({
  ...(address.ID && { ID: address.ID }),
  ...(Object.fromEntries(
    Object.entries(addressFields).map(([field, name]) => [name, address[field as keyof FilledIn]]),
  ) as StoredFields),
  State: '',
  // The dialling code alone tells the form next time which country was meant.
  Phone: address.phone || address.phoneExtension,
  ...(use === 'shipping' && { IsDefaultShipping: '1' }),
  ...(use === 'billing' && { IsDefaultBilling: '1' }),
});
