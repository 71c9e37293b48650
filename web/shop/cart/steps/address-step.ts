/*
 * Lets the customer fill in, choose or copy the two addresses and pick a delivery type or a pickup
 * shop. The choices live in the delivery store; this component prepares them for the template and
 * passes the results of the dialogs back through the store's `take`. The only state of its own is
 * the search text for pickup shops. Shipping and billing share the same methods, which differ by
 * the use they are given.
 */
import { afterNextRender, ChangeDetectionStrategy, Component, computed, inject, input, signal } from '@angular/core';
import { NgbDropdownModule } from '@ng-bootstrap/ng-bootstrap/dropdown';
import { NgbModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { AddressBook } from '#web/account/addresses/address-book';
import { chooseAddress } from '#web/account/addresses/address-book-dialog';
import { AddressCard } from '#web/account/addresses/address-card';
import { editAddress } from '#web/account/addresses/address-dialog';
import { newAddress } from '#web/account/addresses/address-records';
import { PriceService } from '#web/api/price-service';
import type { PickupLocation } from '#web/api/records/cart';
import { Icon } from '#web/core/controls/icon';
import { IconButton } from '#web/core/controls/icon-button';
import { Problem } from '#web/core/controls/problem';
import { SearchField } from '#web/core/controls/search-field';
import { textFinder } from '#web/core/language/find-text';
import { hasWords } from '#web/core/language/has-words';
import { shippingName } from '#web/shop/catalogue/delivery/shipping-name';
import { type AddressUse, DeliveryStore } from '../delivery-store';
import { dayText } from './delivery-texts';

/**
 * The literal types from `as const` let `use` serve as a key of the delivery store and as an
 * argument of the methods below. Each entry's `sameAs` text names the opposite address.
 */
const uses = [
  {
    use: 'shipping',
    title: 'web.checkout_address_shipping_title',
    blank: 'web.mycart_shipping_blank_address',
    sameAs: 'web.checkout_address_same_as_billing',
  },
  {
    use: 'billing',
    title: 'web.checkout_address_billing_title',
    blank: 'web.mycart_billing_blank_address',
    sameAs: 'web.checkout_address_same_as_shipping',
  },
] as const;

/** The cart step for the shipping address, the billing address and the shipping type. */
@Component({
  selector: 'app-address-step',
  imports: [AddressCard, IconButton, Icon, NgbDropdownModule, Problem, SearchField, TranslatePipe],
  templateUrl: './address-step.html',
  styleUrl: './address-step.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AddressStep {
  /** Whether to show what is missing, because the customer has tried to continue. */
  readonly showsProblem = input(false);
  protected readonly delivery = inject(DeliveryStore);
  protected readonly book = inject(AddressBook);
  private readonly prices = inject(PriceService);
  private readonly modals = inject(NgbModal);
  private readonly text = textFinder(inject(TranslateService));
  protected readonly uses = uses;
  protected readonly search = signal('');

  /** Whether the customer wants to collect the order, but hasn't chosen where. */
  protected readonly lacksShop = computed(() => this.delivery.isPickup() && !this.delivery.pickupShop());

  /**
   * A type such as one containing EXPRESS gets the rocket, other types the truck. Without a
   * delivery window, `days` stays undefined, so the template has to cope with a missing range.
   */
  protected readonly ways = computed(() =>
    this.delivery.choices().map(({ type, cost, window }) => ({
      type,
      name: shippingName(type, this.text),
      icon: type.includes('EXPRESS') ? 'rocket' : 'truck-delivery',
      price: this.prices.formatPrice(cost),
      days: window && { e: dayText(window.from), f: dayText(window.to) },
    })),
  );
  /**
   * Filters again whenever the shops or the search text change. The words are looked up in the
   * fields listed by `fieldsOf`.
   */
  protected readonly shops = computed(() =>
    this.delivery.pickupShops().filter((shop) => hasWords(fieldsOf(shop), this.search())),
  );

  protected readonly pickupPrice = computed(() => this.prices.formatPrice(this.delivery.pickupCost()));

  constructor() {
    // Customers without an address can enter one at once. The form opens after a timeout, because the step takes the
    // focus when it is rendered.
    afterNextRender(() =>
      setTimeout(() => {
        const { profile, shipping, billing, isPickup } = this.delivery;
        // One address in the book is enough to keep the form closed, even if none is in use for
        // this order.
        const hasAddresses = shipping() || billing() || this.book.addresses().length > 0;
        if (profile() && !hasAddresses && !isPickup()) void this.edit('shipping', true);
      }),
    );
  }

  /**
   * Opens the form for one use and hands the result to the store. `isNew` ignores the current
   * address, so that the form doesn't start with it. If the dialog returns nothing, the order
   * stays as it was.
   */
  protected async edit(use: AddressUse, isNew = false): Promise<void> {
    const { delivery } = this;
    const countries = use === 'shipping' ? delivery.shippingCountries() : delivery.billingCountries();
    const current = delivery[use]();
    const email = delivery.profile()?.userEmail ?? current?.email ?? '';
    // Undefined if the home country isn't among those allowed for this use; the new address then
    // starts without a preset country.
    const home = countries.find(({ code }) => code === delivery.home()?.code);
    // If only the e-mail address of the shipping address can't be used for bills, the form starts with the rest of it.
    const known = use === 'billing' && !current && delivery.shipping();
    // The first match wins: the current address, then the shipping address as a draft for the
    // bill, then an empty one. The draft loses its ID, so that it isn't taken for the shipping
    // address itself, and gets the e-mail address found above.
    const address = (!isNew && current) || (known && { ...known, ID: '', email }) || newAddress(home, email);
    const { title } = uses.find((each) => each.use === use)!;
    const filled = await editAddress(this.modals, { title, address, countries, isForBilling: use === 'billing' });
    if (filled) await delivery.take(use, filled);
  }

  protected async choose(use: AddressUse): Promise<void> {
    const countries = use === 'shipping' ? this.delivery.shippingCountries() : this.delivery.billingCountries();
    const chosen = await chooseAddress(this.modals, { use, countries, chosen: this.delivery[use]()?.ID ?? '' });
    // Follows the address book even if nothing was chosen, because the dialog works on the book
    // itself. The choice is taken afterwards, so that it has the last word.
    await this.delivery.followBook();
    if (chosen) await this.delivery.take(use, chosen);
  }

  protected async copyTo(use: AddressUse, box: HTMLInputElement): Promise<void> {
    // The browser has already ticked the box when this runs. If the copy fails, the tick is taken
    // back; if it succeeds, saving starts and isn't awaited here.
    if (await this.delivery.copyTo(use)) return void this.delivery.save();
    box.checked = false;
  }
}

const fieldsOf = (shop: PickupLocation): readonly string[] => {
  const { company, firstName, lastName, street, houseNumber, zipcode, city, countryName, emailText } = shop;
  return [company, firstName, lastName, street, houseNumber, zipcode, city, countryName, emailText];
};
