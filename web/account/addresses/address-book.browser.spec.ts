/*
 * Tests how `AddressBook` merges edits with changes from elsewhere, and which address it suggests
 * when no default is certain. A fake shop stands in for `DataService`, and the real `AddressBook`
 * runs on top of it. In the first test, the shop's data is swapped between loading and saving,
 * which plays the part of another device.
 */
import { TestBed } from '@angular/core/testing';
import { expect, it } from 'vitest';
import { DataService } from '#web/api/data-service';
import type { Address, AddressDetail, AddressEntry } from '#web/api/records/account';
import { SessionStore } from '#web/api/session/session-store';
import { ASK } from '#web/core/ask';
import { Toasts } from '#web/core/toasts';
import { AddressBook } from './address-book';

/**
 * Has no default mark, so `usual` finds it only because it is the single address.
 */
const saved = {
  ID: '1',
  FirstName: 'Clara',
  Address1: 'Lindenstraße',
  City: 'Köln',
  Country: 'DE',
  Phone: '',
} as Address;

// Each row holds a label, the shop's addresses after the other device's change, the customer's own
// changes, and what must be sent. In the first row, the other device sets the street to 'Gasse'
// and the customer adds phone '5', so both must arrive.
it.each<[string, readonly Address[], Partial<AddressDetail>, Partial<AddressEntry>]>([
  ['a phone number', [{ ...saved, Address1: 'Gasse' }], { phone: '5' }, { ID: '1', Address1: 'Gasse', Phone: '5' }],
  ['another place', [{ ...saved, FirstName: 'Eva' }], { city: 'Bonn' }, { ID: '1', FirstName: 'Clara', City: 'Bonn' }],
  ['nothing, though it is deleted', [], {}, { FirstName: 'Clara', Address1: 'Lindenstraße' }],
])('keeps what another device has changed in an address when it gets %s', async (_, addresses, changes, expected) => {
  const sent: AddressEntry[] = [];
  // The fake shop reads this variable at each call, so a later assignment changes its next answer.
  let data: readonly Address[] = [saved];
  const shop = {
    getShippingAndBillingAddress: async () => ({ success: true, data }),
    setShippingAndBillingAddress: async ({ address }: { address: AddressEntry[] }) => {
      sent.push(...address);
      return { success: true };
    },
  };
  TestBed.resetTestingModule().configureTestingModule({
    providers: [
      { provide: DataService, useValue: shop },
      { provide: ASK, useValue: undefined },
      { provide: Toasts, useValue: undefined },
    ],
  });
  const book = TestBed.inject(AddressBook);
  await book.load();
  const address = book.usual('shipping')!;
  // Must come after `usual`, so that `address` is still the old version when `keep` loads the new
  // one.
  data = addresses;
  await book.keep({ ...address, ...changes });
  expect(sent).toEqual([expect.objectContaining(expected)]);
  // `objectContaining` ignores additional fields, so this line checks that a deleted address is
  // sent without its old id.
  expect(sent[0]!.ID).toBe(expected.ID);
});

// The expected pair is the shipping id, then the billing id. In the third row, two addresses bear
// Clara's name, but the billing mark decides for both uses. In the last row, Rosa's mark counts
// for shipping only, and her name doesn't match for billing.
it.each<[string, readonly Partial<Address>[], (string | undefined)[]]>([
  ['the only one of her own', [{ ID: 'Rosa', FirstName: 'Rosa' }, { ID: 'new' }], ['new', 'new']],
  ['none if several may be right', [{ ID: 'home' }, { ID: 'work' }], [undefined, undefined]],
  [
    'the one for bills',
    [{ ID: 'Rosa', FirstName: 'Rosa' }, { ID: 'home' }, { ID: 'work', IsDefaultBilling: 1 }],
    ['work', 'work'],
  ],
  ['a friend’s only for parcels', [{ ID: 'Rosa', FirstName: 'Rosa', IsDefaultShipping: 1 }], ['Rosa', undefined]],
])('chooses an address for a customer who has deleted the usual one: %s', async (_, addresses, expected) => {
  // The row's fields come last and override the defaults, so an address without a `FirstName` of
  // its own belongs to Clara Lindner, like the account.
  const data = addresses.map((address) => ({ ...saved, LastName: 'Lindner', ...address }));
  TestBed.resetTestingModule().configureTestingModule({
    providers: [
      { provide: DataService, useValue: { getShippingAndBillingAddress: async () => ({ success: true, data }) } },
      { provide: SessionStore, useValue: { user: () => ({ FirstName: 'Clara', LastName: 'Lindner' }) } },
      { provide: ASK, useValue: undefined },
      { provide: Toasts, useValue: undefined },
    ],
  });
  const book = TestBed.inject(AddressBook);
  await book.load();
  expect([book.usual('shipping')?.ID, book.usual('billing')?.ID]).toEqual(expected);
});
