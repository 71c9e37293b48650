/*
 * Shows the saved addresses in a dialog and hands the selected one to the caller. `chooseAddress`
 * opens the dialog and passes the request in, and its promise settles when the dialog closes. The
 * list comes straight from the shared `AddressBook`, so reloads, edits and deletions show up here
 * without any copying. The selection is kept only as an id and looked up in that list again
 * whenever the list changes.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { NgbActiveModal, NgbModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { TranslatePipe } from '@ngx-translate/core';
import type { Country } from '#web/api/country';
import type { AddressDetail } from '#web/api/records/account';
import { problemOf } from '#web/api/reply';
import { DialogHeader } from '#web/core/controls/dialog-header';
import { IconButton } from '#web/core/controls/icon-button';
import { SearchField } from '#web/core/controls/search-field';
import { Toasts } from '#web/core/toasts';
import { AddressBook } from './address-book';
import { AddressCard } from './address-card';
import { editAddress } from './address-dialog';
import { addressOf } from './address-records';

export interface BookRequest {
  readonly use: 'shipping' | 'billing';
  readonly countries: readonly Country[];
  /** Id of the address in use. */
  readonly chosen: string;
}

/** Lets the customer choose one of the saved addresses, and change or delete them. */
export async function chooseAddress(modals: NgbModal, request: BookRequest): Promise<AddressDetail | undefined> {
  const dialog = modals.open(AddressBookDialog, { centered: true, scrollable: true, backdrop: 'static' });
  // The component exists only after `open`, so the request arrives through a signal that holds an
  // empty default until then.
  (dialog.componentInstance as AddressBookDialog).request.set(request);
  // Dismissing the dialog rejects `result`. The caller gets `undefined` instead and needs no error
  // handling.
  return (dialog.result as Promise<AddressDetail>).catch(() => undefined);
}

@Component({
  selector: 'app-address-book-dialog',
  imports: [AddressCard, DialogHeader, IconButton, SearchField, TranslatePipe],
  templateUrl: './address-book-dialog.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
class AddressBookDialog {
  private readonly modal = inject(NgbActiveModal);
  private readonly modals = inject(NgbModal);
  protected readonly book = inject(AddressBook);
  private readonly toasts = inject(Toasts);

  /** With more addresses than this, there is a search field. */
  protected readonly searchFrom = 3;
  readonly request = signal<BookRequest>({ use: 'shipping', countries: [], chosen: '' });
  protected readonly search = signal('');
  /**
   * Null until the customer selects an address, so that the address in use stays selected at
   * first.
   */
  private readonly clicked = signal<string | null>(null);
  protected readonly all = this.book.addresses;
  /** Id of the address in use. Empty if it has just been deleted. */
  protected readonly chosen = computed(() => {
    // A click wins over the request: with '1' in use and '2' clicked, the id is '2'. If '2' is
    // then deleted, the result is empty and doesn't fall back to '1'.
    const id = this.clicked() ?? this.request().chosen;
    return this.all().some(({ ID }) => ID === id) ? id : '';
  });
  /**
   * Only narrows what is listed. `chosen` looks in `all`, so a search that hides the selected
   * address doesn't deselect it.
   */
  protected readonly shown = computed(() => this.book.search(this.search()));

  constructor() {
    // Another device may have changed the addresses.
    void this.book.load();
  }

  protected choose(id: string): void {
    this.clicked.set(id);
  }

  protected take(): void {
    const saved = this.all().find(({ ID }) => ID === this.chosen());
    // Without a valid selection, the dialog stays open.
    if (saved) this.modal.close(addressOf(saved));
  }

  protected async edit(address: AddressDetail): Promise<void> {
    const { use, countries } = this.request();
    const title = use === 'shipping' ? 'web.checkout_address_shipping_title' : 'web.checkout_address_billing_title';
    const changed = await editAddress(this.modals, { title, address, countries, isForBilling: use === 'billing' });
    if (!changed) return;
    // `keep` also loads the addresses again, so the list is already renewed when the edited
    // address gets selected.
    const reply = await this.book.keep(changed);
    if (reply.success) this.choose(changed.ID);
    else this.toasts.error(problemOf(reply));
  }
}
