/*
 * Runs one guest through a real DeliveryStore with stubbed services, once for each reply about
 * another customer's e-mail address. The steps share the store and depend on their order: billing
 * stays null until load() has supplied the profile and a shipping address is then taken.
 */
import { TestBed } from '@angular/core/testing';
import { expect, it } from 'vitest';
import { AddressBook } from '#web/account/addresses/address-book';
import { DataService } from '#web/api/data-service';
import type { AddressDetail } from '#web/api/records/account';
import { ProfileStore } from '#web/api/session/profile-store';
import { UserSessionService } from '#web/api/session/user-session-service';
import { Toasts } from '#web/core/toasts';
import { CartStore } from './cart-store';
import { DeliveryStore } from './delivery-store';

it.each([
  ['belongs to another account', { success: true }],
  ['may belong to another account, as the shop doesn’t answer', { success: false }],
])('sends no bill of a guest to an e-mail address that %s', async (_, ofOther) => {
  const [guest, other] = ['guest@example.com', 'clara@example.com'];
  const address = (email: string) => ({ ID: '1', email }) as AddressDetail;
  const nothing = () => undefined;
  const book = {
    // An empty list keeps the store's effect from calling followBook during the test.
    addresses: () => [],
    load: async () => ({ success: true }),
    usual: () => address(other),
    withSavedId: (each: AddressDetail) => each,
    current: (each: AddressDetail) => each,
    save: async () => ({ success: true }),
  };
  const profile = { success: true, data: { userEmail: guest }, oemCountries: [] };
  TestBed.resetTestingModule().configureTestingModule({
    providers: [
      DeliveryStore,
      {
        provide: DataService,
        useValue: {
          checkValidEmailOnly: async ({ email }: AddressDetail) => (email === other ? ofOther : { errorCode: 4 }),
        },
      },
      { provide: CartStore, useValue: { lines: () => [] } },
      { provide: AddressBook, useValue: book },
      { provide: ProfileStore, useValue: { load: async () => profile } },
      { provide: UserSessionService, useValue: { user: () => ({ userType: 'Guest', Email: guest }) } },
      { provide: Toasts, useValue: { error: nothing } },
    ],
  });
  const delivery = TestBed.inject(DeliveryStore);
  // No profile is loaded yet, so copyTo finds only the recipient's address as a candidate for
  // bills, and it is rejected.
  await delivery.take('shipping', address(other));
  expect(delivery.billing()).toBeNull();
  // The book's usual billing address carries the other e-mail address, so load() drops it but
  // keeps the profile.
  await delivery.load();
  expect(delivery.billing()).toBeNull();
  // For billing, take() checks the address first and returns before it sets or saves anything.
  await delivery.take('billing', address(other));
  expect(delivery.billing()).toBeNull();
  // A parcel may be sent to the other customer once the guest's own address is known for the bill.
  await delivery.take('shipping', address(other));
  expect([delivery.shipping()?.email, delivery.billing()?.email]).toEqual([other, guest]);
  // Express delivery needs a phone number, which makes no other address of it.
  await delivery.take('shipping', { ...address(other), phoneNo: '4711' });
  // isSamePlace takes e-mail and phone from the shipping address before comparing, so '4711'
  // doesn't count.
  expect(delivery.isSamePlace()).toBe(true);
});
