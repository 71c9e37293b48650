import cors from '@fastify/cors';
import files from '@fastify/static';
import type { FastifyInstance, FastifyReply } from 'fastify';
import { access } from 'node:fs/promises';
import { basename, dirname } from 'node:path';
import { textsFor } from '../accounts/old-shop';
import type { Shop } from '../area';
import { categoryFile, menuFile } from '../catalogue/category-files';
import { readAddress } from './addresses';
import { logoFile } from './logos';
import { emptyPicture, fileOf } from './places';
import { Resizer } from './resizer';
import { ownWording } from './texts';

/** Texts and lists that the store offers as files, by their path. */
const lists: readonly [RegExp, (...parts: string[]) => unknown][] = [
  [/^editorKeys\/editor\/([a-z]{2})\.json$/, (language) => ownWording(language)],
  [/^([^/]+)\/keywords-desktop-([a-z]{2})\.json$/, textsFor],
  [
    /^([^/]+)\/menu-desktop-([a-z]{2})\.json$/,
    (oemCode, language, url) => menuFile(`${url}/store/`, oemCode, language),
  ],
  [/^[^/]+\/([A-Z]+)_DESKTOP-([a-z]{2})\.json$/, (category, language) => categoryFile(category, language)],
];

/** Serves pictures, texts and lists under `/store/`, and pictures at any size under `/resizer/`. */
export async function store(server: FastifyInstance, { shop }: { shop: Shop }): Promise<void> {
  const resizer = new Resizer(shop.files);
  // Canvases read pictures back, which the browser allows only with this permission.
  await server.register(cors, { origin: '*' });
  await server.register(files, { root: dirname(emptyPicture), serve: false });

  server.get<{ Params: { '*': string } }>('/store/*', (request, reply) => answer(request.params['*'], reply));
  server.get<{ Params: { '*': string } }>('/resizer/*', (request, reply) => answer(request.params['*'], reply));

  async function answer(asked: string, reply: FastifyReply): Promise<unknown> {
    const address = readAddress(asked);
    for (const [pattern, list] of lists) {
      const match = pattern.exec(address.path);
      const content = match && list(...match.slice(1), shop.url);
      if (content) return reply.header('cache-control', 'no-cache').send(content);
    }
    let file = (await logoFile(address.path, shop.files)) ?? fileOf(address.path, shop.files);
    // Pages stay hidden until their mask has come, so that a product without one gets an empty one.
    if (file && !(await exists(file))) file = /_theme_mask(_cover)?\.png$/.test(file) ? emptyPicture : undefined;
    if (!file) return reply.status(404).send({ success: false, message: `The store has no "${address.path}".` });
    const resized = address.width || address.height || address.filters.length;
    const found = resized ? await resizer.copyOf(file, address) : file;
    // The name of a customer's photo says nothing of what is in it, and browsers know pictures by themselves.
    const isPhoto = address.path.startsWith('el-');
    if (isPhoto) reply.type('image/jpeg');
    reply.header('x-content-type-options', 'nosniff');
    return reply.sendFile(basename(found), dirname(found), { maxAge: '1h', contentType: !isPhoto });
  }
}

const exists = (file: string): Promise<boolean> =>
  access(file).then(
    () => true,
    () => false,
  );
