import { DateFormat } from '#editions/dates';
import type { UserProfile } from '#web/api/records/account';
import { EnvironmentConfig } from '#web/core/edition/environment';
import { dateLocale } from '#web/core/edition/globals';

/** "17.05.1990" of "1990-05-17 00:00:00"; empty where the shop knows none. */
function dayOf(time: string | undefined): string {
  const day = /^(\d{4})-(\d\d)-(\d\d)/.exec(time ?? '');
  return day && day[1] !== '0000' ? `${day[3]}.${day[2]}.${day[1]}` : '';
}

/** The day of a time, as the edition's country writes it. */
export function shownDay(time: string | undefined): string {
  const style = { day: '2-digit', month: '2-digit', year: 'numeric' } as const;
  return dayOf(time) && new DateFormat(dateLocale, style).format(new Date(`${time!.slice(0, 10)}T12:00`));
}

export const birthdayOf = (profile: UserProfile | undefined): string => dayOf(profile?.Dateofbirth);

/** Whether the customer's things are still in the older shop of the fourth brand. */
export const isMovingHere = (profile: UserProfile | undefined): boolean =>
  profile?.migrated === 'No' && EnvironmentConfig.oemCode.startsWith('DV-');

/** The text that was given, if any: older accounts have these words where there was none. */
export const givenText = (text: string | undefined): string =>
  text === undefined || ['null', 'undefined'].includes(text) ? '' : text;

export const nameOf = (profile: UserProfile | undefined): string =>
  `${givenText(profile?.FirstName)} ${givenText(profile?.LastName)}`.trim();
