/*
 * Answers requests for a page with a list of one record, or an empty list if no page has the slug.
 */
import cors from '@fastify/cors';
import type { FastifyInstance } from 'fastify';
import { editions } from '#editions/editions';
import { isSupportedLanguage } from '#editions/pages';
import { editionSpeaking, pageAt } from './pages';

interface Asked {
  Params: { oemCode?: string };
  Querystring: { 'filters[page_slug][$eq]'?: string; locale?: string };
}

/** Serves the shop's pages by slug and language. The address can start with the code of an edition. */
export async function content(server: FastifyInstance): Promise<void> {
  // Must come before the routes, since the plugin's hook applies to routes added after it.
  await server.register(cors, { origin: '*' });
  for (const path of ['/api/pages', '/:oemCode/api/pages']) {
    server.get<Asked>(path, async ({ params, query }, reply) => {
      // "de-AT" and "DE" both become `de`, and so does a missing locale; an unsupported one
      // becomes `en`.
      const locale = (query.locale ?? 'de').slice(0, 2).toLowerCase();
      const language = isSupportedLanguage(locale) ? locale : 'en';
      // An unknown code is treated like a missing one.
      const edition = editions.find(({ oemCode }) => oemCode === params.oemCode) ?? editionSpeaking(language);
      const page = pageAt(query['filters[page_slug][$eq]'] ?? '', edition, language);
      reply.header('cache-control', 'no-cache');
      return { data: page ? [page] : [] };
    });
  }
}
