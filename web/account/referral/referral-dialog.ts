import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { NgbModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { DataService } from '#web/api/data-service';
import { problemOf } from '#web/api/reply';
import { ProfileStore } from '#web/api/session/profile-store';
import { UserSessionService } from '#web/api/session/user-session-service';
import { DialogHeader } from '#web/core/controls/dialog-header';
import { LibIconComponent } from '#web/core/controls/icon';
import { Problem } from '#web/core/controls/problem';
import { DOORS } from '#web/core/doors';
import { dateLocale } from '#web/core/edition/globals';

/** Hands out the customer's own link for friends; who isn't signed in signs in or registers first. */
export async function inviteFriends(): Promise<void> {
  const doors = inject(DOORS);
  const modals = inject(NgbModal);
  const { isSignedIn } = inject(UserSessionService);
  if (!isSignedIn()) await doors.signIn({ reason: 'account' });
  if (!isSignedIn()) return;
  const dialog = modals.open(ReferalPopupComponent, { centered: true, backdrop: 'static', keyboard: false });
  await dialog.result.catch(() => undefined);
}

/** The conditions by the marks that stand for them in the text. */
const conditions: Readonly<Record<string, string>> = { '%d': 'terms', '%e': 'privacy', '%f': 'special' };

@Component({
  selector: 'app-referal-popup',
  imports: [DialogHeader, LibIconComponent, Problem, TranslatePipe],
  templateUrl: './referral-dialog.html',
  styles: '.message { white-space: pre-line }',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
class ReferalPopupComponent {
  private readonly shop = inject(DataService);
  private readonly profiles = inject(ProfileStore);
  private readonly texts = inject(TranslateService);
  private readonly doors = inject(DOORS);

  protected readonly profile = this.profiles.profile;
  protected readonly hasJoined = computed(() => this.profile()?.isReferalRegister === 'Yes');
  protected readonly joined = computed(() => {
    const date = new Date(this.profile()?.referalRegisterDate.replace(' ', 'T') ?? '');
    return Number.isNaN(date.getTime()) ? '' : new Intl.DateTimeFormat(dateLocale, { dateStyle: 'long' }).format(date);
  });
  /** The sentence in its parts; those with an address are links. */
  protected readonly consent = String(this.texts.instant('web.referal_checkbox_text'))
    .split(/(%[def])/)
    .map((part) => {
      const key = conditions[part];
      return key
        ? { text: `web.referal_checkbox_${key}_text`, address: `web.referal_checkbox_${key}_url` }
        : { text: part };
    });

  protected readonly hasAgreed = signal(false);
  protected readonly problem = signal('');
  protected readonly isBusy = signal(false);
  protected readonly isCopied = signal(false);

  constructor() {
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
    if (!this.hasAgreed()) return this.problem.set('web.referal_consent_missing');
    if (this.isBusy()) return;
    this.isBusy.set(true);
    const reply = await this.shop.userReferralRegister();
    if (reply.success) await this.getUserDetail();
    else this.problem.set(problemOf(reply));
    this.isBusy.set(false);
  }

  protected async copyUrlLink(field: HTMLInputElement): Promise<void> {
    field.select();
    // Where the page may not write there, the link stands selected.
    await navigator.clipboard.writeText(field.value).then(
      () => this.isCopied.set(true),
      () => undefined,
    );
  }

  protected showCondition(event: Event, address: string): void {
    event.preventDefault();
    void this.doors.showPage(`/app/${String(this.texts.instant(address))}`);
  }
}
