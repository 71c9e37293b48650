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

/**
 * Lets the customer choose a password. With the key of a link from an e-mail, it has to be entered twice. Without a
 * key, the customer is signed in to an account that has no password yet. Closes with "saved" once the shop has saved
 * it.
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
  protected readonly password = signal('');
  protected readonly repeated = signal('');
  protected readonly differs = computed(() => !!this.key() && this.password() !== this.repeated());
  protected readonly problem = signal('');
  protected readonly isBusy = signal(false);
  protected readonly saved = signal('');

  protected async resetPassword(): Promise<void> {
    if (newPasswordProblem(this.password()) || this.differs() || this.isBusy()) return;
    this.problem.set('');
    this.isBusy.set(true);
    const typed = { password: this.password(), repassword: this.password(), userName: '' };
    const reply = await (this.key()
      ? this.shop.resetPassword({ ...typed, key: this.key() })
      : this.shop.resetOTPPassword(typed));
    this.isBusy.set(false);
    if (!reply.success) return this.problem.set(problemOf(reply));
    this.customer.patch({ isPassword: 'Yes' });
    this.saved.set(reply.message || 'web.my_profile_saved');
  }
}
