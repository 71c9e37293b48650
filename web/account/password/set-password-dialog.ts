import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { NgbActiveModal, type NgbModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { TranslatePipe } from '@ngx-translate/core';
import { DataService } from '#web/api/data-service';
import { problemOf } from '#web/api/reply';
import type { UserInfo } from '#web/api/session/user-info';
import { UserSessionService } from '#web/api/session/user-session-service';
import { DialogHeader } from '#web/core/controls/dialog-header';
import { SentForm } from '#web/core/controls/field';
import { Icon } from '#web/core/controls/icon';
import { Problem } from '#web/core/controls/problem';
import { PasswordField } from './password-field';
import { newPasswordProblem } from './password-rule';

/** Offers to set a password, if the customer has signed in with a code from an e-mail and never had one. */
export function offerPassword(modals: NgbModal, user: UserInfo | null): void {
  if (user?.userType !== 'Normal' || user.isPassword !== 'No') return;
  const dialog = modals.open(SetPasswordDialog, { centered: true, backdrop: 'static', keyboard: false });
  dialog.result.catch(() => undefined);
}

const texts = {
  first: {
    title: 'web.newpassword_title',
    label: 'web.normal_user_set_pass_pop_up_pasword_placeholder_txt',
    button: 'web.normal_user_set_pass_pop_up_cta_txt',
  },
  forgotten: {
    title: 'web.myprofile_change_password_popup_title',
    label: 'web.my_profile_new_pass',
    button: 'web.reset_pass_popup_cta',
  },
  confirmation: {
    title: 'web.email_verify_popup_title',
    label: 'web.non_verified_user_register_field_label_pass',
    button: 'web.email_verify_popup_title',
  },
};

/**
 * Lets the customer choose a password. With the key of a link from an e-mail, it has to be entered twice. Without a
 * key, the customer is signed in to an account that has no password yet. Closes with "saved" once the shop has saved
 * it, or with "new-link" if the customer needs another link.
 */
@Component({
  selector: 'app-resetpasswordmodal',
  imports: [DialogHeader, Icon, PasswordField, Problem, SentForm, TranslatePipe],
  templateUrl: './set-password-dialog.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SetPasswordDialog {
  protected readonly modal = inject(NgbActiveModal);
  private readonly shop = inject(DataService);
  private readonly customer = inject(UserSessionService);

  /** The key from the link in the e-mail. Empty for signed-in customers. */
  readonly key = signal('');
  /**
   * Set if the link confirms a registration: the shop's request for the password with which the customer registered.
   */
  readonly confirmation = signal('');
  protected readonly words = computed(
    () => texts[this.confirmation() ? 'confirmation' : this.key() ? 'forgotten' : 'first'],
  );
  protected readonly password = signal('');
  protected readonly repeated = signal('');
  protected readonly differs = computed(() => !!this.key() && this.password() !== this.repeated());
  protected readonly problem = signal('');
  /** Whether to offer a new link, because this one may have expired. */
  protected readonly canAskForLink = computed(() => !!this.problem() && !!this.key() && !this.customer.isSignedIn());
  protected readonly isBusy = signal(false);
  /** Whether an answer of the shop got lost. It may have saved the password, and then refuses it the next time. */
  private hasLostAnswer = false;
  protected readonly saved = signal('');

  protected async resetPassword(): Promise<void> {
    if (newPasswordProblem(this.password()) || this.differs() || this.isBusy()) return;
    this.problem.set('');
    this.isBusy.set(true);
    const [key, password] = [this.key(), this.password()];
    const reply = await (key
      ? this.shop.resetPassword({ key, password, repassword: password, userName: '' })
      : this.customer.changePassword(password));
    this.isBusy.set(false);
    if (!reply.success) {
      const isRefused = reply.reason === 'refused';
      this.problem.set(isRefused && this.hasLostAnswer ? 'web.reset_pass_may_be_saved' : problemOf(reply));
      this.hasLostAnswer ||= !isRefused;
      return;
    }
    this.saved.set(reply.message || 'web.my_profile_saved');
  }
}
