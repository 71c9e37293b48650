/*
 * Shows the customer's saved addresses as cards and lets the customer search, add, edit and delete
 * them. The addresses stay in the injected `AddressBook`; this component holds only the search
 * words, the last problem and the sign that something was saved. Adding and editing share one
 * path: `add` prepares a new address and hands it to `edit`, which opens the form and gives the
 * result to the book. Loading begins in the constructor, and `arrived` follows once the book has
 * replied, whether with success or a refusal.
 */
import { ChangeDetectionStrategy, Component, computed, inject, output, signal } from '@angular/core';
import { NgbDropdownModule } from '@ng-bootstrap/ng-bootstrap/dropdown';
import { NgbModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { TranslatePipe } from '@ngx-translate/core';
import { billingCountry } from '#web/api/country';
import type { AddressDetail } from '#web/api/records/account';
import { problemOf } from '#web/api/reply';
import { ProfileStore } from '#web/api/session/profile-store';
import { IconButton } from '#web/core/controls/icon-button';
import { Problem } from '#web/core/controls/problem';
import { SearchField } from '#web/core/controls/search-field';
import { Toasts } from '#web/core/toasts';
import { SettingsSection } from '../profile/settings-section';
import { AddressBook } from './address-book';
import { AddressCard } from './address-card';
import { editAddress } from './address-dialog';
import { newAddress } from './address-records';

/** From this number of addresses on, there is a search field. */
const searchFrom = 7;

/** The customer's address book, as the account page shows it. */
@Component({
  selector: 'app-saved-addresses',
  imports: [AddressCard, IconButton, NgbDropdownModule, Problem, SearchField, SettingsSection, TranslatePipe],
  template: `
    <app-settings-section
      heading="web.myprofile_sec_saved_address_tit"
      button="web.myprofile_add_new_txt"
      [isSaved]="isSaved()"
      (savedShown)="isSaved.set(false)"
      (pressed)="add()"
    >
      @if (all().length >= searchFrom || search()) {
        <input appSearch class="mb-3" [hint]="'web.address_search' | translate" [(words)]="search" />
      }
      <div class="addresses">
        @for (entry of shown(); track entry.saved.ID) {
          <div ngbDropdown placement="bottom-end">
            <app-address-card [address]="entry.address" />
            @if (!entry.isFixed) {
              <button
                appIcon="dots"
                class="btn-sm"
                ngbDropdownToggle
                [hint]="'web.myprofile_more_action_btn' | translate"
                [about]="entry.address.firstName + ' ' + entry.address.lastName"
              ></button>
              <div ngbDropdownMenu>
                <button type="button" ngbDropdownItem (click)="edit(entry.address)">
                  {{ 'web.myprofile_edit_txt' | translate }}
                </button>
                <button type="button" ngbDropdownItem (click)="book.remove(entry.saved)">
                  {{ 'web.myprofile_delete_txt' | translate }}
                </button>
              </div>
            }
          </div>
        } @empty {
          @if (book.isKnown()) {
            <span class="text-secondary">{{
              (all().length ? 'web.address_search_empty' : 'web.my_profile_no_address') | translate
            }}</span>
          }
        }
      </div>
      <app-problem [text]="problem()" />
    </app-settings-section>
  `,
  styles: `
    .addresses {
      display: grid;
      grid-template-columns: repeat(auto-fill, minmax(14rem, 1fr));
      gap: 1.5rem;
    }
    .addresses > div {
      position: relative;
      padding-right: 2.25rem;
    }
    .btn-icon {
      position: absolute;
      right: 0;
      top: -0.25rem;
    }
    .btn-icon::after {
      display: none;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SavedAddresses {
  /**
   * Has to stand above `all`, whose initializer already reads it. The template uses it too, to
   * remove an address and to learn whether the addresses are known.
   */
  protected readonly book = inject(AddressBook);
  private readonly profiles = inject(ProfileStore);
  private readonly modals = inject(NgbModal);
  private readonly toasts = inject(Toasts);

  /**
   * Templates see only members of the class, so the constant of the module is repeated here.
   */
  protected readonly searchFrom = searchFrom;
  /**
   * Also keeps the search field visible: if a customer searches among 7 addresses and deletes one,
   * 6 are left, but the field stays as long as it contains words. Otherwise the list would remain
   * filtered with no way to clear the filter.
   */
  protected readonly search = signal('');
  protected readonly isSaved = signal(false);
  protected readonly all = this.book.addresses;
  /**
   * If this is empty while `all` is not, the template says that the search found nothing, instead
   * of that there are no addresses.
   */
  protected readonly shown = computed(() => this.book.search(this.search()));

  /**
   * Holds a failure to load until an address is saved. Refused addresses are reported as toasts
   * instead.
   */
  protected readonly problem = signal('');
  /** Emits when the addresses are loaded and the section no longer changes its height. */
  readonly arrived = output();

  constructor() {
    // A constructor can't wait, so the section is drawn before the reply arrives. Until
    // `book.isKnown()` is true, an empty list shows no message.
    void this.load();
  }

  private async load(): Promise<void> {
    const reply = await this.book.load();
    if (!reply.success) this.problem.set(problemOf(reply));
    // Emitted after a refusal too, because the height is settled then as well.
    this.arrived.emit();
  }

  protected async add(): Promise<void> {
    const countries = this.profiles.countries();
    // The country of the usual billing address comes first, then the one marked as default. With
    // AT as the usual country and DE as the default, the form starts with AT; without a usual
    // address it starts with DE.
    const usual = this.book.usual('billing')?.selectedCountryCode;
    const home =
      countries.find(({ countryCode }) => countryCode === usual) ??
      countries.find(({ isDefault }) => isDefault === 'Yes');
    // `home` is undefined if neither search finds a country, and the new address is then made
    // without one.
    const address = newAddress(home && billingCountry(home), this.profiles.profile()?.userEmail);
    await this.edit(address, 'web.mycart_ship_address_dropdown_tit');
  }

  /** Lets the customer edit an address. The form opens again with the same input if the shop refuses it. */
  protected async edit(address: AddressDetail, title = 'web.my_profile_edit_address'): Promise<void> {
    const countries = this.profiles.countries().map(billingCountry);
    // `typed` holds the latest input, so after a refusal the next round opens the form with that
    // instead of the original address. The loop ends when the form returns nothing or the book
    // accepts the address.
    for (let typed: AddressDetail | undefined = address; typed;) {
      typed = await editAddress(this.modals, { title, address: typed, countries, isForBilling: true });
      if (!typed) return;
      const reply = await this.book.keep(typed);
      if (reply.success) {
        this.problem.set('');
        // The section's `savedShown` event sets this back to false, so that the next save is a
        // change again and can be shown.
        return this.isSaved.set(true);
      }
      this.toasts.error(problemOf(reply));
    }
  }
}
