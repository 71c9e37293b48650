import type { UserInfo } from '#web/api/session/user-info';
import { noteEvent } from '#web/core/analytics';
import type { SignInOutcome } from '#web/core/doors';

/** Notes a sign-in or a registration for the shop's analytics. */
export function noteEntry(outcome: SignInOutcome, user: UserInfo | null): void {
  const event =
    outcome === 'registered'
      ? { event: 'registration', userId: user?.userId }
      : { category: 'Customer', action: 'Logged In', event: 'loggedIn', traits: {}, userId: user?.UUID };
  void noteEvent(event);
}
