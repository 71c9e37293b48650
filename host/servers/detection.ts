import { fastify } from 'fastify';
import type { Server } from './app';

const detectionPort = 45875;

export interface PingReply {
  success: true;
  /** The installed version. */
  version: string;
  /** Scheme of the links that open this edition. */
  protocol: string;
  appId: string;
}

/**
 * Tells the shop's website that this edition is installed and running. If another edition already uses the port, the
 * website sees only that one.
 */
export async function startDetectionServer(
  ping: Omit<PingReply, 'success'>,
  port = detectionPort,
): Promise<Server | undefined> {
  const server = fastify({ forceCloseConnections: true });
  server.addHook('onSend', async (_request, reply) => {
    reply.headers({
      'Access-Control-Allow-Origin': '*',
      'Access-Control-Allow-Methods': 'GET, POST, OPTIONS',
      'Access-Control-Allow-Headers': 'Content-Type',
    });
  });
  server.get('/ping', (_request, reply) =>
    reply.send({ success: true, version: ping.version, protocol: ping.protocol, appId: ping.appId }),
  );
  try {
    const url = await server.listen({ host: '127.0.0.1', port });
    console.log(`Detection server running on: ${url}`);
    return { url, close: () => server.close() };
  } catch (error) {
    console.warn('The detection server is not running:', error);
    return undefined;
  }
}
