import staticFiles from '@fastify/static';
import { fastify } from 'fastify';
import { createHash } from 'node:crypto';
import { readFile } from 'node:fs/promises';
import { dirname, join } from 'node:path';
import { localLibraries, sourcesOf } from '#editions/payment-libraries';
import { bootScript, stampPage } from '../boot-flags';
import type { BootFlags } from '../bridge-contract';

/** Folder of the frame that runs the scripts of external services. */
const servicesFolder = 'assets/services';

export interface Server {
  /** Without a slash at the end. */
  url: string;
  close(): Promise<void>;
}

/**
 * Serves the built web application to the windows, on this machine only. Routes are behind the "#", so every path that
 * isn't a file returns the page.
 */
export async function startAppServer(
  folder: string,
  flags: BootFlags,
  /**
   * Opens the route of an email link in the program after a browser has followed the link. Returns false if the browser
   * has to show the page itself.
   */
  open: (route: string) => boolean,
): Promise<Server> {
  const script = bootScript(flags);
  const page = stampPage(await readFile(join(folder, 'index.html'), 'utf8'), script);
  const policy = contentPolicy(flags, script);
  const framePolicy = servicesPolicy(flags.services?.hosts);
  const server = fastify({ forceCloseConnections: true });
  // Prevents DNS rebinding: a website could point its own domain to this machine and read the pages.
  server.addHook('onRequest', async ({ hostname }, reply) => {
    if (!['127.0.0.1', 'localhost'].includes(hostname)) return reply.code(421).send();
  });
  server.addHook('onSend', async (_request, reply) => {
    reply.header('x-content-type-options', 'nosniff');
    if (!reply.raw.hasHeader('content-security-policy')) reply.header('content-security-policy', policy);
  });
  await server.register(staticFiles, {
    root: folder,
    index: false,
    // Decides by the file, because an address can be written in several ways.
    setHeaders(response, path) {
      if (dirname(path) === join(folder, servicesFolder)) response.setHeader('content-security-policy', framePolicy);
    },
  });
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
 * Returns the content security policy of the page. It only allows scripts of the program itself, the one script added
 * to the page, and those of the edition's payment providers. Everything else may come from any HTTPS address, because
 * the shop can store pictures and fonts anywhere, and banks show their own page in a frame to confirm a payment.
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
    // The decoder for 3D models is WebAssembly. This source doesn't allow `eval`.
    'script-src': `'self' 'sha256-${hash}' ${payment} 'wasm-unsafe-eval'`,
    'frame-src': `'self' https: ${shop} ${payment}`,
    // The library that reads HEIC photos creates its worker from a blob.
    'worker-src': `'self' blob:`,
    // Angular adds the styles of components as they are shown.
    'style-src': `'self' 'unsafe-inline' https: ${shop} ${payment}`,
    'img-src': `'self' data: blob: https: ${shop}`,
    'connect-src': `'self' data: blob: https: ${[shop, payment, ...asked].join(' ')}`,
    'object-src': `'none'`,
    'base-uri': `'self'`,
    // The pages of some banks are opened by submitting a form.
    'form-action': `'self' https: ${shop} ${payment}`,
    'frame-ancestors': `'none'`,
  };
  return Object.entries(rules)
    .map(([name, sources]) => `${name} ${sources}`)
    .join('; ');
}

/**
 * Returns the policy of the frame for external services. Their scripts may do anything there, but the sandbox keeps
 * them away from the storage and the bridge of the page around it.
 */
const servicesPolicy = (hosts = ''): string =>
  [
    `default-src 'self' 'unsafe-inline' data: blob: ${hosts}`,
    `frame-ancestors 'self'`,
    'sandbox allow-scripts allow-forms allow-popups allow-popups-to-escape-sandbox',
  ].join('; ');
