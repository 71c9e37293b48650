import { createHash, randomBytes } from 'node:crypto';
import type { Shop, User } from '../area';

export const sessionTables = `
  create table if not exists users (
    id integer primary key autoincrement,
    oemCode text not null,
    kind text not null,
    email text not null default '',
    password text not null default '',
    created text not null
  );
  create table if not exists sessions (
    token text primary key,
    userId integer not null references users on delete cascade,
    created text not null
  );`;

/** Tokens and codes are kept as digests: a copied database opens no account. */
export const digest = (secret: string): string => createHash('sha256').update(secret).digest('hex');

/** A new token for the customer. */
export function openSession(shop: Shop, userId: string): string {
  const token = randomBytes(66).toString('base64');
  const { database, now } = shop;
  database.run('insert into sessions values (?, ?, ?)', digest(token), userId, now().toISOString());
  return token;
}

export function userOf(shop: Shop, token: string): User | undefined {
  const user = shop.database.get<User & { id: number }>(
    'select id, kind, email, oemCode from users where id = (select userId from sessions where token = ?)',
    digest(token),
  );
  return user && { ...user, id: String(user.id) };
}
