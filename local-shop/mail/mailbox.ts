import type { FastifyInstance } from 'fastify';
import type { Shop } from '../area';
import { escaped, plainPage } from '../html';
import { message } from '../store/texts';
import type { Mail } from './mails';

/** The page with all mails of the shop, newest first. "?to=" limits it to one customer's mails. */
export async function mailbox(server: FastifyInstance, { shop }: { shop: Shop }): Promise<void> {
  server.get<{ Querystring: { to?: string } }>('/mail', async ({ query }, reply) => {
    const mails = shop.database.all<Mail & { sent: string }>(
      `select * from mails where recipient = ? or ? = '' order by id desc limit 200`,
      ...[query.to?.toLowerCase() ?? '', query.to ?? ''],
    );
    return reply.type('text/html').header('cache-control', 'no-store').send(page(mails, shop.url));
  });
}

const page = (mails: readonly (Mail & { sent: string })[], shop: string): string =>
  plainPage(
    'Mailbox',
    `      body { max-width: 44rem; }
      article { padding: 1.25rem 0; border-top: 1px solid #dfe3e0; }
      header { display: flex; justify-content: space-between; gap: 1rem; font-size: 0.875rem; color: #5c6660; }
      header a { color: inherit; }
      h2 { font-size: 1.15rem; margin: 0.25rem 0; }
      p { margin: 0.25rem 0 0.75rem; max-width: 34rem; }
      .open { display: inline-block; padding: 0.5rem 1rem; border-radius: 10px; background: #23484f; color: #fff; text-decoration: none; }
      .open:hover { background: #16333a; }
      a:focus-visible { outline: 2px solid #1f6feb; outline-offset: 2px; }`,
    mails.map((mail) => entry(mail, shop)).join('\n') ||
      '<p>Nothing has arrived yet. Codes, links and confirmations of the shop appear here.</p>',
  );

function entry({ recipient, subject, text, link, language, sent }: Mail & { sent: string }, shop: string): string {
  const time = new Date(sent).toLocaleString('en-GB', { dateStyle: 'medium', timeStyle: 'short' });
  const button =
    link &&
    `<a class="open" href="${escaped(link.includes('/app/') ? `${shop}/site${link}` : shop + link)}">${message(language, 'openLink')}</a>`;
  return `<article lang="${escaped(language)}">
      <header>
        <a href="?to=${encodeURIComponent(recipient)}">${escaped(recipient)}</a>
        <time datetime="${escaped(sent)}">${time}</time>
      </header>
      <h2>${escaped(subject)}</h2>
      <p>${escaped(text)}</p>
      ${button}
    </article>`;
}
