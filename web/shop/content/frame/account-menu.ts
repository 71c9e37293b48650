/*
 * Offers signing in, signing out and the links to the account's pages. What the menu shows follows
 * from the user in `UserSessionService`, so it changes with the session, whereas the list of pages
 * is worked out once when the component is created. Signing in goes through `DOORS`, which may not
 * be provided; signing out first asks the session whether it has to wait.
 */
import { Component, computed, inject } from '@angular/core';
import { Router, RouterLink } from '@angular/router';
import { NgbDropdownModule } from '@ng-bootstrap/ng-bootstrap/dropdown';
import { NgbModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { TranslatePipe } from '@ngx-translate/core';
import type { PageKey } from '#editions/pages';
import { UserSessionService } from '#web/api/session/user-session-service';
import { Hint } from '#web/core/controls/hint';
import { Icon } from '#web/core/controls/icon';
import { IconButton } from '#web/core/controls/icon-button';
import { DOORS } from '#web/core/doors';
import { pageRoute } from '#web/core/edition/globals';
import { showUploadInProgress } from '#web/photos/upload/upload-progress';
import { OwnScreens } from '../own-screens';

/**
 * The menu keeps this order, less the pages that `OwnScreens` doesn't have.
 */
const entries: readonly { page: PageKey; text: string; icon: string }[] = [
  { page: 'PROJECTS_PREVIEW', text: 'web.home_my_project', icon: 'book-2' },
  { page: 'ORDERS_PREVIEW', text: 'web.home_myorders', icon: 'package' },
  { page: 'PHOTOS_PREVIEW', text: 'web.nav_myphotos_tooltip', icon: 'photo' },
  { page: 'ACCOUNT_PREVIEW', text: 'web.home_myaccount', icon: 'settings' },
];

/** The menu for signing in and for the pages of the account. */
@Component({
  selector: 'app-account-menu',
  imports: [Hint, IconButton, Icon, NgbDropdownModule, RouterLink, TranslatePipe],
  templateUrl: './account-menu.html',
  styles: `
    /* The same height before and after signing in, so that the page doesn't jump. */
    .btn {
      height: 2.5rem;
      padding-block: 0;
    }
  `,
})
export class AccountMenu {
  private readonly customer = inject(UserSessionService);
  private readonly router = inject(Router);
  private readonly modals = inject(NgbModal);
  private readonly screens = inject(OwnScreens);

  protected readonly doors = inject(DOORS, { optional: true });
  protected readonly isSignedIn = this.customer.isSignedIn;
  /**
   * A first name of blanks counts as missing, so the email takes its place. With nobody signed in
   * the result is empty.
   */
  protected readonly name = computed(
    () => this.customer.user()?.FirstName?.trim() || this.customer.user()?.Email || '',
  );
  protected readonly account = pageRoute('ACCOUNT_PREVIEW');
  protected readonly entries = entries
    .filter(({ page }) => this.screens.has(page))
    .map((entry) => ({ ...entry, route: pageRoute(entry.page) }));

  /**
   * Text key for what is left to do for the newsletter: to subscribe or to confirm the subscription. Both happen in the
   * account.
   */
  protected readonly newsletter = computed(() => {
    // `Number` accepts the state as text or as a number. A missing state becomes NaN, which equals
    // neither 1 nor 2, and so leads to the text for subscribing.
    const state = Number(this.customer.user()?.Newsletter);
    return state === 1
      ? ''
      : `web.${state === 2 ? 'newsletter_subscribed-notconfirmed_cta' : 'my_profile_newsletter_section_cta_txt'}`;
  });

  /** Signs in. Customers who have just registered have no photos yet, so they can upload some right away. */
  protected async signIn(): Promise<void> {
    // Without `doors` the result is undefined, so the method ends here just as it does for
    // customers who had an account before.
    if ((await this.doors?.signIn()) !== 'registered') return;
    // Loaded only now, so that the menu doesn't bring the upload dialog along on every page.
    const { openUploadDialog } = await import('#web/photos/sources/upload-dialog');
    openUploadDialog(this.modals);
  }

  protected async logout(): Promise<void> {
    // Asked before the session ends: if it must wait, the customer sees the upload's progress and
    // stays signed in.
    if (await this.customer.mustWait()) return showUploadInProgress(this.modals);
    this.customer.signOut();
    await this.router.navigateByUrl('/');
  }
}
