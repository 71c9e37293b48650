import Fastify, { type FastifyError } from 'fastify';
import { mkdirSync } from 'node:fs';
import { setTimeout } from 'node:timers/promises';
import { oldShopPages } from './accounts/old-shop';
import type { Shop } from './area';
import { tables } from './areas';
import { backend } from './backend';
import { content } from './content/content';
import { createDemoCustomers } from './demo/customers';
import { Refusal } from './fields';
import { mailbox } from './mail/mailbox';
import { site } from './mail/site';
import { cancellationPage } from './orders/cancel';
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
  /** Folder for the customers' data. Without a folder, the data last until the shop closes. */
  readonly data?: string;
  /** Starts with demo customers and their data. Defaults to true if `data` is set. */
  readonly demo?: boolean;
  /** Edition of the demo customers, which determines the currency of their orders. */
  readonly edition?: string;
  /** Defaults to a free port. */
  readonly port?: number;
  /** Delays every answer, to test the program with a slow connection. */
  readonly delayMs?: number;
  /** Returns the failure to simulate for an operation, given its path. */
  readonly trouble?: (path: string) => Trouble | undefined;
  readonly now?: () => Date;
  /**
   * Comma-separated payment methods. "Stripe", "Paygate" and "PayPal" are also available; PayPal is only shown without
   * "Adyen".
   */
  readonly paymentOptions?: string;
}

/** Starts the local shop, which replaces all external services of the program. */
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
    // Internal errors are only logged. Errors in the request are reported to the customer.
    const message = status < 500 ? error.message : 'The shop could not answer. Please try again.';
    return reply.status(status).send({ success: false, message });
  });
  // Prevents DNS rebinding: a website could point its own domain to this machine and read the mailbox.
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
  await server.register(cancellationPage, { shop });
  await server.register(outsideServices, { prefix: '/outside' });

  if (demo && !database.get('select id from users')) await createDemoCustomers(shop, options.edition);
  shop.url = await server.listen({ host: '127.0.0.1', port });
  database.announce(shop.url + sign);
  return shop;
}
