import type { UserProfile } from '#web/api/records/account';
import { EnvironmentConfig } from '#web/core/edition/environment';

/** "17.05.1990" of "1990-05-17 00:00:00"; empty where the shop knows none. */
export function dayOf(time: string | undefined): string {
  const day = /^(\d{4})-(\d\d)-(\d\d)/.exec(time ?? '');
  return day && day[1] !== '0000' ? `${day[3]}.${day[2]}.${day[1]}` : '';
}

export const birthdayOf = (profile: UserProfile | undefined): string => dayOf(profile?.Dateofbirth);

/** Whether the customer's things are still in the older shop of the fourth brand. */
export const isMovingHere = (profile: UserProfile | undefined): boolean =>
  profile?.migrated === 'No' && EnvironmentConfig.oemCode.startsWith('DV-');

/** Older accounts have these words where nothing was given. */
export const given = (text: string | undefined): string =>
  text === undefined || ['null', 'undefined'].includes(text) ? '' : text;

export const nameOf = (profile: UserProfile | undefined): string =>
  `${given(profile?.FirstName)} ${given(profile?.LastName)}`.trim();
