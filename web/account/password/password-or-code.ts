import { ChangeDetectionStrategy, Component, inject, input, model, signal, viewChild } from '@angular/core';
import { DataService } from '#web/api/data-service';
import { problemOf } from '#web/api/reply';
import { hasAccount } from '#web/api/session/has-account';
import { UserSessionService } from '#web/api/session/user-session-service';
import { Problem } from '#web/core/controls/problem';
import { noAnswer } from '#web/core/no-answer';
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
  private readonly shop = inject(DataService);
  private readonly customer = inject(UserSessionService);
  protected readonly codes = viewChild(CodeRequest);
  protected readonly sentAt = signal<number | null>(null);
  protected readonly isBusy = signal(false);
  protected readonly problem = signal('');

  protected async requestCode(): Promise<void> {
    if (this.isBusy()) return;
    this.isBusy.set(true);
    const problem = await this.sendCode(this.email().trim().toLowerCase());
    this.isBusy.set(false);
    this.problem.set(problem);
    if (!problem) this.sentAt.set(Date.now());
  }

  /** Has a code sent and returns the problem, if any. For an unknown address, the shop would create an account. */
  private async sendCode(email: string): Promise<string> {
    const isKnown = await hasAccount(this.shop, email);
    if (!isKnown) return isKnown === false ? 'web.email_verify_popup_msg_user_not_exists' : noAnswer();
    const reply = await this.customer.requestCode({ email, newsletter: false });
    return reply.success ? '' : problemOf(reply);
  }
}
