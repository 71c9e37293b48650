import type { FastifyInstance } from 'fastify';
import type { Shop } from '../area';

/**
 * The shop's website, for links in mails and on phones. It leads to the pages of the program that was started with the
 * shop.
 */
export function site(server: FastifyInstance, shop: Shop): void {
  server.get('/site/*', async ({ url }, reply) => {
    if (shop.program) return reply.redirect(`${new URL(shop.program).origin}/#${url.slice('/site'.length)}`);
    return reply.type('text/plain').send('Please start the program, then open this link again.');
  });
}
