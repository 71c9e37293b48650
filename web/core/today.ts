import { signal } from '@angular/core';

const now = signal(new Date(), { equal: (one, other) => one.toDateString() === other.toDateString() });

/** The current day. Dates that depend on it stay right after midnight, and after the computer has slept. */
export const today = now.asReadonly();

const renew = (): void => now.set(new Date());
setInterval(renew, 10_000);
// Timers may be late after the computer has slept.
globalThis.addEventListener?.('focus', renew);

/** Today's date in the names of projects that are made of chosen photos, for example "05.03.2027". */
export const dateForName = (): string =>
  new Date().toLocaleDateString('de', { day: '2-digit', month: '2-digit', year: 'numeric' });

/** Reads a day of the shop ("YYYY-MM-DD") as the end of that day in the customer's time zone. */
export function endOfDay(day: string): Date {
  const [year = NaN, month = NaN, date = NaN] = day.split(/\D/).map(Number);
  return new Date(year, month - 1, date, 23, 59, 59);
}
