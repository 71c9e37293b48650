import { DecimalPipe } from '@angular/common';
import { Component, inject, signal } from '@angular/core';
import { FormControl, FormGroup, ReactiveFormsModule, type ValidatorFn } from '@angular/forms';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { DataService } from '#web/api/data-service';
import { problemOf } from '#web/api/reply';
import { UserSessionService } from '#web/api/session/user-session-service';
import { ASK } from '#web/core/ask';
import { hasEmailForm } from '#web/core/controls/email';
import { Hint } from '#web/core/controls/hint';
import { LibIconComponent } from '#web/core/controls/icon';
import { Problem } from '#web/core/controls/problem';
import { EnvironmentConfig } from '#web/core/edition/environment';
import { pageRoute } from '#web/core/edition/globals';
import { Toasts } from '#web/core/toasts';
import { LinkDirective } from '../parts/link';
import { attach, type AttachmentProblem } from './attachments';
import { newCode } from './captcha';

/** For texts and for ticks. */
const required: ValidatorFn = ({ value }) => (value ? null : { required: true });
const email: ValidatorFn = ({ value }) => (!value || hasEmailForm(value as string) ? null : { email: true });
const phone: ValidatorFn = ({ value }) =>
  !value || /^\+?[\d ()/-]{6,20}$/.test(value as string) ? null : { phone: true };
const field = (value = '', ...rules: ValidatorFn[]) => new FormControl(value, { nonNullable: true, validators: rules });

interface PersonField {
  readonly name: 'firstName' | 'lastName' | 'email' | 'phone';
  readonly type: string;
  readonly text: string;
  readonly fill: AutoFill;
  /** In which form it is wanted. */
  readonly hint?: string;
}

/** Customers write to the shop here. */
@Component({
  selector: 'app-contact-us',
  imports: [DecimalPipe, Hint, LibIconComponent, LinkDirective, Problem, ReactiveFormsModule, TranslatePipe],
  templateUrl: './contact-form.html',
  styleUrl: './contact-form.css',
})
export class ContactUsComponent {
  private readonly shop = inject(DataService);
  private readonly texts = inject(TranslateService);
  private readonly toasts = inject(Toasts);
  private readonly ask = inject(ASK);
  private readonly user = inject(UserSessionService).user();

  protected readonly privacy = pageRoute('PRIVACYPOLICY_PREVIEW');
  protected readonly picture = `${EnvironmentConfig.RESOURCE_URL_AMAZON}${EnvironmentConfig.oemCode}/web-assets/kontakt.webp`;
  protected readonly subjects = [1, 2, 3, 4, 5, 6, 7].map((number) => `web.contact_us_field_subject_${number}`);
  protected readonly hasEmail = !!this.user?.Email;

  /** Who writes: a field each. */
  protected readonly person: readonly PersonField[] = [
    { name: 'firstName', type: 'text', text: 'web.cancel_order_form_first_name', fill: 'given-name' },
    { name: 'lastName', type: 'text', text: 'web.cancel_order_form_last_name', fill: 'family-name' },
    { name: 'email', type: 'email', text: 'web.cancel_order_form_email', fill: 'email' },
    {
      ...{ name: 'phone', type: 'tel', text: 'web.contact_form_phone', fill: 'tel' },
      hint: 'web.contact_form_phone_no_format',
    },
  ];

  protected readonly code = signal(newCode());
  protected readonly files = signal<readonly File[]>([]);
  protected readonly problem = signal<AttachmentProblem | null>(null);
  protected readonly isBusy = signal(false);
  protected readonly form = new FormGroup({
    firstName: field(this.user?.FirstName, required),
    lastName: field(this.user?.LastName, required),
    email: field(this.user?.Email, required, email),
    phone: field('', phone),
    subject: field('', required),
    order: field(),
    message: field('', required),
    code: field('', required, ({ value }) => (value === this.code() ? null : { code: true })),
    terms: new FormControl(false, { nonNullable: true, validators: required }),
  });

  /** The key of what is wrong with a field, once the customer has been there. */
  protected mistake(name: keyof typeof this.form.controls): string | null {
    const control = this.form.controls[name];
    if (!control.touched || control.valid) return null;
    if (control.hasError('required')) return 'web.contact_form_missing';
    if (control.hasError('email')) return 'web.register_val_invalid_email';
    return control.hasError('phone') ? 'web.contact_form_invalid_phone_no_error_msg' : 'web.contact_form_wrong_code';
  }

  protected choose(input: HTMLInputElement): void {
    const { files, problem } = attach(this.files(), [...(input.files ?? [])]);
    this.files.set(files);
    this.problem.set(problem);
    // So that the same file can be chosen again.
    input.value = '';
  }

  protected remove(file: File): void {
    this.files.update((files) => files.filter((each) => each !== file));
    this.problem.set(null);
  }

  protected changeCode(): void {
    this.code.set(newCode());
    this.form.controls.code.reset();
  }

  protected async onSubmit(): Promise<void> {
    this.form.markAllAsTouched();
    if (this.form.invalid || this.isBusy()) return;
    this.isBusy.set(true);
    const { firstName, lastName, email, phone, subject, order, message } = this.form.getRawValue();
    const reply = await this.shop.addToContactUsRegisteredCustomer({
      firstName,
      lastName,
      email,
      subject: String(this.texts.instant(subject)),
      emailMessage: message,
      orderno: order,
      phoneNo: phone || undefined,
      CosUserName: this.user?.Username ?? '',
      'attachement[]': this.files(),
    });
    this.isBusy.set(false);
    if (!reply.success) return this.toasts.error(problemOf(reply));
    this.files.set([]);
    for (const name of ['subject', 'order', 'message', 'terms'] as const) this.form.controls[name].reset();
    this.changeCode();
    await this.ask({
      title: 'web.contact_form_sent_title',
      text: 'web.contact_form_sent_text',
      buttons: [{ answer: 'ok', text: 'web.newsletter_ok_btn' }],
    });
  }
}
