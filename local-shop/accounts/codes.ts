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
/** What a mailed code or link is for, and how long it holds. */
const lifetimes = { signIn: 10 * minute, password: 60 * minute, verify: 72 * 60 * minute, email: 24 * 60 * minute };
type Purpose = keyof typeof lifetimes;

export interface Code {
  readonly userId: number;
  readonly detail: string;
  readonly state: 'open' | 'expired' | 'used';
}

/** Six digits to type. The customer's older codes stop working. */
export function newPasscode(shop: Shop, userId: string): string {
  const code = String(randomInt(1_000_000)).padStart(6, '0');
  shop.database.run(`delete from codes where purpose = 'signIn' and userId = ?`, userId);
  keep(shop, 'signIn', userId, `${userId} ${code}`, '');
  return code;
}

/** Whether the typed digits are the customer's code; they work once. */
export const usePasscode = (shop: Shop, userId: string, code: string): boolean =>
  useKey(shop, 'signIn', `${userId} ${code.trim()}`)?.state === 'open';

/** The key of a mailed link. */
export function newKey(shop: Shop, purpose: Exclude<Purpose, 'signIn'>, userId: string, detail = ''): string {
  const key = randomBytes(24).toString('base64url');
  keep(shop, purpose, userId, key, detail);
  return key;
}

/** What the key stands for, and whether it still held. It doesn't from now on. */
export function useKey(shop: Shop, purpose: Purpose, key: string): Code | undefined {
  const code = findKey(shop, purpose, key);
  if (code) shop.database.run('update codes set isUsed = 1 where code = ?', digest(key));
  return code;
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

function keep({ database, now }: Shop, purpose: Purpose, userId: string, secret: string, detail: string): void {
  database.run(
    'insert into codes (code, purpose, userId, detail, expires) values (?, ?, ?, ?, ?)',
    ...[digest(secret), purpose, userId, detail, now().getTime() + lifetimes[purpose]],
  );
}

/** Wrong passwords and asked-for mails in ten minutes. */
const limits = { password: 5, mail: 3 };

/** Notes a try for that address; false when there were too many, which doesn't count as one. */
export function mayTry({ database, now }: Shop, purpose: keyof typeof limits, email: string): boolean {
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

/** The right password makes up for the wrong ones before it. */
export function forgetTries({ database }: Shop, email: string): void {
  database.run(`delete from tries where purpose = 'password' and email = ?`, email);
}
