import { ChangeDetectionStrategy, Component, effect, inject, linkedSignal, signal } from '@angular/core';
import { NgbActiveModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { DataService } from '#web/api/data-service';
import { problemOf } from '#web/api/reply';
import { UserSessionService } from '#web/api/session/user-session-service';
import { DialogHeader } from '#web/core/controls/dialog-header';
import { hasEmailForm } from '#web/core/controls/email';
import { Control, Field, SentForm } from '#web/core/controls/field';
import { Icon } from '#web/core/controls/icon';
import { Problem } from '#web/core/controls/problem';
import { textFinder } from '#web/core/language/find-text';

export interface ForgottenPassword {
  email: string;
  /** Whether the account never had a password. Its address is already known and isn't asked for. */
  isFirstTime: boolean;
}

/** Requests a link by e-mail with which the customer can choose a new password. */
@Component({
  selector: 'app-forgotpassword',
  imports: [Control, DialogHeader, Field, Icon, Problem, SentForm, TranslatePipe],
  templateUrl: './forgot-password-dialog.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ForgotPasswordDialog {
  protected readonly modal = inject(NgbActiveModal);
  private readonly shop = inject(DataService);
  private readonly text = textFinder(inject(TranslateService));
  protected readonly hasEmailForm = hasEmailForm;

  readonly forgotten = signal<ForgottenPassword>({ email: '', isFirstTime: false });
  /** The e-mail address as typed, for signing in afterwards. */
  readonly email = linkedSignal(() => this.forgotten().email);
  protected readonly refusal = signal('');
  protected readonly isBusy = signal(false);
  /** The shop's message after it has sent the link. */
  protected readonly sent = signal('');

  constructor() {
    const { isSignedIn } = inject(UserSessionService);
    // The customer may have followed the link in the meantime.
    effect(() => {
      if (isSignedIn()) this.modal.close();
    });
  }

  protected type(email: string): void {
    this.email.set(email);
    this.refusal.set('');
  }

  protected async forgetPassword(): Promise<void> {
    const name = this.email().trim();
    if (this.isBusy() || !hasEmailForm(name)) return;
    this.isBusy.set(true);
    const reply = await this.shop.forgetPassword({ name });
    this.isBusy.set(false);
    // For guests, the message is a text key.
    const isKey = reply.success && reply.user_type === 'Guest' && /^\w+$/.test(reply.message);
    const message = isKey ? this.text(`web.${reply.message.toLowerCase()}`) : reply.message;
    if (reply.success) this.sent.set(message || 'web.forgot_password_success');
    else this.refusal.set(problemOf(reply));
  }
}
