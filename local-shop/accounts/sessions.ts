import { createHash, randomBytes } from 'node:crypto';
import type { Shop, User } from '../area';
import { daysBefore, timeText } from '../dates';

export const sessionTables = `
  create table if not exists users (
    id integer primary key autoincrement,
    oemCode text not null,
    kind text not null check (kind in ('Guest', 'Nonverified', 'Normal')),
    email text not null default '',
    password text not null default '',
    status text not null default 'Active' check (status in ('Active', 'Unconfirmed', 'Blocked')),
    hasAcceptedTerms integer not null default 0,
    newsletter integer not null default 0,
    isDesigner integer not null default 0,
    newsletterSince text not null default '',
    migrated text not null default 'Yes',
    allowedPhotos integer not null default 25000,
    profile text not null default '{}',
    created text not null
  );
  create unique index if not exists accounts on users (email) where kind != 'Guest';
  create trigger if not exists newsletterBegins after update of newsletter on users when new.newsletter > old.newsletter
    begin update users set newsletterSince = datetime('now', 'localtime') where id = new.id; end;
  create table if not exists sessions (
    token text primary key,
    userId integer not null references users on delete cascade,
    created text not null,
    album text not null default ''
  );
  create table if not exists handovers (
    code text primary key,
    session text not null references sessions on delete cascade
  );`;

/** Tokens and codes are stored as digests, so that a copy of the database doesn't give access to accounts. */
export const digest = (secret: string): string => createHash('sha256').update(secret).digest('hex');

const sessionDays = 90;

/** Opens a session and returns its token. With `album`, the token only allows uploads to that album. */
export function openSession({ database, now }: Shop, userId: string, album = ''): string {
  const token = randomBytes(66).toString('base64');
  database.insert('sessions', { token: digest(token), userId, created: timeText(now()), album });
  return token;
}

/** Ends every session of the customer, except the one with that token. */
export function endSessions({ database }: Shop, userId: string, token = ''): void {
  database.run('delete from sessions where userId = ? and token != ?', userId, digest(token));
}

export function closeSession({ database }: Shop, token: string): void {
  database.run('delete from sessions where token = ?', digest(token));
}

export function userOf(shop: Shop, token: string): User | undefined {
  const session = sessionOf(shop, digest(token));
  const user =
    session &&
    shop.database.get<User & { id: number }>(
      "select id, kind, email, oemCode from users where status != 'Blocked' and id = ?",
      session.userId,
    );
  return user && { ...user, id: String(user.id), ...(session.album && { uploadsOnlyTo: session.album }) };
}

/** Finds a session by the digest of its token, unless it has expired. */
function sessionOf({ database, now }: Shop, session: string): { userId: number; album: string } | undefined {
  const oldest = daysBefore(now(), sessionDays);
  return database.get('select userId, album from sessions where token = ? and created > ?', session, timeText(oldest));
}

/**
 * Creates a code that signs the customer in to another window or editor. It can be used repeatedly while the session
 * lasts.
 */
export function handOver({ database }: Shop, token: string): string {
  const code = randomBytes(24).toString('base64url');
  database.run('insert into handovers values (?, ?)', digest(code), digest(token));
  return code;
}

/** The customer to whose session the code belongs. */
export function userOfCode(shop: Shop, code: string): number | undefined {
  const handover = shop.database.get<{ session: string }>('select session from handovers where code = ?', digest(code));
  return handover && sessionOf(shop, handover.session)?.userId;
}
