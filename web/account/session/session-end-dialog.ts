/*
 * Asks for the password or a code in a modal and signs the customer in again. The address and the
 * password are signals bound to the fields, and `submitPass` sends both. The modal closes with
 * `signed-in` after success and with `left` if the customer gives up, while a refused attempt
 * keeps it open and shows the reason.
 */
import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { NgbActiveModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { TranslatePipe } from '@ngx-translate/core';
import { problemOf } from '#web/api/reply';
import { UserSessionService } from '#web/api/session/user-session-service';
import { DialogHeader } from '#web/core/controls/dialog-header';
import { hasEmailForm } from '#web/core/controls/email';
import { Control, Field, SentForm } from '#web/core/controls/field';
import { PasswordOrCode } from '../password/password-or-code';

/** Continues an expired session after the customer has entered the password again, or a code from an e-mail. */
@Component({
  selector: 'app-sessionlogout',
  imports: [Control, DialogHeader, Field, PasswordOrCode, SentForm, TranslatePipe],
  template: `
    <form appForm (submit)="submitPass()">
      <app-dialog-header locked>{{ 'web.session_timeout_password_popup_title' | translate }}</app-dialog-header>
      <div class="modal-body">
        <app-field
          label="web.non_verified_user_register_field_label_email"
          [problem]="hasEmailForm(email().trim()) ? '' : 'web.register_val_invalid_email'"
        >
          <input
            appControl
            id="session-email"
            type="email"
            class="form-control"
            autocomplete="username"
            [readOnly]="isBusy()"
            [(value)]="email"
          />
        </app-field>
        <app-password-or-code
          class="d-block mt-3"
          name="session-password"
          [email]="email()"
          [(value)]="password"
          label="web.session_timeout_password_field_label"
          [refusal]="refusal()"
          [isLocked]="isBusy()"
        />
      </div>
      <div class="modal-footer border-0 pt-0">
        <button type="button" class="btn btn-outline-secondary" [disabled]="isBusy()" (click)="modal.close('left')">
          {{ 'web.session_timeout_confirmation_btn_cancel' | translate }}
        </button>
        <button type="submit" class="btn btn-primary" [attr.aria-busy]="isBusy()">
          {{ 'web.session_timeout_password_btn_confirm' | translate }}
        </button>
      </div>
    </form>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SessionEndDialog {
  protected readonly modal = inject(NgbActiveModal);
  private readonly customer = inject(UserSessionService);
  /**
   * A template reaches only members of its class, so the imported function needs a field.
   */
  protected readonly hasEmailForm = hasEmailForm;
  /** The customer may have changed the address on another device. */
  protected readonly email = signal(this.customer.endedUser()?.Email ?? '');
  protected readonly password = signal('');
  protected readonly refusal = signal('');
  protected readonly isBusy = signal(false);

  /**
   * Sends one attempt at a time: while `isBusy` is set, another submit is ignored and the fields
   * are locked. An empty password isn't sent.
   */
  protected async submitPass(): Promise<void> {
    if (!this.password() || this.isBusy()) return;
    // The former refusal goes before the new attempt, so that it doesn't seem to belong to the
    // password being checked.
    this.refusal.set('');
    this.isBusy.set(true);
    const reply = await this.customer.signIn({ email: this.email(), password: this.password() });
    // Released before the outcome is handled, so that after a refusal the fields can be edited
    // again. The typed password is kept.
    this.isBusy.set(false);
    if (reply.success) this.modal.close('signed-in');
    else this.refusal.set(problemOf(reply));
  }
}
