import type { Shop, User } from '../area';
import { type Fields, type Json, Refusal, yes } from '../fields';
import { message } from '../store/texts';

/** A customer's row. */
export interface Account {
  readonly id: number;
  readonly oemCode: string;
  readonly kind: User['kind'];
  readonly email: string;
  /** Empty while the customer has none. */
  readonly password: string;
  readonly status: 'Active' | 'Unconfirmed' | 'Blocked';
  readonly hasAcceptedTerms: number;
  readonly newsletter: number;
  readonly isDesigner: number;
  readonly newsletterSince: string;
  /** "No": what the customer made in the older shop is still there. */
  readonly migrated: 'Yes' | 'No';
  /** The largest number of photos in the library. */
  readonly allowedPhotos: number;
  /** JSON of what the customer tells about themselves. */
  readonly profile: string;
  readonly created: string;
}

export const accountOf = ({ database }: Shop, id: string | number): Account =>
  database.get<Account>('select * from users where id = ?', id)!;

/** The account with that address. Guests may name any address, but it doesn't make it theirs. */
export const accountWith = ({ database }: Shop, email: string): Account | undefined =>
  database.get<Account>(`select * from users where email = ? and kind != 'Guest'`, email);

export const isEmail = (text: string): boolean => /^[^\s@]+@[^\s@.]+(\.[^\s@.]+)+$/.test(text);

/** An address as it was typed, in the form that accounts have it. */
export function readEmail(data: Fields, name: string, language: string): string {
  const email = data.filled(name).toLowerCase();
  if (!isEmail(email)) throw new Refusal(message(language, 'emailInvalid'));
  return email;
}

export const profileOf = ({ profile }: Account): Json => JSON.parse(profile) as Json;

export function change({ database }: Shop, id: string | number, values: Partial<Omit<Account, 'id'>>): void {
  if (Object.keys(values).length) database.update('users', Number(id), values);
}

/** The customer as the program keeps them while they are signed in. */
export function signedInRecord(account: Account, language: string) {
  const { FirstName = '', LastName = '' } = profileOf(account);
  return {
    FirstName,
    LastName,
    Email: account.email,
    Username: account.email,
    isDesigner: yes(account.isDesigner),
    userLoginKey: String(account.id),
    Newsletter: String(account.newsletter),
    langCode: language,
    user_type: account.kind,
    userNumber: String(account.id),
    userId: String(account.id),
    universalID: String(account.id),
    isPassword: yes(account.password),
  };
}

/**
 * Gives the account what a guest has made: every table that belongs to customers has a column `userId`. Where both have
 * the same, the account's stays.
 */
export function takeOver({ database }: Shop, guest: User, accountId: string | number): void {
  if (guest.kind !== 'Guest' || guest.id === String(accountId)) return;
  const tables = database.all<{ name: string }>(
    `select tables.name from sqlite_master tables join pragma_table_info(tables.name) columns
     where tables.type = 'table' and columns.name = 'userId' and tables.name not in ('sessions', 'codes')`,
  );
  for (const { name } of tables)
    database.run(`update or ignore "${name}" set userId = ? where userId = ?`, accountId, guest.id);
}
