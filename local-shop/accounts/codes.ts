import { randomBytes, randomInt } from 'node:crypto';
import type { Shop } from '../area';
import { digest } from './sessions';

export const codeTables = `
  create table if not exists codes (
    code text not null,
    purpose text not null,
    userId integer not null references users on delete cascade,
    detail text not null default '',
    expires integer not null,
    isUsed integer not null default 0
  );
  create index if not exists codesByCode on codes (code);
  create table if not exists tries (purpose text not null, email text not null, time integer not null);`;

const minute = 60_000;
/** How long mailed codes and links are valid, by purpose. */
const lifetimes = {
  signIn: 10 * minute,
  password: 60 * minute,
  verify: 72 * 60 * minute,
  email: 24 * 60 * minute,
  cancel: 24 * 60 * minute,
};
type Purpose = keyof typeof lifetimes;

export interface Code {
  readonly userId: number;
  readonly detail: string;
  readonly state: 'open' | 'expired' | 'used';
}

/** Creates a six-digit sign-in code. The customer's older codes stop working. */
export function newPasscode(shop: Shop, userId: string): string {
  const code = String(randomInt(1_000_000)).padStart(6, '0');
  shop.database.run(`delete from codes where purpose = 'signIn' and userId = ?`, userId);
  storeCode(shop, 'signIn', userId, `${userId} ${code}`, '');
  return code;
}

/** Checks a typed code. Each code works only once. */
export const usePasscode = (shop: Shop, userId: string, code: string): boolean =>
  useKey(shop, 'signIn', `${userId} ${code.trim()}`)?.state === 'open';

/** Creates the key for a mailed link. */
export function newKey(shop: Shop, purpose: Exclude<Purpose, 'signIn'>, userId: string, detail = ''): string {
  const key = randomBytes(24).toString('base64url');
  storeCode(shop, purpose, userId, key, detail);
  return key;
}

/** Looks up a key and marks it as used. The returned state is the one before this use. */
export function useKey(shop: Shop, purpose: Purpose, key: string): Code | undefined {
  const code = findKey(shop, purpose, key);
  if (code) shop.database.run('update codes set isUsed = 1 where code = ?', digest(key));
  return code;
}

/**
 * Ends all mailed links and codes of a customer, and the codes that open their sessions in other windows. Called when
 * the password or the email address changes, because somebody else may have requested or read them.
 */
export function endKeys({ database }: Shop, userId: string): void {
  database.run('update codes set isUsed = 1 where userId = ?', userId);
  database.run('delete from handovers where session in (select token from sessions where userId = ?)', userId);
}

export function findKey({ database, now }: Shop, purpose: Purpose, key: string): Code | undefined {
  const row = database.get<{ userId: number; detail: string; expires: number; isUsed: number }>(
    'select * from codes where code = ? and purpose = ?',
    ...[digest(key), purpose],
  );
  if (!row) return undefined;
  const state = row.isUsed ? 'used' : row.expires <= now().getTime() ? 'expired' : 'open';
  return { userId: row.userId, detail: row.detail, state };
}

function storeCode({ database, now }: Shop, purpose: Purpose, userId: string, secret: string, detail: string): void {
  database.run(
    'insert into codes (code, purpose, userId, detail, expires) values (?, ?, ?, ?, ?)',
    ...[digest(secret), purpose, userId, detail, now().getTime() + lifetimes[purpose]],
  );
}

/**
 * Allowed failed sign-ins and requested mails per email address in ten minutes. Mailed codes are counted apart from
 * passwords, so that customers who have forgotten their password can still sign in by code.
 */
const limits = { password: 5, code: 5, mail: 3 };

/** Records an attempt for the email address. Returns false if the limit is reached; such an attempt isn't counted. */
export function recordAttempt({ database, now }: Shop, purpose: keyof typeof limits, email: string): boolean {
  const time = now().getTime();
  database.run('delete from tries where time <= ?', time - 10 * minute);
  const { count } = database.get<{ count: number }>(
    'select count(*) count from tries where purpose = ? and email = ?',
    ...[purpose, email],
  )!;
  if (count >= limits[purpose]) return false;
  database.run('insert into tries values (?, ?, ?)', purpose, email, time);
  return true;
}

/** Resets the failed sign-ins after a successful one, or after a new password. */
export function resetAttempts({ database }: Shop, email: string): void {
  database.run(`delete from tries where purpose != 'mail' and email = ?`, email);
}
