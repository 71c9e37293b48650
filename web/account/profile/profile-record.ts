import type { UserProfile } from '#web/api/records/account';
import { readDay, writeDay } from '#web/core/controls/typed-date';
import { EnvironmentConfig } from '#web/core/edition/environment';
import { dateLocale } from '#web/core/edition/globals';

/** Formats the day of "1990-05-17 00:00:00" for the edition's country. Empty if the shop doesn't know it. */
export function shownDay(time = ''): string {
  const day = readDay(time.slice(0, 10));
  return day ? writeDay(day, dateLocale) : '';
}

/** Whether the customer's data are still in the older shop, which only the "DV" editions have. */
export const isMovingHere = (profile: UserProfile | undefined): boolean =>
  profile?.migrated === 'No' && EnvironmentConfig.oemCode.startsWith('DV-');

/**
 * Returns the text, if there is one. Older accounts contain the words "null" or "undefined" instead of missing texts.
 */
export const givenText = (text: string | undefined): string =>
  text === undefined || ['null', 'undefined'].includes(text) ? '' : text;

export const fullNameOf = (profile: UserProfile | undefined): string =>
  `${givenText(profile?.FirstName)} ${givenText(profile?.LastName)}`.trim();
