import { computed, effect, inject, Injectable, signal, untracked } from '@angular/core';
import { AddressBook } from '#web/account/addresses/address-book';
import { isSameAddress } from '#web/account/addresses/address-records';
import { isComplete } from '#web/account/addresses/address-rules';
import { billingCountry, type Country } from '#web/api/country';
import { DataService } from '#web/api/data-service';
import { optionCodes } from '#web/api/options';
import { roundToCents } from '#web/api/price';
import type { AddressDetail, UserProfile } from '#web/api/records/account';
import type { PickupLocation } from '#web/api/records/cart';
import { problemOf } from '#web/api/reply';
import { isOthersAccount } from '#web/api/session/has-account';
import { ProfileStore } from '#web/api/session/profile-store';
import { UserSessionService } from '#web/api/session/user-session-service';
import { EnvironmentConfig } from '#web/core/edition/environment';
import { keepValue, keptValue } from '#web/core/kept-values';
import { noAnswer } from '#web/core/no-answer';
import { Toasts } from '#web/core/toasts';
import { today } from '#web/core/today';
import { type DeliveryTimes, latestWindow } from '#web/shop/catalogue/delivery/delivery-window';
import { CartStore } from './cart-store';
import { commonCountries, mustBeSentApart } from './model/shipping';
import { cartTotals, type CartDelivery } from './model/totals';

export type AddressUse = 'shipping' | 'billing';

/** Shipping and billing address of the order, and its shipping type or pickup shop. */
@Injectable()
export class DeliveryStore {
  private readonly shop = inject(DataService);
  private readonly cart = inject(CartStore);
  private readonly book = inject(AddressBook);
  private readonly customer = inject(UserSessionService);
  private readonly profiles = inject(ProfileStore);
  private readonly toasts = inject(Toasts);
  /** Resolves to whether the shop has the current addresses. */
  private saving: Promise<boolean> = Promise.resolve(true);

  readonly profile = signal<UserProfile | null>(null);
  readonly billingCountries = signal<readonly Country[]>([]);
  readonly shippingCountries = computed(() => commonCountries(this.cart.lines()));
  readonly home = computed(() => this.billingCountries().find(({ code }) => code === this.homeCode()));
  private readonly homeCode = signal(EnvironmentConfig.defaultCountryCode);

  readonly shipping = signal<AddressDetail | null>(null);
  readonly billing = signal<AddressDetail | null>(null);
  /** Whether only the shop can change the billing address. */
  readonly isBillingFixed = computed(() => !!this.billing()?.ID && this.billing()!.ID === this.book.fixedBilling());
  /** Whether both addresses are the same, apart from the recipient's e-mail address and phone number. */
  readonly isSamePlace = computed(() => {
    const [shipping, billing] = [this.shipping(), this.billing()];
    if (!shipping || !billing) return false;
    const { email, phoneExtension, phoneNo } = shipping;
    return isSameAddress(shipping, { ...billing, email, phoneExtension, phoneNo });
  });

  readonly pickupShops = signal<readonly PickupLocation[]>([]);
  readonly pickupShop = signal<PickupLocation | null>(null);
  readonly isPickup = signal(false);

  private readonly wantedType = signal(keptValue('shippingType') ?? 'MAIL');
  /** The country of the shipping address, also while the customer looks at pickup. */
  private readonly sentTo = computed(() => {
    const countries = this.shippingCountries();
    const find = (wanted?: string) => countries.find(({ code }) => code === wanted);
    return find(this.shipping()?.selectedCountryCode) ?? find(this.homeCode()) ?? countries[0];
  });
  /** The country that determines the postage. */
  readonly country = computed(() => {
    const shop = this.isPickup() ? this.pickupShop()?.countryName : undefined;
    return (shop && this.shippingCountries().find(({ name }) => name === shop)) || this.sentTo();
  });
  private readonly shippingTypes = computed(() => typesOf(this.country()));
  /**
   * The usual shipping type, regardless of its position in the country's list. Orders for pickup travel this way, too.
   */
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
  /** The available shipping types with their costs and delivery dates. */
  readonly choices = computed(() => {
    const country = this.sentTo();
    const furtherDays = Math.max(0, ...this.cart.lines().map(({ item }) => item.shippingDaysOffset));
    return (country ? typesOf(country) : []).map((type) => ({
      type,
      cost: cartTotals(this.cart.lines(), { country: country!.code, shippingType: type, pickupPercent: 0 }).shipping,
      window: latestWindow(this.times()[type] ?? [], today(), furtherDays),
    }));
  });

  /** Postage of an order for pickup, after the pickup discount. */
  readonly pickupCost = computed(() => {
    const delivery = { ...this.delivery(), shippingType: this.usualType() };
    const { shipping, pickupDiscount } = cartTotals(this.cart.lines(), delivery);
    return roundToCents(shipping - pickupDiscount);
  });

  /** Text key for what is missing, or an empty string. */
  readonly problem = computed(() => {
    const [shipping, billing] = [this.shipping(), this.billing()];
    if (mustBeSentApart(this.cart.lines())) return 'web.address_no_common_country';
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
    // Pickup shops and delivery times are loaded separately, so that prices don't wait for them.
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
      const [country, lines] = [this.sentTo()?.code, this.cart.lines(), today()];
      if (country && lines.length) untracked(() => void this.loadTimes(country));
    });
    // For example, the customer may have confirmed a new e-mail address elsewhere.
    effect(() => {
      if (this.book.addresses().length) untracked(() => void this.followBook());
    });
  }

  /** Loads the customer's addresses and countries, and selects the usual addresses. */
  async load(): Promise<void> {
    const [profile, book] = await Promise.all([this.profiles.load(), this.book.load()]);
    const billing = this.book.usual('billing');
    const isTaken = !!billing && !!(await this.problemForBills(billing.email));
    if (profile.success) {
      this.profile.set(profile.data);
      // Without the saved addresses the countries stay empty, too. The next step then loads both again, instead of
      // asking the customer for new addresses.
      if (book.success || book.reason === 'refused')
        this.billingCountries.set(profile.oemCountries.map(billingCountry));
      const home = profile.oemCountries.find(({ isDefault }) => isDefault === 'Yes');
      if (home) this.homeCode.set(home.countryCode);
    }
    this.shipping.set(this.book.usual('shipping'));
    this.billing.set(isTaken ? null : billing);
  }

  /** Uses an address for shipping or billing, and saves both addresses in the address book. */
  async take(use: AddressUse, address: AddressDetail): Promise<void> {
    // The address book also contains shipping addresses, which may not be suitable for bills.
    const problem = use === 'billing' && (await this.problemForBills(address.email));
    if (problem) return this.toasts.error(problem);
    const other = use === 'shipping' ? this.billing() : this.shipping();
    // A saved address may be used for both shipping and billing. If it is changed for one of them, it becomes a new
    // address.
    const isShared = address.ID !== '' && address.ID === other?.ID && !isSameAddress(address, other);
    this[use].set(isShared ? { ...address, ID: '' } : address);
    if (use === 'shipping' && !this.billing()) await this.copyTo('billing');
    await this.save();
  }

  /** Takes over changes from the address book, unless there are newer changes here that aren't saved yet. */
  async followBook(): Promise<void> {
    if (!(await this.saving)) return;
    for (const address of [this.shipping, this.billing]) address.update((used) => used && this.book.current(used));
  }

  /** Uses the other address for this purpose, too. Returns whether that was possible, and shows the reason if not. */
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

  /** Saves both addresses after the previous save has finished. Shows the reason if the shop refuses them. */
  save(): Promise<boolean> {
    this.saving = this.saving.then(async () => {
      const [shipping, billing] = [this.shipping(), this.billing()];
      const reply = await this.book.save({ ...(shipping && { shipping }), ...(billing && { billing }) });
      if (reply.success) {
        const saved = (address: AddressDetail) => this.book.current(this.book.withSavedId(address));
        if (shipping && this.shipping() === shipping) this.shipping.set(saved(shipping));
        if (billing && this.billing() === billing) this.billing.set(saved(billing));
      }
      if (!reply.success) this.toasts.error(problemOf(reply));
      return reply.success;
    });
    return this.saving;
  }

  /** Waits until the addresses are saved, and tries again if that failed. */
  async ensureSaved(): Promise<boolean> {
    return (await this.saving) || this.save();
  }

  sendBy(type: string): void {
    this.isPickup.set(false);
    this.wantedType.set(type);
    keepValue('shippingType', type);
    keepValue('pickupAddress', null);
  }

  collect(shop: PickupLocation | null = this.pickupShop()): void {
    this.isPickup.set(true);
    this.pickupShop.set(shop);
    if (shop) keepValue('pickupAddress', JSON.stringify(shop));
  }

  /**
   * Finds the e-mail address for bills: the customer's own, not the recipient's, and never one that belongs to somebody
   * else's account.
   */
  private async emailForBills(): Promise<{ readonly email?: string; readonly problem?: string }> {
    let problem: string | undefined;
    for (const email of [this.profile()?.userEmail, this.shipping()?.email, this.billing()?.email]) {
      if (!email) continue;
      problem = await this.problemForBills(email);
      if (!problem) return { email };
    }
    return { problem };
  }

  /** Returns the reason why bills can't be sent to an e-mail address. */
  private async problemForBills(email: string): Promise<string | undefined> {
    const isTaken = await isOthersAccount(this.shop, this.customer.user(), email);
    if (isTaken === undefined) return noAnswer();
    return isTaken ? 'web.address_email_taken' : undefined;
  }

  /**
   * Loads the pickup shops, starting with those that the customer has used before. Selects the previously chosen one
   * again.
   */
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
      ...optionCodes(item),
    }));
    const reply = await this.shop.getdeliveryDates({ cartItem, countryCode });
    // Ignores outdated replies. Another country or paper has already sent its own request.
    const isWanted = countryCode === this.sentTo()?.code && lines === this.cart.lines();
    if (reply.success && isWanted) this.times.set(reply.data);
  }
}

/** The country's shipping types. Falls back to the usual one, so that customers can return to it from pickup. */
const typesOf = (country: { readonly shippingTypes: readonly string[] } | undefined): readonly string[] =>
  country?.shippingTypes.length ? country.shippingTypes : ['MAIL'];

function storedShop(): string | undefined {
  try {
    return (JSON.parse(keptValue('pickupAddress') ?? 'null') as PickupLocation | null)?.id;
  } catch {
    return undefined;
  }
}
