import { afterNextRender, ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { billingCountry, type Country, hasPostalCodes, isPostalCode } from '#web/api/country';
import { ProfileStore } from '#web/api/session/profile-store';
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
type Field = keyof typeof empty;

const accountNumber = /^[A-Z]{2}\d{2}[A-Z\d]{11,30}$/i;
const bankCode = /^[A-Z]{6}[A-Z\d]{2}([A-Z\d]{3})?$/i;

/** Takes the money from a bank account, whose owner needn't be the one who ordered. */
@Component({
  selector: 'app-direct-debit-dialog',
  imports: [PaymentFrame, TranslatePipe],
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
  ] as const satisfies readonly { name: Field; label: string; width: string; autocomplete: string }[];

  protected readonly values = signal(empty);
  protected readonly wasSent = signal(false);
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
      if (profile.success) this.countries.set(profile.oemCountries.map(billingCountry));
    });
  }

  protected change(field: Field, value: string): void {
    this.values.update((values) => ({ ...values, [field]: value }));
  }

  protected isWrong(field: Field): boolean {
    const value = this.values()[field].trim();
    const country = this.country();
    if (field === 'zip') return country ? !isPostalCode(value, country) : !value;
    if (field === 'iBan') return !accountNumber.test(value.replace(/\s/g, ''));
    if (field === 'bic') return !bankCode.test(value);
    // A house may have a name instead, which stands with the street.
    return !value && field !== 'houseNumber';
  }

  protected async pay(event: Event): Promise<void> {
    event.preventDefault();
    this.wasSent.set(true);
    if (this.fields.some(({ name }) => this.isWrong(name))) return;
    await this.once(async () => {
      const { street: address, zip: zipCode, iBan, ...person } = this.values();
      const { amount, currency, orderNumber, payer } = this.bill();
      const debit = { ...person, address, zipCode, iBan: iBan.replace(/\s/g, ''), amount, currency, orderNumber };
      const reply = await askTwice(() => this.shop.makeSepaPayment({ ...debit, email: payer?.email ?? '' }));
      return reply.success ? this.end('paid') : this.refuse(reply);
    });
  }
}
