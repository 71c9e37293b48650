import { DestroyRef, inject, Injectable, signal } from '@angular/core';
import { DataService } from '#web/api/data-service';
import { problemOf } from '#web/api/reply';
import { UserSessionService } from '#web/api/session/user-session-service';
import { ShopSettingsStore } from '#web/api/shop-settings';
import { hasMovedMark, withoutMovedMark } from './old-shop';
import {
  type CheckResult,
  type PendingRequest,
  initialState,
  type SignInEvent,
  signInStep,
  wantsNewsletter,
} from './sign-in-steps';

/** An address is checked after this pause in typing. */
const typingPauseMs = 300;

/** The state of the sign-in dialog, and its requests to the shop. */
@Injectable()
export class SignInStore {
  private readonly shop = inject(DataService);
  private readonly customer = inject(UserSessionService);
  private readonly settings = inject(ShopSettingsStore);
  private readonly dialog = inject(DestroyRef);
  private readonly current = signal(initialState);
  readonly state = this.current.asReadonly();

  /** The shop's settings are needed to interpret its replies, but customers can type before they are loaded. */
  private readonly isReady = this.loadSettings();

  private async loadSettings(): Promise<void> {
    const settings = await this.settings.load();
    this.send({ type: 'settings', settings, hasMoved: takeMovedMark() });
  }

  send(event: SignInEvent): void {
    const before = this.current().pendingRequest;
    this.current.update((state) => signInStep(state, event));
    const { pendingRequest } = this.current();
    if (pendingRequest && pendingRequest !== before) void this.run(pendingRequest);
  }

  /**
   * Sends a request. Replies may come in another order, so only the one to the current request counts. After the dialog
   * is closed no reply counts, so that nobody is signed in without noticing.
   */
  private async run(pendingRequest: PendingRequest): Promise<void> {
    const isWanted = () => !this.dialog.destroyed && this.current().pendingRequest === pendingRequest;
    if (pendingRequest.kind === 'check' && !pendingRequest.entry) {
      await new Promise((resolve) => setTimeout(resolve, typingPauseMs));
      if (!isWanted()) return;
    }
    await this.isReady;
    const event = await this.answerTo(pendingRequest);
    if (isWanted()) this.send(event);
  }

  private async answerTo(pendingRequest: PendingRequest): Promise<SignInEvent> {
    switch (pendingRequest.kind) {
      case 'check':
        return { type: 'checked', result: await this.check(pendingRequest.email) };
      case 'code': {
        const reply = await this.customer.requestCode({ email: pendingRequest.email, newsletter: false });
        if (reply.success) return { type: 'code-sent', at: Date.now() };
        // A refusal without a message means that too many codes were requested. The shop has no other reason to refuse
        // one.
        const isLimit = !reply.message && reply.reason === 'refused';
        return { type: 'refused', message: isLimit ? 'web.login_otp_limit_over_msg' : problemOf(reply) };
      }
      case 'confirmation': {
        const reply = await this.shop.resendVerificationMail({ email: pendingRequest.email });
        return reply.success
          ? { type: 'resent', message: reply.message }
          : { type: 'refused', message: problemOf(reply), isUnconfirmed: true };
      }
      case 'register': {
        const newsletter = wantsNewsletter(this.current(), pendingRequest.entry.newsletter);
        const reply = await this.customer.register({ ...pendingRequest.entry, newsletter });
        return reply.success
          ? { type: 'entered', outcome: 'registered' }
          : { type: 'refused', message: problemOf(reply) };
      }
      case 'sign-in': {
        const newsletter = wantsNewsletter(this.current(), pendingRequest.entry.newsletter);
        const { hasAcceptedTerms } = this.current().account;
        const reply = await this.customer.signIn({ ...pendingRequest.entry, newsletter, termsDate: !hasAcceptedTerms });
        return reply.success
          ? { type: 'entered', outcome: 'signed-in' }
          : { type: 'refused', message: problemOf(reply), isUnconfirmed: reply.statusCode === 5 };
      }
    }
  }

  private async check(email: string): Promise<CheckResult> {
    const reply = await this.shop.checkValidEmailOnly({ email });
    if (reply.success) {
      // Some shops only say that the account exists.
      const { termsDate, Newsletter, isFirstTime } = reply.data ?? {};
      return {
        is: 'known',
        account: {
          hasAcceptedTerms: !!termsDate,
          isSubscribed: String(Newsletter) === '1',
          isFirstTime: isFirstTime === 'Yes',
        },
      };
    }
    if (reply.errorCode === 4) return { is: 'unknown' };
    return reply.errorCode
      ? { is: 'blocked', message: reply.userStatus || problemOf(reply) }
      : { is: 'unanswered', message: problemOf(reply) };
  }
}

/**
 * Returns whether the older shop has added its mark to the address, and removes it. The router may have removed it
 * already.
 */
function takeMovedMark(): boolean {
  // Stored by the browser of a phone.
  const isKept = localStorage.getItem('isMigratedFromOld') !== null;
  localStorage.removeItem('isMigratedFromOld');
  if (isKept) return true;
  if (hasMovedMark(location.href)) history.replaceState(history.state, '', withoutMovedMark(location.href));
  else return performance.getEntriesByType('navigation').some(({ name }) => hasMovedMark(name));
  return true;
}
