/*
 * Starts a small web server on this machine that describes an update in `/latest.json` and sends
 * its bytes from `/update.bin`. The handlers read the shared `state` object while they answer, so
 * a test can change the version, fault or duration after the start.
 */
import { fastify } from 'fastify';
import { createHash } from 'node:crypto';
import { setTimeout } from 'node:timers/promises';
import type { UpdateFault } from './start-options';

export interface FeedState {
  /** The newest version on offer. */
  version: string;
  fault?: UpdateFault;
  /** How long a download takes. */
  downloadMs?: number;
}

/** Serves updates from this machine, to test all states of an update. The offered file installs nothing. */
export async function startUpdateFeed(state: FeedState): Promise<{ url: string; close(): Promise<void> }> {
  const installer = Buffer.alloc(3_000_000, 'An update that installs nothing. ');
  const server = fastify({ forceCloseConnections: true });
  server.addHook('onRequest', (_request, reply, next) => {
    if (state.fault === 'closed') void reply.code(403).send();
    else next();
  });
  server.get('/latest.json', (_request, reply) =>
    reply.send({
      version: state.version,
      path: 'update.bin',
      size: installer.length,
      sha512: createHash('sha512')
        .update(state.fault === 'wrong' ? 'another file' : installer)
        .digest('base64'),
    }),
  );
  server.get('/update.bin', async (_request, reply): Promise<void> => {
    // Takes the reply away from Fastify, which would otherwise send its own answer when the
    // handler ends.
    reply.hijack();
    reply.raw.writeHead(200, { 'content-length': installer.length });
    const parts = 20;
    for (let part = 0; part < parts; part++) {
      // Breaks off before part 10 of 20, when 1,500,000 of the 3,000,000 announced bytes are
      // written.
      if (state.fault === 'broken' && part === parts / 2) {
        reply.raw.destroy();
        return;
      }
      const size = installer.length / parts;
      reply.raw.write(installer.subarray(part * size, (part + 1) * size));
      await setTimeout((state.downloadMs ?? 0) / parts);
    }
    reply.raw.end();
  });
  // Port 0 lets the system pick a free port, so callers must use the returned `url`.
  return { url: await server.listen({ host: '127.0.0.1', port: 0 }), close: () => server.close() };
}
