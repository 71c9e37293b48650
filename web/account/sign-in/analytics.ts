import type { UserInfo } from '#web/api/session/user-info';
import type { SignInOutcome } from '#web/core/doors';

type AnalyticsPage = { dataLayer?: Record<string, unknown>[] };

/** Notes for the shop's analytics that somebody came in. They are data only: whether anything reads them is the shop's choice. */
export function noteEntry(outcome: SignInOutcome, user: UserInfo | null): void {
  if (window.phoneShell) return;
  const event =
    outcome === 'registered'
      ? { event: 'registration', userId: user?.userId }
      : { category: 'Customer', action: 'Logged In', event: 'loggedIn', traits: {}, userId: user?.UUID };
  ((window as AnalyticsPage).dataLayer ??= []).push({ ...event, custom_event_id: Date.now() * 1000 });
}
