/*
 * Offers customers their referral link after they have joined the programme. `inviteFriends` makes
 * sure that somebody is signed in and then opens the dialog, which loads the profile at once.
 * Whether the customer has joined is read from the shared profile, so `join` reloads it after
 * registering instead of setting a flag. Failures and missing consent share the signal `problem`.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { NgbModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { TranslatePipe } from '@ngx-translate/core';
import { DateFormat } from '#editions/dates';
import { DataService } from '#web/api/data-service';
import { problemOf } from '#web/api/reply';
import { ProfileStore } from '#web/api/session/profile-store';
import { UserSessionService } from '#web/api/session/user-session-service';
import { DialogHeader } from '#web/core/controls/dialog-header';
import { Consent, mistakeFinder } from '#web/core/controls/field';
import { Icon } from '#web/core/controls/icon';
import { Problem } from '#web/core/controls/problem';
import { Terms, type TermsLink } from '#web/core/controls/terms';
import { DOORS } from '#web/core/doors';
import { dateLocale } from '#web/core/edition/globals';

/** Shows the customer's own referral link. Visitors have to sign in or register first. */
export async function inviteFriends(): Promise<void> {
  // Everything is injected before the first `await`, because the injection context is gone after
  // it. Callers need such a context too.
  const doors = inject(DOORS);
  const modals = inject(NgbModal);
  const { isSignedIn } = inject(UserSessionService);
  if (!isSignedIn()) await doors.signIn({ reason: 'account' });
  // Asked again, because the visitor may have closed the sign-in without using it.
  if (!isSignedIn()) return;
  const dialog = modals.open(ReferralDialog, { centered: true, backdrop: 'static', keyboard: false });
  // Dismissing the dialog rejects its result. That is a normal end here, so the caller just
  // continues.
  await dialog.result.catch(() => undefined);
}

const conditions: readonly TermsLink[] = ['terms', 'privacy', 'special'].map((name) => ({
  name: `web.referal_checkbox_${name}_text`,
  page: `web.referal_checkbox_${name}_url`,
}));

@Component({
  selector: 'app-referal-popup',
  imports: [Consent, DialogHeader, Icon, Problem, Terms, TranslatePipe],
  templateUrl: './referral-dialog.html',
  styles: '.message { white-space: pre-line }',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
class ReferralDialog {
  private readonly shop = inject(DataService);
  private readonly profiles = inject(ProfileStore);
  private readonly findMistake = mistakeFinder();

  protected readonly profile = this.profiles.profile;
  protected readonly hasJoined = computed(() => this.profile()?.isReferalRegister === 'Yes');
  /**
   * A `T` in place of the space turns `2026-03-05 09:07:00` into `2026-03-05T09:07:00`, which is
   * read as local time. A missing or unusable date has the time `NaN` and gives an empty text,
   * where formatting it would throw.
   */
  protected readonly joined = computed(() => {
    const date = new Date(this.profile()?.referalRegisterDate.replace(' ', 'T') ?? '');
    return Number.isNaN(date.getTime()) ? '' : new DateFormat(dateLocale, { dateStyle: 'long' }).format(date);
  });
  protected readonly conditions = conditions;

  protected readonly hasAgreed = signal(false);
  protected readonly problem = signal('');
  protected readonly isBusy = signal(false);
  protected readonly isCopied = signal(false);

  constructor() {
    // A constructor can't wait, so the dialog opens before the profile is there. A refused request
    // appears in `problem`.
    void this.getUserDetail();
  }

  private async getUserDetail(): Promise<void> {
    const reply = await this.profiles.load();
    if (!reply.success) this.problem.set(problemOf(reply));
  }

  protected checkAgbchange(hasAgreed: boolean): void {
    this.hasAgreed.set(hasAgreed);
    this.problem.set(hasAgreed ? '' : 'web.referal_consent_missing');
  }

  protected async join(): Promise<void> {
    // Checks the present state of the box, so that the error also appears if it was never touched.
    // With consent, this clears the problem of an earlier attempt.
    this.checkAgbchange(this.hasAgreed());
    if (this.problem()) return this.findMistake();
    if (this.isBusy()) return;
    this.isBusy.set(true);
    const reply = await this.shop.userReferralRegister();
    // The dialog stays busy until the profile has been reloaded, so `join` can't send a second
    // registration in between.
    if (reply.success) await this.getUserDetail();
    else this.problem.set(problemOf(reply));
    this.isBusy.set(false);
  }

  protected async copyUrlLink(field: HTMLInputElement): Promise<void> {
    field.select();
    // If the page can't write to the clipboard, the link is selected for copying.
    await navigator.clipboard.writeText(field.value).then(
      () => this.isCopied.set(true),
      () => undefined,
    );
  }
}
