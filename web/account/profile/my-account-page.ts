/*
 * Loads the customer's profile, derives the shown facts from it and runs the dialogs that change
 * it. An effect on the session token starts each load, and the computed signals read the profile
 * of the shared store, so a reload refreshes them together. Editing goes from the dialog through a
 * confirmation to the shop, then into the session's user and a reload, and a changed e-mail
 * address is sent last. The handlers that read the profile with `!` need it to be loaded. With
 * `deletes` set, the dialog for deleting the account opens as soon as there is a profile.
 */
import { ChangeDetectionStrategy, Component, computed, effect, inject, input, signal, untracked } from '@angular/core';
import { Router } from '@angular/router';
import { NgbModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { TranslatePipe } from '@ngx-translate/core';
import { DataService } from '#web/api/data-service';
import { retryWhenBack } from '#web/api/mend-when-back';
import { problemOf } from '#web/api/reply';
import { ProfileStore } from '#web/api/session/profile-store';
import { UserSessionService } from '#web/api/session/user-session-service';
import { ASK } from '#web/core/ask';
import { NoPage } from '#web/core/controls/no-page';
import { pageRoute } from '#web/core/edition/globals';
import { Toasts } from '#web/core/toasts';
import { AccountPage } from '../account-page';
import { SavedAddresses } from '../addresses/saved-addresses';
import { openDeleteAccount } from '../delete-account/delete-account-dialog';
import { NewsletterSection } from '../newsletter/newsletter-section';
import { changePassword } from '../password/change-password-dialog';
import { editPersonalData, type PersonalData } from './personal-data-dialog';
import { isMovingHere, fullNameOf, shownDay } from './profile-record';
import { SettingsSection } from './settings-section';

/** The account page with the customer's personal data and all settings. */
@Component({
  selector: 'app-profile',
  imports: [AccountPage, NewsletterSection, NoPage, SavedAddresses, SettingsSection, TranslatePipe],
  templateUrl: './my-account-page.html',
  styles: `
    .facts {
      display: grid;
      grid-template-columns: auto minmax(0, 1fr);
      gap: 0.4375rem 1.5rem;
      margin: 0;
    }
    dt {
      font-weight: 400;
      color: var(--ink-2);
    }
    dd {
      margin: 0;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MyAccountPage {
  private readonly shop = inject(DataService);
  private readonly customer = inject(UserSessionService);
  private readonly profiles = inject(ProfileStore);
  private readonly modals = inject(NgbModal);
  private readonly router = inject(Router);
  private readonly ask = inject(ASK);
  private readonly toasts = inject(Toasts);

  /** Set by the address that leads straight to deleting the account. */
  readonly deletes = input(false);

  protected readonly profile = this.profiles.profile;
  protected readonly isReseller = this.profiles.isReseller;
  /**
   * Whether the last load failed. `retryWhenBack` gets this signal together with `load`.
   */
  protected readonly hasFailed = signal(false);
  protected readonly hasAddresses = signal(false);
  protected readonly name = computed(() => fullNameOf(this.profile()));
  protected readonly birthday = computed(() => shownDay(this.profile()?.Dateofbirth));
  protected readonly isMovingHere = computed(() => isMovingHere(this.profile()));
  protected readonly isUnconfirmed = computed(() => this.profile()?.user_type === 'Nonverified');
  /**
   * Whether an earlier change of the e-mail address still has to be confirmed. The shop doesn't say which address it
   * is.
   */
  protected readonly hasNewEmail = computed(
    () => this.profile()?.Status === 'Emailconfirmlink' && this.profile()?.isConfirmed === 'Yes',
  );
  /** A new e-mail address that still has to be confirmed by a link, with the shop's message. */
  protected readonly newEmail = signal<{ email: string; message: string } | null>(null);
  /**
   * Which kind of change was saved last, or null for none.
   */
  protected readonly saved = signal<'data' | 'password' | null>(null);

  constructor() {
    // Depends on the token alone, so it runs again when the token changes, and clears what
    // belonged to the session before. Without a token, nothing is loaded.
    effect(() => {
      const isHere = this.customer.token() !== null;
      this.newEmail.set(null);
      this.hasFailed.set(false);
      // `load` may read signals before its first await. Untracked, they don't become dependencies
      // of this effect, which would otherwise load again when they change.
      if (isHere) untracked(() => void this.load());
    });
    retryWhenBack(this.hasFailed, this.load);
    // Opens the dialog only once, even if the profile is loaded several times.
    const isDue = computed(() => this.deletes() && !!this.profile());
    // A reload sets a new profile, but `isDue` stays true. A computed signal with an equal value
    // doesn't notify, so the effect isn't run again.
    effect(() => {
      if (isDue()) untracked(() => void this.deleteAccount());
    });
  }

  /**
   * An arrow function in a field, because `retryWhenBack` gets it without its object. A method
   * would lose `this` there.
   */
  protected readonly load = async (): Promise<void> => {
    const reply = await this.profiles.load();
    this.hasFailed.set(!reply.success);
  };

  protected async editData(): Promise<void> {
    // Any answer but "yes" leads back to the dialog, which is filled from the stored profile
    // again. The loop ends when the dialog is dismissed or the changes are confirmed.
    for (;;) {
      const profile = this.profile()!;
      const edited = await editPersonalData(this.modals, profile);
      if (!edited) return;
      // The extra text only appears if the e-mail address changes. The dialog returns it in small
      // letters, so the stored one is lowered before comparing. Otherwise a stored address with
      // capitals would look changed.
      const answer = await this.ask({
        title: 'web.myprofile_profile_update_conf_popup_tit',
        text: edited.email === profile.userEmail.toLowerCase() ? undefined : 'web.my_profile_update_confirmation_msg',
        buttons: [
          { answer: 'no', text: 'web.my_profile_update_confirmation_cta_no' },
          { answer: 'yes', text: 'web.my_profile_update_confirmation_cta_yes' },
        ],
      });
      if (answer === 'yes') return this.store(edited);
    }
  }

  /** Saves the personal data. A new e-mail address only applies after its link has been followed. */
  private async store({ email, ...person }: PersonalData): Promise<void> {
    // Taken before `load` replaces the profile, so that the comparison below uses the address from
    // before the change.
    const { userEmail } = this.profile()!;
    const reply = await this.shop.updateProfileData({ ...person, from: 'profile' });
    if (!reply.success) return this.toasts.error(problemOf(reply));
    this.customer.patch({ FirstName: person.firstName, LastName: person.lastName, Dateofbirth: person.dateofbirth });
    this.saved.set('data');
    await this.load();
    // A separate request, sent last. If the shop refuses the address, the other data are already
    // saved and stay so.
    if (email !== userEmail.toLowerCase()) await this.changeEmail(email);
  }

  protected async changeEmail(email: string): Promise<void> {
    const reply = await this.shop.updateUserEmail({ newemail: email, oldemail: this.profile()!.userEmail });
    // Accepts only code 1, whereas the other requests here go by `success`. Any other code shows
    // the reason and leaves `newEmail` as it was.
    if (reply.code !== 1) return this.toasts.error(problemOf(reply));
    this.newEmail.set({ email, message: reply.message });
    this.customer.patch({ awaitsNewEmail: true });
  }

  /** Sends the link of the registration mail once more. */
  protected async resendLink(): Promise<void> {
    const reply = await this.shop.resendVerificationMail({ email: this.profile()!.userEmail });
    if (reply.success) this.toasts.success(reply.message);
    else this.toasts.error(problemOf(reply));
  }

  protected async changePassword(): Promise<void> {
    // Read before the dialog opens, which gets to know in this way whether the account has no
    // password so far.
    const isFirst = this.customer.user()?.isPassword === 'No';
    if (await changePassword(this.modals, this.profile()!.userEmail, isFirst)) this.saved.set('password');
  }

  protected async deleteAccount(): Promise<void> {
    await openDeleteAccount(this.modals);
    // Customers who came by the address for deleting and are still signed in afterwards go on to
    // the account page. If the dialog was opened from the page itself, they just stay there.
    if (this.deletes() && this.customer.isSignedIn()) await this.router.navigateByUrl(pageRoute('ACCOUNT_PREVIEW'));
  }
}
