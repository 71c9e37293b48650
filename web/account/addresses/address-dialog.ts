/*
 * Opens a modal in which the customer edits one address, and resolves to that address or to
 * undefined if the modal is dismissed. editAddress creates the dialog and fills it by calling open
 * on the component instance. From then on the form writes every edit to the address signal through
 * its two-way binding. Submitting splits off a dialling code and checks the address. For bills it
 * also asks about the e-mail address before it closes the modal with the result.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { NgbActiveModal, type NgbModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { TranslatePipe } from '@ngx-translate/core';
import type { Country } from '#web/api/country';
import { DataService } from '#web/api/data-service';
import type { AddressDetail } from '#web/api/records/account';
import { isOthersAccount } from '#web/api/session/has-account';
import { UserSessionService } from '#web/api/session/user-session-service';
import { DialogHeader } from '#web/core/controls/dialog-header';
import { SentForm } from '#web/core/controls/field';
import { noAnswer } from '#web/core/no-answer';
import { Toasts } from '#web/core/toasts';
import { AddressForm } from './address-form';
import { newAddress, withOwnDialCode } from './address-records';
import { isComplete } from './address-rules';

export interface AddressRequest {
  /** Text key. */
  readonly title: string;
  readonly address: AddressDetail;
  /** Countries that can be chosen. */
  readonly countries: readonly Country[];
  /** Whether the address is for bills. Its e-mail address can't belong to somebody else's account then. */
  readonly isForBilling?: boolean;
}

/** Lets the customer edit an address, and returns it once it is complete. The caller has to save it. */
export async function editAddress(modals: NgbModal, request: AddressRequest): Promise<AddressDetail | undefined> {
  // A click beside the dialog or the Escape key doesn't close it, so a half-filled form isn't lost
  // by accident.
  const options = { centered: true, scrollable: true, backdrop: 'static', keyboard: false } as const;
  const dialog = modals.open(AddressDialog, options);
  (dialog.componentInstance as AddressDialog).open(request);
  // NgbModal rejects the result when a dialog is dismissed. That becomes undefined here, so
  // callers need no catch for it.
  return (dialog.result as Promise<AddressDetail>).catch(() => undefined);
}

@Component({
  selector: 'app-address-dialog',
  imports: [AddressForm, DialogHeader, SentForm, TranslatePipe],
  template: `
    <form class="modal-content border-0" appForm (submit)="save()">
      <app-dialog-header>{{ request().title | translate }}</app-dialog-header>
      <div class="modal-body">
        <app-address-form
          [(address)]="address"
          [countries]="request().countries"
          [emailProblem]="isTaken() ? 'web.address_email_taken' : ''"
        />
      </div>
      <div class="modal-footer border-0">
        <button type="submit" class="btn btn-primary btn-lg w-100" [attr.aria-busy]="isBusy()">
          {{ 'web.my_cart_save_cta_btn' | translate }}
        </button>
      </div>
    </form>
  `,
  styles: ':host { display: contents }',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
class AddressDialog {
  private readonly modal = inject(NgbActiveModal);
  private readonly shop = inject(DataService);
  private readonly customer = inject(UserSessionService);
  private readonly toasts = inject(Toasts);
  /**
   * An empty request gives the template something to read until open sets the real one.
   */
  protected readonly request = signal<AddressRequest>({ title: '', address: newAddress(undefined), countries: [] });
  protected readonly address = signal(newAddress(undefined));
  protected readonly isBusy = signal(false);
  /**
   * The last e-mail address that was refused, or empty. Because isTaken compares it with the
   * current one, the message goes away as soon as the customer types another, and comes back if
   * the refused one is entered again.
   */
  private readonly takenEmail = signal('');
  protected readonly isTaken = computed(() => !!this.takenEmail() && this.takenEmail() === this.address().email);

  open(request: AddressRequest): void {
    this.request.set(request);
    this.address.set(request.address);
  }

  protected async save(): Promise<void> {
    // "+41 79 555" becomes the code "+41" and the number "79 555". Only this copy is split. The
    // signal keeps what was typed, in case the dialog stays open.
    const address = withOwnDialCode(this.address());
    const country = this.request().countries.find(({ code }) => code === address.selectedCountryCode);
    // The button is only marked as busy, not disabled, so a second submit has to be stopped here.
    // A country that isn't in the list is undefined, which makes the address incomplete.
    if (this.isBusy() || !isComplete(address, country)) return;
    this.isBusy.set(true);
    try {
      // Without isForBilling this is false at once, and nothing is asked. Otherwise true refuses
      // the address, false accepts it, and any other answer only shows an error and leaves the
      // dialog open.
      const isTaken =
        !!this.request().isForBilling && (await isOthersAccount(this.shop, this.customer.user(), address.email));
      if (isTaken) this.takenEmail.set(address.email);
      else if (isTaken === false) this.modal.close(address);
      else this.toasts.error(noAnswer());
    } finally {
      this.isBusy.set(false);
    }
  }
}
