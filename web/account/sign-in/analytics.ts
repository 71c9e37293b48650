import type { UserInfo } from '#web/api/session/user-info';
import type { SignInOutcome } from '#web/core/doors';

type AnalyticsPage = { dataLayer?: Record<string, unknown>[] };

/** Notes something for the shop's analytics. It is data only: whether anything reads it is the shop's choice. */
export function noteEvent(event: Readonly<Record<string, unknown>>): void {
  ((window as AnalyticsPage).dataLayer ??= []).push({ ...event, custom_event_id: Date.now() * 1000 });
}

/** Notes that somebody came in. */
export function noteEntry(outcome: SignInOutcome, user: UserInfo | null): void {
  if (window.phoneShell) return;
  const event =
    outcome === 'registered'
      ? { event: 'registration', userId: user?.userId }
      : { category: 'Customer', action: 'Logged In', event: 'loggedIn', traits: {}, userId: user?.UUID };
  noteEvent(event);
}
