import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { AddressDetail } from '#web/api/records/account';
import { postalLines } from './postal-lines';

const genders = { Male: 'male', Female: 'female', Neutral: 'neutral' } as const;
/** Returns the text key of a salutation. The text is empty where people are only addressed by name. */
const salutation = (gender: AddressDetail['gender']): string => `web.address_gender_${genders[gender] ?? 'neutral'}`;

/** Returns "0221 555" as it was typed, or "+49 221 555" if the first zero was left out. */
const dialled = ({ phoneExtension, phoneNo }: AddressDetail): string =>
  phoneNo.startsWith('0') ? phoneNo : `${phoneExtension} ${phoneNo}`.trim();

/** Shows an address as on a letter. */
@Component({
  selector: 'app-address-card',
  imports: [TranslatePipe],
  template: `
    @let to = address();
    <address class="m-0">
      <b class="text-break">
        @if (salutation(to.gender) | translate; as title) {
          {{ title }}
        }
        {{ to.firstName }} {{ to.lastName }}
      </b>
      @if (to.company) {
        <span>{{ to.company }}</span>
      }
      @for (line of lines(); track $index) {
        <span>{{ line }}</span>
      }
      <span>{{ to.selectedCountry }}</span>
      @if (to.phoneNo.trim()) {
        <span class="text-secondary">{{ dialled(to) }}</span>
      }
      <span class="text-secondary text-break">{{ to.email }}</span>
    </address>
  `,
  styles: 'b, span { display: block }',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AddressCard {
  protected readonly salutation = salutation;
  protected readonly dialled = dialled;
  readonly address = input.required<AddressDetail>();
  protected readonly lines = computed(() =>
    postalLines({ ...this.address(), country: this.address().selectedCountryCode || this.address().selectedCountry }),
  );
}
