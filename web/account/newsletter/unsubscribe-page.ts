/*
 * Ends a newsletter subscription after asking for a reason and an e-mail address. The computed
 * signals check the input, and `unsubscribe` sends nothing until they agree. Its reply goes into
 * `answer`. Signed-in customers are then led to their account page after a short wait, while
 * others stay where they are.
 */
import { ChangeDetectionStrategy, Component, computed, inject, linkedSignal, signal } from '@angular/core';
import { Router } from '@angular/router';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { DataService } from '#web/api/data-service';
import { problemOf } from '#web/api/reply';
import { UserSessionService } from '#web/api/session/user-session-service';
import { hasEmailForm } from '#web/core/controls/email';
import { Control, Field, SentForm } from '#web/core/controls/field';
import { Problem } from '#web/core/controls/problem';
import { pageRoute } from '#web/core/edition/globals';
import { SideMenu } from '../menu/side-menu';

const reasons = [1, 2, 3, 4, 5, 6].map((number) => `web.unsubscribe_drop_down_option_${number}`);
const otherReason = 'web.unsubscribe_drop_down_option_7';
/**
 * Three seconds to read the reply before the page changes.
 */
const leaveMs = 3000;

/** Ends newsletter subscriptions, also for people without an account. */
@Component({
  selector: 'app-newsletter-unsubscribe',
  imports: [Control, Field, Problem, SentForm, TranslatePipe, SideMenu],
  templateUrl: './unsubscribe-page.html',
  styles: `
    :host {
      display: grid;
      gap: clamp(1.5rem, 4vw, 5rem);
      padding-block: clamp(1.5rem, 3vw, 3rem) 5rem;
      align-items: start;
    }
    :host(.has-menu) {
      grid-template-columns: clamp(14.75rem, 18vw, 17rem) minmax(0, 1fr);
    }
    form {
      max-width: 28rem;
    }
    textarea {
      height: 6rem !important;
    }
  `,
  host: { class: 'wrap stack', '[class.has-menu]': 'isSignedIn()' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class UnsubscribePage {
  private readonly shop = inject(DataService);
  private readonly customer = inject(UserSessionService);
  private readonly router = inject(Router);
  private readonly texts = inject(TranslateService);

  protected readonly isSignedIn = this.customer.isSignedIn;
  protected readonly reasons = [...reasons, otherReason];
  protected readonly reason = signal('');
  protected readonly isOther = computed(() => this.reason() === otherReason);
  protected readonly words = signal('');
  /**
   * Filled in for signed-in customers, yet still editable. A change of the session or the user
   * replaces what was typed.
   */
  protected readonly email = linkedSignal(() => (this.isSignedIn() ? (this.customer.user()?.Email ?? '') : ''));
  protected readonly isBusy = signal(false);
  protected readonly answer = signal({ isGood: false, text: '' });

  /**
   * Choosing "other" isn't enough: words made up only of spaces count as missing.
   */
  protected readonly lacksReason = computed(() => !this.reason() || (this.isOther() && !this.words().trim()));
  protected readonly isWrongEmail = computed(() => !hasEmailForm(this.email().trim()));

  protected async unsubscribe(): Promise<void> {
    if (this.isBusy() || this.lacksReason() || this.isWrongEmail()) return;
    this.isBusy.set(true);
    // The shop receives the reason as text in the customer's language, not as a translation key.
    const reply = await this.shop.newsletterUnsubscribe({
      email: this.email().trim(),
      reason: this.isOther() ? this.words().trim() : String(this.texts.instant(this.reason())),
      oemEmailCode: 'loggedIn',
    });
    this.isBusy.set(false);
    this.answer.set({
      isGood: reply.success,
      text: reply.success ? reply.message : problemOf(reply),
    });
    if (!reply.success) return;
    localStorage.setItem('subscribed', 'false');
    // Without a session there is no customer record to update and no account page to open.
    if (!this.isSignedIn()) return;
    // Brings the customer's record in line with the shop without loading it again.
    this.customer.patch({ Newsletter: '0' });
    const here = this.router.url;
    // Customers who have moved to another page within the wait aren't pulled away from it.
    setTimeout(() => this.router.url === here && void this.leave(), leaveMs);
  }

  protected async leave(): Promise<void> {
    // Checked again on leaving, because the session may have ended during the wait; the home page
    // is opened then.
    await this.router.navigateByUrl(this.isSignedIn() ? pageRoute('ACCOUNT_PREVIEW') : '/');
  }
}
