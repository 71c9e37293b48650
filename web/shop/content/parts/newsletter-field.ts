/*
 * Takes an email address from a field, subscribes it through DataService and confirms this in a
 * dialog. Both a malformed address and a refusal by the server end in the same mistake signal, and
 * only success reaches the steps after it. Those steps empty the field, reload the profile of a
 * signed-in customer, record the event and ask for confirmation.
 */
import { Component, inject, input, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { DataService } from '#web/api/data-service';
import { problemOf } from '#web/api/reply';
import { ProfileStore } from '#web/api/session/profile-store';
import { UserSessionService } from '#web/api/session/user-session-service';
import { noteEvent } from '#web/core/analytics';
import { ASK } from '#web/core/ask';
import { hasEmailForm } from '#web/core/controls/email';
import { Problem } from '#web/core/controls/problem';
import type { CmsCta } from '../pages/page';

/** An address field that subscribes to the newsletter. */
@Component({
  selector: 'app-newsletter-field',
  imports: [Problem, TranslatePipe],
  templateUrl: './newsletter-field.html',
})
export class NewsletterField {
  private readonly shop = inject(DataService);
  private readonly ask = inject(ASK);
  private readonly customer = inject(UserSessionService);
  private readonly profiles = inject(ProfileStore);

  readonly cta = input.required<CmsCta>();
  readonly btnClass = input('btn btn-primary');

  protected readonly isBusy = signal(false);
  /** The problem with the input, until the visitor types again. */
  protected readonly mistake = signal('');

  protected async subscribe(event: Event, field: HTMLInputElement): Promise<void> {
    event.preventDefault();
    const email = field.value.trim();
    // Comes before the busy check, so a malformed address is reported even while an earlier
    // request is running.
    if (!hasEmailForm(email)) return this.mistake.set('web.register_val_invalid_email');
    if (this.isBusy()) return;
    this.isBusy.set(true);
    const reply = await this.shop.newsletterSubscribe({ email });
    this.isBusy.set(false);
    // Returning here leaves the address in the field, so the visitor can correct it or send it
    // again.
    if (!reply.success) return this.mistake.set(problemOf(reply));
    field.value = '';
    // The address may be the customer's own, so the newsletter's status in the account is loaded again.
    if (this.customer.isSignedIn()) void this.profiles.load();
    // Not awaited, so the confirmation doesn't wait for the analytics.
    void noteEvent({
      event: 'newsletterFormSubmit',
      eventCategory: 'Newsletter',
      eventAction: 'Form Sent',
      eventLabel: 'Newsletter Signup',
      formName: 'Newsletter Signup',
    });
    await this.ask({
      title: 'web.nl_section_success_modal_title',
      text: reply.message || 'web.nl_section_success_modal_txt',
      buttons: [{ answer: 'ok', text: 'web.newsletter_ok_btn' }],
    });
  }
}
