import { computed, effect, inject, Injectable, signal, untracked } from '@angular/core';
import { AddressBook } from '#web/account/addresses/address-book';
import { isSameAddress } from '#web/account/addresses/address-records';
import { isComplete } from '#web/account/addresses/address-rules';
import { billingCountry, type Country } from '#web/api/country';
import { DataService } from '#web/api/data-service';
import { roundToCents } from '#web/api/price';
import type { AddressDetail, UserProfile } from '#web/api/records/account';
import type { PickupLocation } from '#web/api/records/cart';
import { problemOf } from '#web/api/reply';
import { isOthersAccount } from '#web/api/session/has-account';
import { ProfileStore } from '#web/api/session/profile-store';
import { UserSessionService } from '#web/api/session/user-session-service';
import { EnvironmentConfig } from '#web/core/edition/environment';
import { noAnswer } from '#web/core/no-answer';
import { Toasts } from '#web/core/toasts';
import { type DeliveryTimes, latestWindow } from '#web/shop/catalogue/delivery/delivery-window';
import { CartStore } from './cart-store';
import { commonCountries } from './model/shipping';
import { cartTotals, type CartDelivery } from './model/totals';

export type AddressUse = 'shipping' | 'billing';
const pickupKey = 'pickupAddress';

/** Where the order goes, how it travels, and who gets the bill. */
@Injectable()
export class DeliveryStore {
  private readonly shop = inject(DataService);
  private readonly cart = inject(CartStore);
  private readonly book = inject(AddressBook);
  private readonly customer = inject(UserSessionService);
  private readonly profiles = inject(ProfileStore);
  private readonly toasts = inject(Toasts);
  /** Answers whether the shop has the addresses as they are here. */
  private saving: Promise<boolean> = Promise.resolve(true);

  readonly profile = signal<UserProfile | null>(null);
  readonly billingCountries = signal<readonly Country[]>([]);
  readonly shippingCountries = computed(() => commonCountries(this.cart.lines()));
  readonly home = computed(() => this.billingCountries().find(({ code }) => code === this.homeCode()));
  private readonly homeCode = signal(EnvironmentConfig.defaultCountryCode);

  readonly shipping = signal<AddressDetail | null>(null);
  readonly billing = signal<AddressDetail | null>(null);
  /** Whether the customer can't have the bill go elsewhere. */
  readonly isBillingFixed = computed(() => !!this.billing()?.ID && this.billing()!.ID === this.book.fixedBilling());
  readonly areSame = computed(() => {
    const [shipping, billing] = [this.shipping(), this.billing()];
    return !!shipping && !!billing && isSameAddress(shipping, billing);
  });
  /** Bill and parcel go to the same place. Whoever gets the parcel may still have an e-mail address of their own. */
  readonly isSamePlace = computed(() => {
    const [shipping, billing] = [this.shipping(), this.billing()];
    return !!shipping && !!billing && isSameAddress(shipping, { ...billing, email: shipping.email });
  });

  readonly pickupShops = signal<readonly PickupLocation[]>([]);
  readonly pickupShop = signal<PickupLocation | null>(null);
  readonly isPickup = signal(false);

  private readonly wantedType = signal('MAIL');
  /** The country whose postage counts. */
  readonly country = computed(() => {
    const countries = this.shippingCountries();
    const isChosen = ({ code, name }: Country) =>
      this.isPickup() ? name === this.pickupShop()?.countryName : code === this.shipping()?.selectedCountryCode;
    return countries.find(isChosen) ?? countries.find(({ code }) => code === this.homeCode()) ?? countries[0];
  });
  /** Where the shop names no way, it is the usual one: whoever looks at collecting has to find back. */
  private readonly shippingTypes = computed(() => {
    const { shippingTypes = [] } = this.country() ?? {};
    return shippingTypes.length ? shippingTypes : ['MAIL'];
  });
  /** What is collected travels to its shop in this way, wherever the country's list has it. */
  private readonly usualType = computed(() => {
    const types = this.shippingTypes();
    return types.includes('MAIL') ? 'MAIL' : types[0]!;
  });
  readonly shippingType = computed(() =>
    this.shippingTypes().includes(this.wantedType()) && !this.isPickup() ? this.wantedType() : this.usualType(),
  );
  readonly isSentAsUsual = computed(() => !this.isPickup() && this.shippingType() === this.usualType());
  readonly delivery = computed<CartDelivery>(() => ({
    country: this.country()?.code ?? this.homeCode(),
    shippingType: this.shippingType(),
    pickupPercent: this.isPickup() ? Number(this.pickupShop()?.shippingDiscount ?? 0) : 0,
  }));

  private readonly times = signal<Readonly<Record<string, readonly DeliveryTimes[]>>>({});
  /** The ways to the customer, with what they cost and when they arrive. */
  readonly choices = computed(() => {
    const country = this.country();
    const furtherDays = Math.max(0, ...this.cart.lines().map(({ item }) => item.shippingDaysOffset));
    return (country ? this.shippingTypes() : []).map((type) => ({
      type,
      cost: cartTotals(this.cart.lines(), { country: country!.code, shippingType: type, pickupPercent: 0 }).shipping,
      window: latestWindow(this.times()[type] ?? [], new Date(), furtherDays),
    }));
  });

  /** What a collected order costs on its way to the shop. */
  readonly pickupCost = computed(() => {
    const delivery = { ...this.delivery(), shippingType: this.usualType() };
    const { shipping, pickupDiscount } = cartTotals(this.cart.lines(), delivery);
    return roundToCents(shipping - pickupDiscount);
  });

  /** Key of the text that says what is missing, or nothing. */
  readonly problem = computed(() => {
    const [shipping, billing] = [this.shipping(), this.billing()];
    if (this.isPickup() && !this.pickupShop()) return 'web.mycart_pickup_confirm_popup_subtitle';
    if (!this.isPickup()) {
      if (!shipping) return 'web.mycart_shipping_blank_address';
      const country = this.shippingCountries().find(({ code }) => code === shipping.selectedCountryCode);
      if (!country) return 'web.address_not_sent_there';
      if (!isComplete(shipping, country)) return 'web.address_incomplete';
      if (this.shippingType() === 'MAIL-EXPRESS' && !shipping.phoneNo.trim()) return 'web.address_phone_express';
    }
    if (!billing) return 'web.mycart_billing_blank_address';
    const country = this.billingCountries().find(({ code }) => code === billing.selectedCountryCode);
    return isComplete(billing, country) ? '' : 'web.address_incomplete';
  });

  constructor() {
    // Prices don't wait for either.
    const codes = computed(() =>
      this.shippingCountries()
        .map(({ code }) => code)
        .join(','),
    );
    effect(() => {
      const countries = codes();
      if (countries) untracked(() => void this.loadPickupShops(countries));
    });
    effect(() => {
      const [country, lines] = [this.country()?.code, this.cart.lines()];
      if (country && lines.length) untracked(() => void this.loadTimes(country));
    });
  }

  /** Asks for the customer's addresses and countries. The usual addresses are taken without a question. */
  async load(): Promise<void> {
    const [profile, book] = await Promise.all([this.profiles.load(), this.book.load()]);
    const billing = this.book.usual('billing');
    const isTaken = !!billing && !!(await this.problemForBills(billing.email));
    if (profile.success) {
      this.profile.set(profile.data);
      // Without the saved addresses nobody is asked for new ones: the next step asks for both again.
      if (book.success || book.reason === 'refused')
        this.billingCountries.set(profile.oemCountries.map(billingCountry));
      const home = profile.oemCountries.find(({ isDefault }) => isDefault === 'Yes');
      if (home) this.homeCode.set(home.countryCode);
    }
    this.shipping.set(this.book.usual('shipping'));
    this.billing.set(isTaken ? null : billing);
  }

  /** Takes an address for a use, and keeps both in the customer's address book. */
  async take(use: AddressUse, address: AddressDetail): Promise<void> {
    // The address book has those of parcels as well.
    const problem = use === 'billing' && (await this.problemForBills(address.email));
    if (problem) return this.toasts.error(problem);
    const other = use === 'shipping' ? this.billing() : this.shipping();
    // One saved address may serve both uses; changed for one of them, it becomes another.
    const isShared = address.ID !== '' && address.ID === other?.ID && !isSameAddress(address, other);
    this[use].set(isShared ? { ...address, ID: '' } : address);
    if (use === 'shipping' && !this.billing()) await this.copyTo('billing');
    await this.save();
  }

  /** Follows what the customer has changed in the address book, unless something newer is only here. */
  async followBook(): Promise<void> {
    if (!(await this.saving)) return;
    for (const address of [this.shipping, this.billing]) address.update((used) => used && this.book.current(used));
  }

  /** Lets one address be the same as the other. Answers whether it could be, and says why not. */
  async copyTo(use: AddressUse): Promise<boolean> {
    const from = use === 'billing' ? this.shipping() : this.billing();
    const { email, problem = 'web.address_email_taken' } =
      use === 'billing' ? await this.emailForBills() : { email: from?.email };
    if (!from || !email) {
      this.toasts.error(problem);
      return false;
    }
    this[use].set(email === from.email ? from : { ...from, email, ID: '' });
    return true;
  }

  /** Saves both addresses, one time after the other. Says why when the shop doesn't take them. */
  save(): Promise<boolean> {
    this.saving = this.saving.then(async () => {
      const [shipping, billing] = [this.shipping(), this.billing()];
      const [knownShipping, knownBilling] = [
        shipping && this.book.known(shipping),
        billing && this.book.known(billing),
      ];
      const reply = await this.book.save({
        ...(knownShipping && { shipping: knownShipping }),
        ...(knownBilling && { billing: knownBilling }),
      });
      if (reply.success) {
        if (shipping && this.shipping() === shipping) this.shipping.set(this.book.known(shipping));
        if (billing && this.billing() === billing) this.billing.set(this.book.known(billing));
      }
      if (!reply.success) this.toasts.error(problemOf(reply));
      return reply.success;
    });
    return this.saving;
  }

  /** Waits for addresses on their way to the shop, and sends them again when they didn't arrive. */
  async ensureSaved(): Promise<boolean> {
    return (await this.saving) || this.save();
  }

  sendBy(type: string): void {
    this.isPickup.set(false);
    this.wantedType.set(type);
    localStorage.removeItem(pickupKey);
  }

  collect(shop: PickupLocation | null = this.pickupShop()): void {
    this.isPickup.set(true);
    this.pickupShop.set(shop);
    if (shop) localStorage.setItem(pickupKey, JSON.stringify(shop));
  }

  /** A bill goes to the customer, whoever gets the parcel, and never to the address of somebody else's account. */
  private async emailForBills(): Promise<{ readonly email?: string; readonly problem?: string }> {
    let problem: string | undefined;
    for (const email of [this.profile()?.userEmail, this.shipping()?.email, this.billing()?.email]) {
      if (!email) continue;
      problem = await this.problemForBills(email);
      if (!problem) return { email };
    }
    return { problem };
  }

  /** Why no bill can go to an e-mail address. */
  private async problemForBills(email: string): Promise<string | undefined> {
    const isTaken = await isOthersAccount(this.shop, this.customer.user(), email);
    if (isTaken === undefined) return noAnswer();
    return isTaken ? 'web.address_email_taken' : undefined;
  }

  /** The collection shops, those that the customer knows first. One that was chosen before stays chosen. */
  private async loadPickupShops(countryCode: string): Promise<void> {
    const reply = await this.shop.getPickupLocations({ countryCode });
    if (!reply.success) return;
    const { allPickupLocations, usedPickupLocations } = reply.data;
    const shops = new Map([...usedPickupLocations, ...allPickupLocations].map((shop) => [shop.id, shop]));
    this.pickupShops.set([...shops.values()]);
    const stored = storedShop();
    const known = stored && shops.get(stored);
    if (known && !this.pickupShop()) this.collect(known);
  }

  private async loadTimes(countryCode: string): Promise<void> {
    const lines = this.cart.lines();
    const cartItem = lines.map(({ item }) => ({
      productCode: item.productCode,
      caseCode: item.caseCode,
      coverCode: item.coverCode,
      envelopesCode: item.envelopesCode,
      paperCode: item.paperCode,
    }));
    const reply = await this.shop.getdeliveryDates({ cartItem, countryCode });
    // Another country or paper has its own question under way.
    const isWanted = countryCode === this.country()?.code && lines === this.cart.lines();
    if (reply.success && isWanted) this.times.set(reply.data);
  }
}

function storedShop(): string | undefined {
  try {
    return (JSON.parse(localStorage.getItem(pickupKey) ?? 'null') as PickupLocation | null)?.id;
  } catch {
    return undefined;
  }
}
