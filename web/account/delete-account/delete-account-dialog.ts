/*
 * Deletes the customer's account in a dialog, in steps that each depend on the one before.
 * Submitting the form runs `login`, which checks the password or code and then asks for a
 * confirmation; only the answer 'delete' leads on to `deleteAccount`. That sends the request,
 * closes the dialog, signs the customer out if the account is gone, and shows the outcome. If
 * `appWindow()` supplies a function, it is told how the matter ended: 'cancel', 'success' or
 * 'fail'.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { NgbActiveModal, type NgbModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { DataService } from '#web/api/data-service';
import { hasAccount } from '#web/api/session/has-account';
import { UserSessionService } from '#web/api/session/user-session-service';
import { ASK } from '#web/core/ask';
import { DialogHeader } from '#web/core/controls/dialog-header';
import { Control, Field, SentForm } from '#web/core/controls/field';
import { appWindow } from '#web/core/phone/app-window';
import { PasswordOrCode } from '../password/password-or-code';
import { passwordProblem } from '../password/password-rule';

/** Lets customers delete their account after entering the password again, or a code from an e-mail. */
export async function openDeleteAccount(modals: NgbModal): Promise<void> {
  // Neither a click beside the dialog nor the Escape key closes it, so it can't vanish by accident
  // while a request is under way.
  const dialog = modals.open(DeleteAccountDialog, { centered: true, backdrop: 'static', keyboard: false });
  // The result is rejected only when the dialog is dismissed, so 'cancel' is reported just then.
  // `deleteAccount` closes the dialog instead, which resolves the result, and reports its own
  // outcome.
  await dialog.result.catch(() => appWindow()?.('cancel'));
}

/**
 * Has a name of its own because choosing it opens the text box for the customer's own words.
 */
const otherReason = 'web.unsubscribe_drop_down_option_7';
/**
 * Keys of translations, which serve as values of the options and, translated, as their labels.
 */
const reasons = [
  'web.unsubscribe_drop_down_option_6',
  'web.delete_account_reason_account',
  'web.unsubscribe_drop_down_option_1',
  'web.delete_account_reason_privacy',
  otherReason,
];

@Component({
  selector: 'app-deleteprofile',
  imports: [Control, DialogHeader, Field, PasswordOrCode, SentForm, TranslatePipe],
  template: `
    <form appForm (submit)="login()">
      <app-dialog-header [locked]="isBusy()">{{ 'web.delete_account_title' | translate }}</app-dialog-header>
      <div class="modal-body">
        <p class="mb-2 fw-semibold">{{ 'web.delete_account_sub_title' | translate }}</p>
        <p class="text-secondary">{{ 'web.delete_account_desc' | translate }}</p>
        <app-password-or-code
          name="delete-password"
          [email]="email"
          label="web.my_profile_current_pass"
          [value]="password()"
          (valueChange)="type($event)"
          [refusal]="refusal()"
          [isLocked]="isBusy()"
        />
        <app-field class="mt-3" label="web.delete_account_reason">
          <select appControl id="delete-reason" class="form-select" [(value)]="reason">
            <option value=""></option>
            @for (each of reasons; track each) {
              <option [value]="each">{{ each | translate }}</option>
            }
          </select>
        </app-field>
        @if (isOther()) {
          <app-field class="mt-3" label="web.unsubscribe_comment_box">
            <textarea appControl id="delete-words" class="form-control" maxlength="500" [(value)]="words"></textarea>
          </app-field>
        }
      </div>
      <div class="modal-footer border-0 pt-0">
        <button type="button" class="btn btn-outline-secondary" [disabled]="isBusy()" (click)="modal.dismiss()">
          {{ 'web.my_profile_cta_cancel' | translate }}
        </button>
        <button type="submit" class="btn btn-danger" [attr.aria-busy]="isBusy()">
          {{ 'web.delete_account_cta' | translate }}
        </button>
      </div>
    </form>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
class DeleteAccountDialog {
  protected readonly modal = inject(NgbActiveModal);
  private readonly shop = inject(DataService);
  private readonly customer = inject(UserSessionService);
  private readonly ask = inject(ASK);
  private readonly texts = inject(TranslateService);
  /**
   * Read once when the dialog is created, so the check and the deletion use the same address even
   * if the session changes meanwhile.
   */
  protected readonly email = (this.customer.user()?.Email ?? '').toLowerCase();

  protected readonly password = signal('');
  protected readonly refusal = signal('');
  protected readonly isBusy = signal(false);
  protected readonly reasons = reasons;
  protected readonly reason = signal('');
  /**
   * Also decides whether `words` count: text typed before switching to another reason is kept but
   * not sent.
   */
  protected readonly isOther = computed(() => this.reason() === otherReason);
  protected readonly words = signal('');

  protected type(password: string): void {
    this.password.set(password);
    // The refusal belonged to the previous input, so it goes as soon as the customer types.
    this.refusal.set('');
  }

  protected async login(): Promise<void> {
    // The submit button isn't disabled during a request, so a second submit has to be stopped
    // here.
    if (this.isBusy() || !this.password()) return;
    this.isBusy.set(true);
    const reply = await this.customer.checkPassword(this.password());
    // Unlocked before the reply is examined, so that the customer can type again after a refusal
    // or carry on after answering 'keep'.
    this.isBusy.set(false);
    if (!reply.success) return this.refusal.set(passwordProblem(reply));
    const answer = await this.ask({
      title: 'web.delete_account_cofirmation_popup_tit',
      text: 'web.delete_account_cofirmation_popup_txt',
      buttons: [
        { answer: 'keep', text: 'web.delete_account_cofirmation_popup_cta2' },
        { answer: 'delete', text: 'web.delete_account_cofirmation_popup_cta1', isDanger: true },
      ],
    });
    if (answer === 'delete') await this.deleteAccount();
  }

  private async deleteAccount(): Promise<void> {
    this.isBusy.set(true);
    // Retrieved first, because the page changes when the customer is signed out.
    const closeApp = appWindow();
    // The customer's own words win if "other" is chosen. If they are only spaces, the translated
    // label of that option is sent, and without a choice the reason is an empty string.
    const reason =
      (this.isOther() && this.words().trim()) || (this.reason() && String(this.texts.instant(this.reason())));
    // If the reply is no success, `hasAccount` decides: only an exact false counts as deleted.
    // Anything else is treated as a failure, and the customer stays signed in.
    const reply = await this.shop.deleteUserProfile({ email: this.email, reason });
    // The account may be deleted even if the reply got lost.
    const isGone = reply.success || (await hasAccount(this.shop, this.email)) === false;
    this.isBusy.set(false);
    this.modal.close();
    if (isGone) this.customer.signOut();
    // Serves as part of the translation keys and as the word for the window: 'success' gives
    // `web.delete_account_success_popup_tit`.
    const outcome = isGone ? 'success' : 'fail';
    await this.ask({
      title: `web.delete_account_${outcome}_popup_tit`,
      text: (!isGone && reply.message) || `web.delete_account_${outcome}_popup_message`,
      buttons: [{ answer: 'ok', text: `web.delete_account_${outcome}_popup_ok` }],
    });
    // Comes last, so that the customer has answered the message before the window learns the
    // outcome.
    closeApp?.(outcome);
  }
}
