/*
 * Subscribes email addresses to the newsletter and removes them again. Customers change their own
 * address at once, while any other address first gets a mail with a link. The key in that link is
 * stored with the address in `subscribers`, so whoever opens the link needs no account. Opening it
 * sets the state of that row and brings the `newsletter` column of a user with the same address
 * into line.
 */
import type { FastifyInstance } from 'fastify';
import { readEmail } from '../accounts/account';
import { recordAttempt } from '../accounts/codes';
import type { Area, Shop } from '../area';
import { sendMail } from '../mail/mails';
import { message } from '../store/texts';

export const newsletterTables = `
  create table if not exists subscribers (
    email text primary key,
    key text not null unique,
    state text not null default 'asked' check (state in ('asked', 'confirmed', 'left')),
    reason text not null default ''
  );`;

export const newsletter: Area = {
  'user/newsletter': {
    token: 'either',
    handle({ data, language, user }, shop) {
      const email = readEmail(data, 'email', language);
      // Customers don't have to confirm the address of their own account.
      const isOwn = user && user.kind !== 'Guest' && user.email === email;
      if (data.word('type', ['subscribe', 'unsubscribe'], 'subscribe') === 'unsubscribe') {
        const reason = data.text('reason', '').slice(0, 500);
        // An own address sends no mail, so it doesn't count as an attempt. The check comes before
        // `keyOf`, so that a refused request stores neither a row nor a reason.
        if (!isOwn && !recordAttempt(shop, 'mail', email))
          return { success: false, message: message(language, 'tooManyTries') };
        const key = keyOf(shop, email, reason);
        if (isOwn) {
          unsubscribe(shop, key);
          return { message: message(language, 'unsubscribed') };
        }
        // Until the link is opened, an address that was already in the table keeps its state; only
        // its reason has changed.
        sendMail(shop, {
          recipient: email,
          subject: message(language, 'unsubscribeSubject'),
          text: message(language, 'unsubscribeText'),
          link: `/app/newsletter-left?code=${key}`,
          language,
        });
        return { message: message(language, 'unsubscribeAsked') };
      }
      if (isOwn) {
        shop.database.run('update users set newsletter = 1 where id = ?', user.id);
        return { message: message(language, 'saved') };
      }
      if (!recordAttempt(shop, 'mail', email)) return { success: false, message: message(language, 'tooManyTries') };
      const key = crypto.randomUUID();
      // The insert names no state, so `excluded.state` is the column's default, 'asked'. A
      // repeated request therefore takes even a 'confirmed' address back to 'asked' and replaces
      // its key, after which links from earlier mails match no row.
      shop.database.run(
        'insert into subscribers (email, key) values (?, ?) on conflict (email) do update set key = excluded.key, state = excluded.state',
        ...[email, key],
      );
      sendMail(shop, {
        recipient: email,
        subject: message(language, 'newsletterSubject'),
        text: message(language, 'newsletterText'),
        link: `/newsletter/${key}`,
        language,
      });
      return { message: message(language, 'newsletterAsked') };
    },
  },
  /** Unsubscribes by a mailed link. The request has the fields of the link. */
  'user/unsubscribeedmemail': {
    token: 'default',
    handle({ data, language }, shop) {
      const isKnown = unsubscribe(shop, data.text('code', ''));
      return { success: isKnown, message: message(language, isKnown ? 'unsubscribed' : 'unsubscribeLinkOld') };
    },
  },
};

/** Returns the key with which the owner of an email address can unsubscribe, and stores the reason. */
function keyOf({ database }: Shop, email: string, reason: string): string {
  // An unknown address gets a row that is already 'left'. For a known one only the reason changes:
  // its key stays, so links mailed earlier keep working.
  database.run(
    `insert into subscribers (email, key, state, reason) values (?, ?, 'left', ?)
     on conflict (email) do update set reason = excluded.reason`,
    ...[email, crypto.randomUUID(), reason],
  );
  // The key has to be read back, because on a conflict the new random one was dropped. The row
  // surely exists after the statement above.
  return database.get<{ key: string }>('select key from subscribers where email = ?', email)!.key;
}

/** Unsubscribes the owner of a key. Returns false if the key is unknown. */
function unsubscribe({ database }: Shop, key: string): boolean {
  // SQLite also counts rows that already had the new value, so opening the link a second time
  // still returns true.
  const { changes } = database.run("update subscribers set state = 'left' where key = ?", key);
  // With an unknown key the inner select gives null, which equals no email, so no user is changed.
  database.run('update users set newsletter = 0 where email = (select email from subscribers where key = ?)', key);
  return changes > 0;
}

/** The page behind the link in the confirmation mail. */
export async function newsletterPage(server: FastifyInstance, { shop }: { shop: Shop }): Promise<void> {
  server.get<{ Params: { key: string } }>('/newsletter/:key', async ({ params }, reply) => {
    const { key } = params;
    const { changes } = shop.database.run("update subscribers set state = 'confirmed' where key = ?", key);
    shop.database.run(
      'update users set newsletter = 1 where email = (select email from subscribers where key = ?)',
      key,
    );
    if (changes) return reply.redirect('/site/app/newsletter-confirmed');
    return reply.type('text/plain').send('This link no longer holds.');
  });
}
