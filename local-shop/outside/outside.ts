/*
 * Registers routes that note whatever is posted to them in one in-memory list, which lasts as long
 * as the server instance. Caption requests also get a generated text, wrapped in candidates,
 * content and parts, while other services get an empty 202 reply. The list can be read as a web
 * page at `/` or as JSON at `/arrived`, and the browser scripts are served from the `scripts`
 * folder.
 */
import cors from '@fastify/cors';
import files from '@fastify/static';
import type { FastifyInstance } from 'fastify';
import { fileURLToPath } from 'node:url';
import { escaped, plainPage } from '../html';
import { captionFor } from './captions';

interface CaptionRequest {
  readonly contents: readonly [{ readonly parts: readonly [{ readonly text: string }, ...unknown[]] }];
}

interface Arrival {
  readonly service: string;
  readonly time: Date;
  readonly data: unknown;
}

const mostKept = 200;

/** Simulates the external services that a shop uses. A page shows the data that they received, newest first. */
export async function outsideServices(server: FastifyInstance): Promise<void> {
  const arrived: Arrival[] = [];
  const note = (service: string, data: unknown): void => {
    arrived.unshift({ service, time: new Date(), data });
    // Cuts the oldest entries off the end: 201 become 200. Without `Math.min`, a list of 3 would
    // be stretched to 200 with empty slots.
    arrived.length = Math.min(arrived.length, mostKept);
  };
  await server.register(cors, { origin: '*' });
  await server.register(files, { root: fileURLToPath(new URL('./scripts', import.meta.url)) });
  // The scripts send their JSON as plain text.
  server.addContentTypeParser('text/plain', { parseAs: 'string' }, (_request, body, done) =>
    done(null, JSON.parse(String(body))),
  );
  // Photos travel inside the JSON body, so the limit is raised above Fastify's default of 1 MiB.
  server.post<{ Body: CaptionRequest }>('/captions', { bodyLimit: 20e6 }, ({ body }, reply) => {
    const [text, ...photos] = body.contents[0].parts;
    note('captions', { ...text, photos: photos.length });
    return reply.send({ candidates: [{ content: { parts: [{ text: captionFor(text.text, photos) }] } }] });
  });
  // Fastify prefers the fixed path `/captions` to this parameter, whatever the order of
  // registration.
  server.post<{ Params: { service: string } }>('/:service', ({ params, body }, reply) => {
    note(params.service, body);
    return reply.code(202).send({});
  });
  server.get('/', (_request, reply) => reply.type('text/html').header('cache-control', 'no-store').send(page(arrived)));
  server.get('/arrived', (_request, reply) => reply.send(arrived));
}

const page = (arrived: readonly Arrival[]): string =>
  plainPage(
    'What other services were told',
    `      body { max-width: 60rem; }
      article { padding: 1rem 0; border-top: 1px solid #dfe3e0; }
      time { float: right; font-size: 0.875rem; color: #5c6660; }
      pre { margin: 0.5rem 0 0; font-size: 0.8125rem; white-space: pre-wrap; overflow-wrap: anywhere; }`,
    arrived.map(entry).join('\n') ||
      '<p>Nothing yet. They are told something when the program runs with --services and its customer has agreed.</p>',
  );

/**
 * The service name comes from the address and the data from the request body, so both pass through
 * `escaped` before they enter the markup.
 */
const entry = ({ service, time, data }: Arrival): string => `<article>
      <time>${time.toLocaleTimeString('en-GB')}</time>
      <b>${escaped(service)}</b>
      <pre>${escaped(JSON.stringify(data, null, 2))}</pre>
    </article>`;
