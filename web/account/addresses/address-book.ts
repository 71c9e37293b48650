import { computed, inject, Injectable, signal } from '@angular/core';
import { addressEntry } from '#web/api/address-entry';
import { DataService } from '#web/api/data-service';
import { type Address, type AddressDetail, type AddressEntry, addressFields } from '#web/api/records/account';
import { problemOf, type Reply } from '#web/api/reply';
import { SessionStore } from '#web/api/session/session-store';
import { ASK } from '#web/core/ask';
import { hasWords } from '#web/core/language/has-words';
import { Toasts } from '#web/core/toasts';
import { addressOf, isSameAddress, withChanges } from './address-records';

interface FoundAddress {
  readonly saved: Address;
  /** The saved address in the format of forms and orders. */
  readonly address: AddressDetail;
  readonly isFixed: boolean;
}

/** The customer's saved addresses, as the shop has them. */
@Injectable({ providedIn: 'root' })
export class AddressBook {
  private readonly shop = inject(DataService);
  private readonly session = inject(SessionStore);
  private readonly ask = inject(ASK);
  private readonly toasts = inject(Toasts);
  private readonly answer = signal<{ auth?: string; addresses: readonly Address[]; isBillingFixed?: boolean }>({
    addresses: [],
  });
  /** Empty if the loaded addresses belong to another customer. */
  readonly addresses = computed(() => {
    const { auth, addresses } = this.answer();
    return auth === this.session.user()?.auth ? addresses : [];
  });

  /** Id of the billing address if only the shop can change it, otherwise empty. */
  readonly fixedBilling = computed(() => {
    const usual = this.marked('IsDefaultBilling');
    return (this.answer().isBillingFixed && usual?.ID) || '';
  });

  /** Whether the addresses of the current customer are loaded. */
  readonly isKnown = computed(() => this.answer().auth === this.session.user()?.auth);

  async load(): Promise<Reply> {
    const auth = this.session.user()?.auth;
    const reply = await this.shop.getShippingAndBillingAddress();
    if (reply.success)
      this.answer.set({ auth, addresses: reply.data, isBillingFixed: reply.billingAddressEditable === 'No' });
    return reply;
  }

  /**
   * Returns the default address for this use. Without one, returns the customer's own address if it is certain, because
   * the others may belong to friends who once got a present.
   */
  usual(use: 'shipping' | 'billing'): AddressDetail | null {
    const found =
      (use === 'shipping' && this.marked('IsDefaultShipping')) || this.marked('IsDefaultBilling') || this.onlyOwn();
    return found ? addressOf(found) : null;
  }

  private marked(mark: 'IsDefaultShipping' | 'IsDefaultBilling'): Address | undefined {
    return this.addresses().find((address) => Number(address[mark]) === 1);
  }

  /** The only address with the customer's name. Any address may be the customer's if the account has no name. */
  private onlyOwn(): Address | undefined {
    const nameOf = (person?: Pick<Address, 'FirstName' | 'LastName'> | null) =>
      `${person?.FirstName ?? ''} ${person?.LastName ?? ''}`.trim().toLowerCase();
    const name = nameOf(this.session.user());
    const own = this.addresses().filter((address) => !name || nameOf(address) === name);
    return own.length === 1 ? own[0] : undefined;
  }

  /** Saves addresses as the default ones for shipping and billing. */
  async save({ shipping, billing }: Partial<Record<'shipping' | 'billing', AddressDetail>>): Promise<Reply> {
    const renewed = await this.renew();
    const address = [
      ...(shipping ? [addressEntry(renewed(shipping), 'shipping')] : []),
      ...(billing ? [addressEntry(renewed(billing), 'billing')] : []),
    ];
    return this.send(address, 'cart');
  }

  /** Saves an address without changing the default ones. */
  async keep(address: AddressDetail): Promise<Reply> {
    const renewed = await this.renew();
    return this.send([addressEntry(renewed(address))], 'profile');
  }

  /** Replaces the customer's former e-mail address, because bills and confirmations go to the saved one. */
  async replaceEmail(former: string, email: string): Promise<void> {
    await this.load();
    const outdated = this.addresses().filter(({ ID, Email }) => Email === former && ID !== this.fixedBilling());
    const address = outdated.map((saved) => addressEntry({ ...addressOf(saved), email }));
    if (address.length) await this.send(address, 'profile');
  }

  /**
   * Loads the addresses again, because another device may have changed or deleted them. The returned function adds the
   * customer's changes to the newest version of an address.
   */
  private async renew(): Promise<(address: AddressDetail) => AddressDetail> {
    const before = new Map(this.addresses().map((saved) => [saved.ID, addressOf(saved)]));
    await this.load();
    return (address) => {
      const [known, saved] = [before.get(address.ID), this.addresses().find(({ ID }) => ID === address.ID)];
      if (!saved) return this.withSavedId({ ...address, ID: '' });
      return known ? withChanges(addressOf(saved), known, address) : address;
    };
  }

  private async send(address: AddressEntry[], from: 'cart' | 'profile'): Promise<Reply> {
    const reply = await this.shop.setShippingAndBillingAddress({ address, from });
    // If the answer got lost, the shop may have saved a new address, which another attempt must not create again.
    if (reply.success || reply.reason !== 'refused') await this.load();
    return reply;
  }

  /** Adds the id that the shop gave the address, so that the next change doesn't create another address. */
  withSavedId(address: AddressDetail): AddressDetail {
    const saved = this.addresses()
      .map(addressOf)
      .find((each) => isSameAddress(each, address));
    return saved ? { ...address, ID: saved.ID } : address;
  }

  /** Returns the saved version of an address. A deleted address no longer has an id. */
  current(address: AddressDetail): AddressDetail {
    const saved = this.addresses().find(({ ID }) => ID === address.ID);
    return saved ? addressOf(saved) : { ...address, ID: '' };
  }

  /** Returns the addresses that contain all these words, or all addresses without a word. */
  search(words: string): readonly FoundAddress[] {
    const fields = ['CountryName', ...Object.values(addressFields)] as const;
    return this.addresses()
      .filter((saved) =>
        hasWords(
          fields.map((field) => saved[field]),
          words,
        ),
      )
      .map((saved) => ({ saved, address: addressOf(saved), isFixed: saved.ID === this.fixedBilling() }));
  }

  /** Deletes an address after the customer has confirmed it. */
  async remove({ ID }: Address): Promise<void> {
    const answer = await this.ask({
      title: 'web.mycart_delete_address_title',
      text: 'web.mycart_delete_address_subtitle',
      buttons: [
        { answer: 'keep', text: 'web.mycart_delete_address_cancel' },
        { answer: 'delete', text: 'web.mycart_delete_address_okbtn', isDanger: true },
      ],
    });
    if (answer !== 'delete') return;
    const reply = await this.shop.deleteAddress({ ID });
    if (!reply.success) return this.toasts.error(problemOf(reply));
    this.answer.update((answer) => ({ ...answer, addresses: answer.addresses.filter((each) => each.ID !== ID) }));
  }
}
