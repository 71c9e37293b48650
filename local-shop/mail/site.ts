import type { FastifyInstance } from 'fastify';

/**
 * The shop's website, for links in mails and for phones. Its pages are the program's own, which has another address at
 * each start: the last one that asked the shop for anything is taken.
 */
export function site(server: FastifyInstance): void {
  let program = '';
  server.addHook('onRequest', async ({ headers: { origin } }) => {
    if (origin && /^http:\/\/(127\.0\.0\.1|localhost)(:\d+)?$/.test(origin)) program = origin;
  });

  server.get('/site/*', async ({ url }, reply) => {
    if (program) return reply.redirect(`${program}/#${url.slice('/site'.length)}`);
    return reply.type('text/plain').send('Please start the program, then open this link again.');
  });
}
