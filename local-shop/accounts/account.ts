import type { Shop, User } from '../area';
import { type Fields, type Json, Refusal, yes } from '../fields';
import { message } from '../store/texts';

export interface Account {
  readonly id: number;
  readonly oemCode: string;
  readonly kind: User['kind'];
  readonly email: string;
  /** Empty if the customer has no password. */
  readonly password: string;
  readonly status: 'Active' | 'Unconfirmed' | 'Blocked';
  readonly hasAcceptedTerms: number;
  readonly newsletter: number;
  readonly isDesigner: number;
  readonly newsletterSince: string;
  /** "No": the customer's projects and photos are still in the old shop. */
  readonly migrated: 'Yes' | 'No';
  /** The largest number of photos in the library. */
  readonly allowedPhotos: number;
  /** JSON of the customer's profile fields. */
  readonly profile: string;
  readonly created: string;
}

export const accountOf = ({ database }: Shop, id: string | number): Account =>
  database.get<Account>('select * from users where id = ?', id)!;

/**
 * Finds a customer's account by email address. Guests are skipped, because they may enter any address, even somebody
 * else's.
 */
export const accountWith = ({ database }: Shop, email: string): Account | undefined =>
  database.get<Account>(`select * from users where email = ? and kind != 'Guest'`, email);

export const isEmail = (text: string): boolean => /^[^\s@]+@[^\s@.]+(\.[^\s@.]+)+$/.test(text);

/** Reads an email address and converts it to the form in which accounts store it. */
export function readEmail(data: Fields, name: string, language: string): string {
  const email = data.filled(name).toLowerCase();
  if (!isEmail(email)) throw new Refusal(message(language, 'emailInvalid'));
  return email;
}

export const profileOf = ({ profile }: Account): Json => JSON.parse(profile) as Json;

export function updateAccount({ database }: Shop, id: string | number, values: Partial<Omit<Account, 'id'>>): void {
  if (Object.keys(values).length) database.update('users', Number(id), values);
}

/** The customer's record that the program keeps while they are signed in. */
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
 * Moves everything that a guest has created to an account. This covers every table with a `userId` column. If both have
 * the same entry, the account's entry stays. Of the default addresses, the guest's stay, because they are the ones that
 * the customer has just entered. Phones that upload photos for the guest continue for the account.
 */
export function moveGuestData({ database }: Shop, guest: User, accountId: string | number): void {
  if (guest.kind !== 'Guest' || guest.id === String(accountId)) return;
  const tables = database.all<{ name: string }>(
    `select tables.name from sqlite_master tables join pragma_table_info(tables.name) columns
     where tables.type = 'table' and columns.name = 'userId' and tables.name not in ('sessions', 'codes')`,
  );
  for (const column of ['isShipping', 'isBilling'])
    if (database.get(`select 1 from addresses where userId = ? and ${column}`, guest.id))
      database.run(`update addresses set ${column} = 0 where userId = ?`, accountId);
  database.run(`update sessions set userId = ? where userId = ? and album != ''`, accountId, guest.id);
  for (const { name } of tables)
    database.run(`update or ignore "${name}" set userId = ? where userId = ?`, accountId, guest.id);
}
