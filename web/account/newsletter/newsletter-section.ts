/*
 * Shows the state of the newsletter subscription and offers the button that fits it. The state,
 * the date and the button text are all derived from the profile in `ProfileStore`, so nothing here
 * has to be updated by hand after a change; `change` loads the profile again instead. Subscribing
 * happens in place, while unsubscribing leads to a page of its own.
 */
import { ChangeDetectionStrategy, Component, computed, ElementRef, inject, signal } from '@angular/core';
import { Router } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { DataService } from '#web/api/data-service';
import { problemOf } from '#web/api/reply';
import { ProfileStore } from '#web/api/session/profile-store';
import { pageRoute } from '#web/core/edition/globals';
import { Toasts } from '#web/core/toasts';
import { ASKED_FOR, scrollToAsked } from '#web/shop/content/pages/asked-for';
import { shownDay } from '../profile/profile-record';
import { SettingsSection } from '../profile/settings-section';

/** Shows whether the customer receives the newsletter, with a button to change that. */
@Component({
  selector: 'app-newsletter-section',
  imports: [SettingsSection, TranslatePipe],
  template: `
    <app-settings-section heading="web.my_profile_subscribe_newsletter_txt" [button]="button()" (pressed)="change()">
      @if (isSubscribed()) {
        @if (since()) {
          {{ 'web.newsletter_subscription_date' | translate }} {{ since() }}
        } @else {
          {{ 'web.my_profile_newsletter_yes' | translate }}
        }
      } @else {
        <span class="text-secondary" role="status">{{
          answer() || ('web.reg_popup_nl_subscribe_checkbox_txt' | translate)
        }}</span>
      }
    </app-settings-section>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class NewsletterSection {
  private readonly shop = inject(DataService);
  private readonly router = inject(Router);
  private readonly toasts = inject(Toasts);
  private readonly profiles = inject(ProfileStore);

  /**
   * Counts as '0', not subscribed, while there is no profile. '1' means subscribed, and '2' that
   * the confirmation is still due.
   */
  private readonly state = computed(() => this.profiles.profile()?.newsletter ?? '0');
  protected readonly isSubscribed = computed(() => this.state() === '1');
  protected readonly since = computed(() => shownDay(this.profiles.profile()?.newsletterUpdateDate));
  /** The shop's reply, usually that the customer has to confirm the subscription with a link. */
  protected readonly answer = signal('');
  /**
   * With the state '2' the button has another text, but it still sends the same request to
   * subscribe.
   */
  protected readonly button = computed(() => {
    if (this.isSubscribed()) return 'web.unsubscribe_cta';
    return this.state() === '2'
      ? 'web.newsletter_subscribed-notconfirmed_cta'
      : 'web.my_profile_newsletter_section_cta_txt';
  });

  constructor() {
    const place = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    const asked = inject(ASKED_FOR);
    // The function returns null if something else was asked for, so that this section is no target
    // for scrolling then.
    scrollToAsked(() => (asked().id === 'newsletter' ? place : null));
  }

  protected async change(): Promise<void> {
    // The unsubscribe page asks for a reason, so nothing is sent from here.
    if (this.isSubscribed()) {
      await this.router.navigateByUrl(pageRoute('NEWSLETTER_UNSUBSCRIBE_PREVIEW'));
      return;
    }
    const reply = await this.shop.newsletterSubscribe({ email: this.profiles.profile()!.userEmail });
    if (!reply.success) return this.toasts.error(problemOf(reply));
    // Shown only while the customer isn't subscribed. If the profile loaded next says '1', the
    // subscription text takes its place.
    this.answer.set(reply.message);
    await this.profiles.load();
  }
}
