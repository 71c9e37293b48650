import Fastify, { type FastifyError } from 'fastify';
import { mkdirSync } from 'node:fs';
import { setTimeout } from 'node:timers/promises';
import { oldShopPages } from './accounts/old-shop';
import type { Shop } from './area';
import { tables } from './areas';
import { backend } from './backend';
import { content } from './content/content';
import { welcomeCustomers } from './demo/customers';
import { Refusal } from './fields';
import { mailbox } from './mail/mailbox';
import { site } from './mail/site';
import { outsideServices } from './outside/outside';
import { paymentPages } from './payment/pages';
import { newsletterPage } from './service/newsletter';
import { Database } from './storage/database';
import { DataFiles } from './storage/files';
import { prepareTables } from './storage/tables';
import { store } from './store/store';
import { inSwissGerman } from './swiss-german';
import type { Trouble } from './trouble';

export interface ShopOptions {
  /** The folder in which customers' data stay. Without it they last as long as the shop. */
  readonly data?: string;
  /** Begins with demo customers and what they have. When missing, only a shop that keeps its data does. */
  readonly demo?: boolean;
  /** Where the demo customers have bought, in its currency. */
  readonly edition?: string;
  /** A free port when missing. */
  readonly port?: number;
  /** Lets every answer wait, to see the program on a slow line. */
  readonly delayMs?: number;
  /** Asked at each operation, by its path, what shall go wrong with it. */
  readonly trouble?: (path: string) => Trouble | undefined;
  readonly now?: () => Date;
  /** The ways to pay. "Stripe", "Paygate" and "PayPal" are there as well; PayPal shows only without "Adyen". */
  readonly paymentOptions?: string;
}

/** Starts the shop on this machine: everything that the program asks of the outside world. */
export async function startShop(options: ShopOptions = {}): Promise<Shop> {
  const { data, demo = !!data, port = 0, delayMs = 0, trouble, now = () => new Date() } = options;
  const { paymentOptions = 'Adyen,Invoice,Prepayment,In-Shop' } = options;
  if (data) mkdirSync(data, { recursive: true });
  const database = await Database.open(data);
  const files = new DataFiles(data);
  prepareTables(database, tables.join('\n'));

  const server = Fastify({ routerOptions: { maxParamLength: 2000 } });
  const shop: Shop & { url: string } = {
    url: '',
    program: '',
    database,
    files,
    now,
    languages: new Map(),
    paymentOptions,
    async close() {
      await server.close();
      database.close();
      await files.close();
    },
  };

  server.setErrorHandler((error: FastifyError | Refusal, _request, reply) => {
    if (error instanceof Refusal) return reply.send({ success: false, message: error.message, ...error.extra });
    const status = error.statusCode ?? 500;
    if (status >= 500) console.error(error);
    // What went wrong inside is for the log; the customer's own mistakes are told.
    const message = status < 500 ? error.message : 'The shop could not answer. Please try again.';
    return reply.status(status).send({ success: false, message });
  });
  // A website could give this machine's address a name of its own, and read the mailbox.
  server.addHook('onRequest', async ({ hostname }, reply) => {
    if (!['127.0.0.1', 'localhost'].includes(hostname)) return reply.code(421).send();
  });
  server.addHook('onSend', async ({ url, body }, _reply, payload) => inSwissGerman(payload, url, body));
  if (delayMs) server.addHook('onRequest', async () => setTimeout(delayMs));
  const sign = `/running/${crypto.randomUUID()}`;
  server.get(sign, async () => 'yes');
  site(server, shop);
  await server.register(backend, { prefix: '/backend', shop, trouble });
  await server.register(store, { shop });
  await server.register(paymentPages, { prefix: '/payment', shop });
  await server.register(content, { prefix: '/content' });
  await server.register(mailbox, { shop });
  await server.register(oldShopPages, { shop });
  await server.register(newsletterPage, { shop });
  await server.register(outsideServices, { prefix: '/outside' });

  if (demo && !database.get('select id from users')) await welcomeCustomers(shop, options.edition);
  shop.url = await server.listen({ host: '127.0.0.1', port });
  database.announce(shop.url + sign);
  return shop;
}
