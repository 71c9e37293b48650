/*
 * Prepares the fields of an address for the template and writes edits back to the parent through
 * the address model. The country is looked up from the address by its code, and it decides which
 * fields appear, how long they may be and which problems are reported. An edit replaces the
 * address object instead of changing it, so the computed values follow. Leaving a field tidies it
 * through the same path as typing, while a change of country also adjusts the postal code, the
 * dialling code and the house number.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input, model } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { type Country, hasPostalCodes, ownFirst } from '#web/api/country';
import type { Address, AddressDetail } from '#web/api/records/account';
import { Control, Field } from '#web/core/controls/field';
import { AddressBook } from './address-book';
import { asksHouseNumber, withCountry, withPhone } from './address-records';
import { type AddressField, addressProblems, isZipAhead, longestIn, tidyField } from './address-rules';

/**
 * The name is also the key under which the value is read from the address and written back, and
 * the label is a text key.
 */
interface FormField {
  readonly name: AddressField;
  readonly label: string;
  readonly width: string;
  readonly autocomplete: string;
  readonly isOptional?: boolean;
}

/**
 * Used twice: with a label that mentions the flat where the house number has its own field, and
 * with its plain label where the flat does.
 */
const company: FormField = {
  name: 'company',
  label: 'web.address_company',
  width: 'col-12',
  autocomplete: 'organization',
  isOptional: true,
};
/** The field for the company also takes the flat, because the house number only has room for itself. */
const formFields: readonly FormField[] = [
  { name: 'firstName', label: 'web.register_field_label_fname', width: 'col-6', autocomplete: 'given-name' },
  { name: 'lastName', label: 'web.register_field_label_lname', width: 'col-6', autocomplete: 'family-name' },
  { ...company, label: 'web.address_company_or_flat' },
  { name: 'street', label: 'web.register_field_label_street', width: 'col-8', autocomplete: 'off' },
  { name: 'houseNumber', label: 'web.register_field_label_house', width: 'col-4', autocomplete: 'off' },
  { name: 'zip', label: 'web.address_zip', width: 'col-4', autocomplete: 'postal-code' },
  { name: 'city', label: 'web.address_city', width: 'col-8', autocomplete: 'address-level2' },
];
/** Fields for countries where houses may have names: the street with its number, and the flat. */
const inNamedHouse: Partial<Record<AddressField, FormField>> = {
  company,
  street: { name: 'street', label: 'web.register_field_label_street', width: 'col-12', autocomplete: 'address-line1' },
  houseNumber: {
    name: 'houseNumber',
    label: 'web.address_flat',
    width: 'col-12',
    autocomplete: 'address-line2',
    isOptional: true,
  },
};
const contactFields: readonly FormField[] = [
  { name: 'email', label: 'web.address_email', width: 'col-7', autocomplete: 'email' },
  { name: 'phoneNo', label: 'web.address_phone', width: 'col-5', autocomplete: 'tel-national', isOptional: true },
];

/** The fields of an address. */
@Component({
  selector: 'app-address-form',
  imports: [Control, Field, TranslatePipe],
  templateUrl: './address-form.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AddressForm {
  private readonly book = inject(AddressBook);
  readonly address = model.required<AddressDetail>();
  readonly countries = input.required<readonly Country[]>();
  /** The shop's objection to the e-mail address. */
  readonly emailProblem = input('');

  protected readonly genders = (['Female', 'Male', 'Neutral'] as const).map((value) => ({
    value,
    text: `web.my_profile_gender_${value}`,
  }));
  /**
   * Undefined if the address has a country that can't be chosen. addressProblems then reports the
   * country itself.
   */
  protected readonly country = computed(() =>
    this.countries().find(({ code }) => code === this.address().selectedCountryCode),
  );
  protected readonly listed = computed(() => ownFirst(this.countries()));
  protected readonly groups = computed(() => {
    const country = this.country();
    // For "GB", company, street and houseNumber are replaced by their variants, and the other
    // fields stay as they are.
    const fields = asksHouseNumber(country) ? formFields : formFields.map((field) => inNamedHouse[field.name] ?? field);
    // The postal code is only hidden for a known country that has none. While the country is
    // unknown it stays, so that it can be typed first.
    return [fields.filter(({ name }) => name !== 'zip' || !country || hasPostalCodes(country)), contactFields];
  });
  protected readonly problems = computed(() => addressProblems(this.address(), this.country()));

  protected longest(field: AddressField): number | undefined {
    return longestIn(field, this.country());
  }

  /** Returns the text in a field. A phone number includes its dialling code if that isn't the country's. */
  protected shown(field: AddressField): string {
    const { [field]: value, phoneExtension } = this.address();
    // With Germany selected, "+41" and "79 555" are shown as "+41 79 555", but "+49" and "79 555"
    // as "79 555". The trim is for a number without a dialling code.
    return field === 'phoneNo' && value && phoneExtension !== this.country()?.dialCode
      ? `${phoneExtension} ${value}`.trim()
      : value;
  }

  protected change(field: AddressField, value: string): void {
    // Typed text already contains a foreign code, so the separate one goes back to the country's.
    // If "+41" were kept beside the number "+41 79 555", shown would put the code in front twice.
    // The dialog separates the two again when it saves.
    const dialCode = field === 'phoneNo' && this.country()?.dialCode;
    this.address.update((address) =>
      withPhone({ ...address, [field]: value, ...(dialCode && { phoneExtension: dialCode }) }),
    );
  }

  protected tidy(field: AddressField): void {
    const tidy = tidyField(field, this.shown(field), this.country());
    // The shown text is compared with the stored field. They differ for a foreign number, so
    // leaving that field moves "+41" into phoneNo. The customer sees no difference.
    if (tidy !== this.address()[field]) this.change(field, tidy);
  }

  protected changeCountry(code: string): void {
    const country = this.countries().find((each) => each.code === code);
    // Only a default address for shipping or bills counts as the customer's own in that country.
    const own = this.book.addresses().find((saved) => saved.Country === code && isDefault(saved));
    if (!country) return;
    const { zip } = this.address();
    // Has to be worked out before the update, while country() is still the former one. "SW1A 1AA"
    // typed under Germany is kept when Britain is chosen, but "50674" gives way to the code of the
    // own address, or to an empty one.
    const kept = isZipAhead(zip, this.country(), country) ? zip : own?.Zip;
    this.address.update((address) => withCountry(address, country, kept));
  }
}

/**
 * Number makes 1, "1" and true count alike, and a flag that isn't set never equals 1.
 */
const isDefault = ({ IsDefaultShipping, IsDefaultBilling }: Address): boolean =>
  [IsDefaultShipping, IsDefaultBilling].map(Number).includes(1);
