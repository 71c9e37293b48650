import staticFiles from '@fastify/static';
import { fastify } from 'fastify';
import { createHash } from 'node:crypto';
import { readFile } from 'node:fs/promises';
import { join } from 'node:path';
import { localLibraries, sourcesOf } from '#editions/payment-libraries';
import { bootScript, stampPage } from '../boot-flags';
import type { BootFlags } from '../bridge-contract';

/** The frame in which the scripts of other services run. */
const servicesFrame = '/assets/services/';

export interface Server {
  /** Without a slash at the end. */
  url: string;
  close(): Promise<void>;
}

/**
 * Hands the built web application to the windows, on this machine only. Its routes stand behind the "#", so every path
 * that names no file is the page itself.
 */
export async function startAppServer(
  folder: string,
  flags: BootFlags,
  /** Takes the route of a mailed link that was opened in a browser. False: the browser has to show the page itself. */
  open: (route: string) => boolean,
): Promise<Server> {
  const script = bootScript(flags);
  const page = stampPage(await readFile(join(folder, 'index.html'), 'utf8'), script);
  const policy = contentPolicy(flags, script);
  const framePolicy = servicesPolicy(flags.services?.hosts);
  const server = fastify({ forceCloseConnections: true });
  // A website could give this machine's address a name of its own, and read what is here.
  server.addHook('onRequest', async ({ hostname }, reply) => {
    if (!['127.0.0.1', 'localhost'].includes(hostname)) return reply.code(421).send();
  });
  server.addHook('onSend', async ({ url }, reply) => {
    const isFrame = url.startsWith(servicesFrame);
    reply.headers({
      'content-security-policy': isFrame ? framePolicy : policy,
      'x-content-type-options': 'nosniff',
    });
  });
  await server.register(staticFiles, { root: folder, index: false });
  server.get('/', (_request, reply) => reply.type('text/html').send(page));
  server.get('/index.html', (_request, reply) => reply.type('text/html').send(page));
  server.post('/open', ({ body, headers }, reply) => {
    if (headers.origin !== url || typeof body !== 'string' || !body.startsWith('/app/')) return reply.code(403).send();
    return reply.code(open(body) ? 204 : 404).send();
  });
  server.setNotFoundHandler((request, reply) =>
    request.method === 'GET' ? reply.code(200).type('text/html').send(page) : reply.code(404).send(),
  );
  const url = await server.listen({ host: '127.0.0.1', port: 0 });
  return { url, close: () => server.close() };
}

/**
 * What the page may load and run. Nothing runs but the program, the one script that is stamped on it, and what the
 * edition's payment providers publish; texts never become code. All else may come by any safe line: the shop keeps
 * pictures and faces where it likes, and a bank that has a payment confirmed shows its own page in a frame.
 */
function contentPolicy(flags: BootFlags, script: string): string {
  const { shopAddress, partsApart = {}, services = {}, paymentLibraries = localLibraries(shopAddress) } = flags;
  const shop = [shopAddress, ...Object.values(partsApart).map((address) => new URL(address).origin)].join(' ');
  const payment = sourcesOf(paymentLibraries);
  const hash = createHash('sha256').update(script).digest('base64');
  const { crashReports, captions } = services;
  const asked = [crashReports?.address, captions?.address, captions?.switch].filter(Boolean);
  const rules = {
    'default-src': `'self' https: ${shop}`,
    // The decoder of 3D models is compiled by the browser, which runs no text by that.
    'script-src': `'self' 'sha256-${hash}' ${payment} 'wasm-unsafe-eval'`,
    'frame-src': `'self' https: ${shop} ${payment}`,
    // The library that reads HEIC photos makes its worker from a text.
    'worker-src': `'self' blob:`,
    // Components bring their styles as they are shown.
    'style-src': `'self' 'unsafe-inline' https: ${shop} ${payment}`,
    'img-src': `'self' data: blob: https: ${shop}`,
    'connect-src': `'self' data: blob: https: ${[shop, payment, ...asked].join(' ')}`,
    'object-src': `'none'`,
    'base-uri': `'self'`,
    // Some banks are asked for their page by a form.
    'form-action': `'self' https: ${shop} ${payment}`,
    'frame-ancestors': `'none'`,
  };
  return Object.entries(rules)
    .map(([name, sources]) => `${name} ${sources}`)
    .join('; ');
}

/**
 * Scripts of other services may do what they like in a frame that is a stranger to the program: nothing there belongs to
 * the page around it, neither its storage nor its bridge.
 */
const servicesPolicy = (hosts = ''): string =>
  [
    `default-src 'self' 'unsafe-inline' data: blob: ${hosts}`,
    `frame-ancestors 'self'`,
    'sandbox allow-scripts allow-forms allow-popups allow-popups-to-escape-sandbox',
  ].join('; ');
