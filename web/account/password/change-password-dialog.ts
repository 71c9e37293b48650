/*
 * Opens the dialog that fits the customer and turns the way it ends into true or false. The dialog
 * for an existing password takes the old one and the new one twice, asks for confirmation, sends
 * both and closes with 'saved' after showing the shop's message. When the shop refuses, the dialog
 * stays open, and the objection is stored with the old password it was about.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { NgbActiveModal, type NgbModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { TranslatePipe } from '@ngx-translate/core';
import { UserSessionService } from '#web/api/session/user-session-service';
import { ASK } from '#web/core/ask';
import { DialogHeader } from '#web/core/controls/dialog-header';
import { SentForm } from '#web/core/controls/field';
import { PasswordField } from './password-field';
import { newPasswordProblem, passwordProblem } from './password-rule';
import { SetPasswordDialog } from './set-password-dialog';

/** Error detail if the new password has to be entered again, not only the old one. */
const emptyNew = 'api_res_val_msg7';
/**
 * A click beside the dialog or the Escape key doesn't close it, so half-typed passwords aren't
 * lost by accident.
 */
const options = { centered: true, backdrop: 'static', keyboard: false } as const;

/** Lets a signed-in customer change the password, or set a first one. Returns whether that happened. */
export async function changePassword(modals: NgbModal, email: string, isFirst: boolean): Promise<boolean> {
  const dialog = modals.open(isFirst ? SetPasswordDialog : ChangePasswordDialog, options);
  // The address is a plain signal rather than an input, so it is set on the instance right after
  // opening. It is sent along with the old password.
  if (!isFirst) (dialog.componentInstance as ChangePasswordDialog).email.set(email);
  // A dismissed dialog rejects its result, which the catch turns into an ordinary value. Either
  // dialog has to close with exactly 'saved' to count as a change.
  return (await dialog.result.catch(() => 'closed')) === 'saved';
}

@Component({
  selector: 'app-change-password',
  imports: [DialogHeader, PasswordField, SentForm, TranslatePipe],
  templateUrl: './change-password-dialog.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
class ChangePasswordDialog {
  protected readonly modal = inject(NgbActiveModal);
  private readonly customer = inject(UserSessionService);
  private readonly ask = inject(ASK);

  readonly email = signal('');
  protected readonly old = signal('');
  protected readonly password = signal('');
  protected readonly repeated = signal('');
  protected readonly isBusy = signal(false);
  /** The shop's objection to the current password, until the customer types again. */
  private readonly refusal = signal({ old: '', text: '' });

  /**
   * Compares instead of clearing: the objection disappears as soon as the field differs from the
   * refused password, and returns if the same one is typed again. At the start, both are empty and
   * so is the text.
   */
  protected readonly oldProblem = computed(() => (this.refusal().old === this.old() ? this.refusal().text : ''));
  /**
   * The comparison with the old password comes first but is skipped while the new field is empty,
   * so two empty fields aren't reported as the same password.
   */
  protected readonly newProblem = computed(() =>
    this.password() && this.password() === this.old()
      ? 'web.my_profile_same_password'
      : newPasswordProblem(this.password()),
  );

  protected async save({ wasSent }: SentForm): Promise<void> {
    if (this.isBusy() || !this.old() || this.newProblem() || this.password() !== this.repeated()) return;
    const answer = await this.ask({
      title: 'web.myprofile_pass_conf_popup_title',
      text: 'web.myprofile_pass_conf_popup_msg',
      buttons: [
        { answer: 'no', text: 'web.myprofile_pass_conf_popup_cta_cancel' },
        { answer: 'yes', text: 'web.myprofile_pass_conf_popup_cta_ok' },
      ],
    });
    if (answer !== 'yes') return;
    this.isBusy.set(true);
    // Copied before the request, so a refusal is tied to the password that was sent, even if the
    // field changes in the meantime.
    const old = this.old();
    const reply = await this.customer.changePassword(this.password(), { email: this.email(), old });
    this.isBusy.set(false);
    if (!reply.success) {
      if (reply.error?.detail === emptyNew) {
        // The new password has to be typed afresh, so both of its fields are emptied and the form
        // no longer counts as sent. The old password stays.
        wasSent.set(false);
        this.password.set('');
        this.repeated.set('');
      }
      return this.refusal.set({ old, text: passwordProblem(reply) });
    }
    // Awaited before closing, so the caller of changePassword gets its result only after the
    // message. The answer itself doesn't matter.
    await this.ask({
      title: 'web.myprofile_pass_confirm_popup_title',
      text: reply.message || 'web.my_profile_saved',
      buttons: [{ answer: 'ok', text: 'web.myprofile_pass_confirm_popup_cta_ok' }],
    });
    this.modal.close('saved');
  }
}
