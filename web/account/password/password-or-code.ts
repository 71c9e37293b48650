import { ChangeDetectionStrategy, Component, inject, input, model, signal, viewChild } from '@angular/core';
import { problemOf } from '#web/api/reply';
import { UserSessionService } from '#web/api/session/user-session-service';
import { Problem } from '#web/core/controls/problem';
import { CodeRequest } from '../sign-in/code-request';
import { PasswordField } from './password-field';

/** A field for the current password, or for a code from an e-mail if the customer has or knows no password. */
@Component({
  selector: 'app-password-or-code',
  imports: [CodeRequest, PasswordField, Problem],
  template: `
    <app-password-field
      isFirst
      [name]="name()"
      [(value)]="value"
      [label]="codes()?.isHeld() ? 'web.non_verified_user_otp_field_label_pass' : label()"
      [problem]="value() ? '' : 'web.delete_account_password_missing'"
      [refusal]="refusal()"
      [isLocked]="isLocked()"
    />
    <app-code-request class="mt-3" [sentAt]="sentAt()" [isBusy]="isBusy()" (asked)="requestCode()" />
    <app-problem [text]="problem()" />
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PasswordOrCode {
  readonly value = model('');
  readonly name = input.required<string>();
  readonly email = input.required<string>();
  readonly label = input.required<string>();
  /** The shop's objection to the password or code. */
  readonly refusal = input('');
  readonly isLocked = input(false);
  private readonly customer = inject(UserSessionService);
  protected readonly codes = viewChild(CodeRequest);
  protected readonly sentAt = signal<number | null>(null);
  protected readonly isBusy = signal(false);
  protected readonly problem = signal('');

  protected async requestCode(): Promise<void> {
    if (this.isBusy()) return;
    this.isBusy.set(true);
    const reply = await this.customer.requestCode({ email: this.email(), newsletter: false });
    this.isBusy.set(false);
    this.problem.set(reply.success ? '' : problemOf(reply));
    if (reply.success) this.sentAt.set(Date.now());
  }
}
