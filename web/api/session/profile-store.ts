import { computed, inject, Injectable, signal } from '@angular/core';
import { DataService } from '../data-service';
import { SessionStore } from './session-store';

type ProfileReply = Awaited<ReturnType<DataService['getprofileDetails']>>;

/** The customer's profile, from the shop's last answer. Screens that need it at the same time share one request. */
@Injectable({ providedIn: 'root' })
export class ProfileStore {
  private readonly shop = inject(DataService);
  private readonly session = inject(SessionStore);
  private readonly answer = signal<(ProfileReply & { success: true; auth: string }) | null>(null);
  private readonly current = computed(() => {
    const answer = this.answer();
    return answer?.auth === this.session.user()?.auth ? answer : null;
  });
  readonly profile = computed(() => this.current()?.data);
  /** Whether the customer is a shop that resells what it orders here. */
  readonly isReseller = computed(() => this.current()?.businessInfo?.resellerStatus === 'confirm');
  /** Countries where the edition's customers can live. */
  readonly countries = computed(() => this.current()?.oemCountries ?? []);
  private asked?: { auth: string | undefined; reply: Promise<ProfileReply> };

  /** Requests the profile, or waits for a request that is already on its way. */
  load(): Promise<ProfileReply> {
    const auth = this.session.user()?.auth;
    if (this.asked?.auth !== auth) this.asked = undefined;
    this.asked ??= { auth, reply: this.ask().finally(() => (this.asked = undefined)) };
    return this.asked.reply;
  }

  private async ask(): Promise<ProfileReply> {
    const user = this.session.user();
    const reply = await this.shop.getprofileDetails();
    if (!reply.success || !user || this.session.user()?.auth !== user.auth) return reply;
    this.answer.set({ ...reply, auth: user.auth });
    // A link in one of the shop's mails, opened anywhere, may have changed these values. Some kinds of sign-in don't
    // return the customer's number.
    const { userEmail: Email, user_type: userType, newsletter: Newsletter, userNumber } = reply.data;
    const userId = user.userId || userNumber;
    const isChanged =
      user.Email !== Email ||
      user.userType !== userType ||
      String(user.Newsletter) !== Newsletter ||
      user.userId !== userId;
    if (isChanged && user.userType !== 'Guest')
      this.session.set({
        ...this.session.user()!,
        ...{ Email, userType, Newsletter, userId },
        awaitsNewEmail: user.awaitsNewEmail && user.Email === Email,
      });
    return reply;
  }
}
