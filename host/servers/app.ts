import { readFile } from 'node:fs/promises';
import { join } from 'node:path';
import staticFiles from '@fastify/static';
import { fastify } from 'fastify';
import type { BootFlags } from '../bridge-contract';
import { stampPage } from '../boot-flags';

export interface Server {
  /** Without a slash at the end. */
  url: string;
  close(): Promise<void>;
}

/**
 * Hands the built web application to the windows, on this machine only. Its routes stand behind the "#", so every path
 * that names no file is the page itself.
 */
export async function startAppServer(folder: string, flags: BootFlags): Promise<Server> {
  const page = stampPage(await readFile(join(folder, 'index.html'), 'utf8'), flags);
  const server = fastify({ forceCloseConnections: true });
  await server.register(staticFiles, { root: folder, index: false });
  server.get('/', (_request, reply) => reply.type('text/html').send(page));
  server.get('/index.html', (_request, reply) => reply.type('text/html').send(page));
  server.setNotFoundHandler((request, reply) =>
    request.method === 'GET' ? reply.code(200).type('text/html').send(page) : reply.code(404).send(),
  );
  const url = await server.listen({ host: '127.0.0.1', port: 0 });
  return { url, close: () => server.close() };
}
