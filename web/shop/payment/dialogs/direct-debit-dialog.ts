import { afterNextRender, ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { billingCountry, type Country, hasPostalCodes, isPostalCode, ownFirst } from '#web/api/country';
import { ProfileStore } from '#web/api/session/profile-store';
import { Control, Field, SentForm } from '#web/core/controls/field';
import { askTwice } from '../card-attempts';
import { PaymentDialog } from './payment-dialog';
import { PaymentFrame } from './payment-frame';

const empty = {
  firstName: '',
  lastName: '',
  street: '',
  houseNumber: '',
  zip: '',
  city: '',
  countryCode: '',
  iBan: '',
  bic: '',
};
type Detail = keyof typeof empty;

const accountNumber = /^[A-Z]{2}\d{2}[A-Z\d]{11,30}$/i;
const bankCode = /^[A-Z]{6}[A-Z\d]{2}([A-Z\d]{3})?$/i;

/** Payment by direct debit. The bank account may belong to somebody else than the customer. */
@Component({
  selector: 'app-direct-debit-dialog',
  imports: [Control, Field, PaymentFrame, SentForm, TranslatePipe],
  templateUrl: './direct-debit-dialog.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DirectDebitDialog extends PaymentDialog {
  private readonly profiles = inject(ProfileStore);
  protected readonly hasPostalCodes = hasPostalCodes;
  protected readonly fields = [
    { name: 'firstName', label: 'web.register_field_label_fname', width: 'col-6', autocomplete: 'given-name' },
    { name: 'lastName', label: 'web.register_field_label_lname', width: 'col-6', autocomplete: 'family-name' },
    { name: 'street', label: 'web.register_field_label_street', width: 'col-8', autocomplete: 'off' },
    { name: 'houseNumber', label: 'web.register_field_label_house', width: 'col-4', autocomplete: 'off' },
    { name: 'zip', label: 'web.register_field_label_zip', width: 'col-4', autocomplete: 'postal-code' },
    { name: 'city', label: 'web.register_field_label_city', width: 'col-8', autocomplete: 'off' },
    { name: 'iBan', label: 'web.iban_field', width: 'col-12', autocomplete: 'off' },
    { name: 'bic', label: 'web.bic_field', width: 'col-12', autocomplete: 'off' },
  ] as const satisfies readonly { name: Detail; label: string; width: string; autocomplete: string }[];

  protected readonly values = signal(empty);
  protected readonly countries = signal<readonly Country[]>([]);
  protected readonly country = computed(() => this.countries().find(({ code }) => code === this.values().countryCode));

  constructor() {
    super();
    afterNextRender(async () => {
      const { payer } = this.bill();
      if (payer) {
        const { firstName, lastName, street, houseNumber, zip, city, selectedCountryCode: countryCode } = payer;
        this.values.set({ ...empty, firstName, lastName, street, houseNumber, zip, city, countryCode });
      }
      const profile = await this.profiles.load();
      if (profile.success) this.countries.set(ownFirst(profile.oemCountries.map(billingCountry)));
    });
  }

  protected change(field: Detail, value: string): void {
    this.values.update((values) => ({ ...values, [field]: value }));
  }

  protected problemWith(field: Detail): string {
    const value = this.values()[field].trim();
    const country = this.country();
    if (field === 'zip' && country) return isPostalCode(value, country) ? '' : 'web.invalid_zip';
    // A house may have a name instead of a number. The name is part of the street.
    if (!value) return field === 'houseNumber' ? '' : 'web.contact_form_missing';
    const isRight =
      field === 'iBan' ? accountNumber.test(value.replace(/\s/g, '')) : field !== 'bic' || bankCode.test(value);
    return isRight ? '' : 'web.bank_number_wrong';
  }

  protected async pay(): Promise<void> {
    if (this.fields.some(({ name }) => this.problemWith(name))) return;
    await this.once(async () => {
      const { street: address, zip: zipCode, iBan, bic, ...person } = this.values();
      const { amount, currency, orderNumber, payer } = this.bill();
      const account = { iBan: iBan.replace(/\s/g, ''), bic: bic.trim() };
      const debit = { ...person, ...account, address, zipCode, amount, currency, orderNumber };
      const reply = await askTwice(() => this.shop.makeSepaPayment({ ...debit, email: payer?.email ?? '' }));
      return reply.success ? this.end('paid') : this.refuse(reply);
    });
  }
}
