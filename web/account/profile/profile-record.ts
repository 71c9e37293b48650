import type { UserProfile } from '#web/api/records/account';
import { readDay, writeDay } from '#web/core/controls/typed-date';
import { EnvironmentConfig } from '#web/core/edition/environment';
import { dateLocale } from '#web/core/edition/globals';

/** The day of "1990-05-17 00:00:00", as the edition's country writes it; empty where the shop knows none. */
export function shownDay(time = ''): string {
  const day = readDay(time.slice(0, 10));
  return day ? writeDay(day, dateLocale) : '';
}

/** Whether the customer's things are still in the older shop of the fourth brand. */
export const isMovingHere = (profile: UserProfile | undefined): boolean =>
  profile?.migrated === 'No' && EnvironmentConfig.oemCode.startsWith('DV-');

/** The text that was given, if any: older accounts have these words where there was none. */
export const givenText = (text: string | undefined): string =>
  text === undefined || ['null', 'undefined'].includes(text) ? '' : text;

export const nameOf = (profile: UserProfile | undefined): string =>
  `${givenText(profile?.FirstName)} ${givenText(profile?.LastName)}`.trim();
