import { Component, inject, input, signal } from '@angular/core';
import { FormControl, ReactiveFormsModule, Validators } from '@angular/forms';
import { TranslatePipe } from '@ngx-translate/core';
import { DataService } from '#web/api/data-service';
import { ASK } from '#web/core/ask';
import { emailValidator } from '#web/core/controls/email';
import { CmsCta } from '../page';

/** An address field that subscribes to the newsletter. */
@Component({
  selector: 'app-newsletter-field',
  imports: [ReactiveFormsModule, TranslatePipe],
  templateUrl: './newsletter-field.html',
})
export class NewsletterFieldComponent {
  private readonly shop = inject(DataService);
  private readonly ask = inject(ASK);

  readonly cta = input.required<CmsCta>();
  readonly btnClass = input('btn btn-primary');

  protected readonly email = new FormControl('', {
    nonNullable: true,
    validators: [Validators.required, emailValidator],
  });
  protected readonly isBusy = signal(false);
  /** Why the shop refused, until the visitor types again. */
  protected readonly refusal = signal('');

  protected async subscribe(): Promise<void> {
    this.email.markAsTouched();
    if (this.email.invalid || this.isBusy()) return;
    this.isBusy.set(true);
    try {
      const reply = await this.shop.newsletterSubscribe({ email: this.email.value });
      if (!reply.success) return this.refusal.set(reply.message || 'web.network_status_message');
      this.email.reset();
      await this.ask({
        title: 'web.nl_section_success_modal_title',
        text: 'web.nl_section_success_modal_txt',
        buttons: [{ answer: 'ok', text: 'web.newsletter_ok_btn' }],
      });
    } finally {
      this.isBusy.set(false);
    }
  }
}
