type AnalyticsPage = { dataLayer?: Record<string, unknown>[] };

/** Notes something for the shop's analytics. It is data only: whether anything reads it is the shop's choice. */
export function noteEvent(event: Readonly<Record<string, unknown>>): void {
  ((window as AnalyticsPage).dataLayer ??= []).push({ ...event, custom_event_id: Date.now() * 1000 });
}
