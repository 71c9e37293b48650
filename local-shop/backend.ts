import cors from '@fastify/cors';
import multipart from '@fastify/multipart';
import type { FastifyInstance, FastifyRequest } from 'fastify';
import { editionOf, editions } from '#editions/editions';
import { isSupportedLanguage } from '#editions/pages';
import { shopKeys } from '#editions/shop-keys';
import { digest, userOf } from './accounts/sessions';
import type { Operation, Reply, Request, SentFile, Shop } from './area';
import { areas } from './areas';
import { Fields, isRecord, type Json, Refusal } from './fields';
import { LostAnswers } from './lost-answers';
import { uploads } from './photos/upload';
import { message } from './store/texts';
import { type Trouble, withTrouble } from './trouble';

const operations = new Map<string, Operation>(areas.flatMap((area) => Object.entries(area)));

/** Large enough for a photo or a whole project in a single request. */
const largestRequest = 200 * 1024 * 1024;

/** Answers every operation under `/service/app/`. */
export async function backend(
  server: FastifyInstance,
  { shop, trouble }: { shop: Shop; trouble?: (path: string) => Trouble | undefined },
): Promise<void> {
  // Only pages from this machine may send requests.
  await server.register(cors, { origin: /^http:\/\/(127\.0\.0\.1|localhost)(:\d+)?$/, maxAge: 600 });
  await server.register(multipart, { limits: { fileSize: largestRequest, fieldSize: largestRequest } });
  const lostAnswers = new LostAnswers();
  server.post('/service/app/*', { bodyLimit: largestRequest }, async (asked, reply) => {
    const { '*': path } = asked.params as { '*': string };
    const operation = operations.get(path);
    if (!operation) return reply.status(404).send({ success: false, message: `The shop has no operation "${path}".` });
    const work = async () => {
      const request = await read(asked, shop);
      const answer = await answerTo(operation, request, shop).catch((error: unknown) => {
        if (!(error instanceof Refusal)) throw error;
        // The message of a refusal can be the key of one of the shop's messages. The customer then sees that message.
        const reason = message(request.language, error.message);
        throw new Refusal(reason, { ...(reason !== error.message && { error: { detail: reason } }), ...error.extra });
      });
      if (typeof answer !== 'string') return { success: true, ...answer };
      reply.type('text/plain');
      return answer;
    };
    const { authorization: customer = '' } = asked.headers;
    // Stored as a digest, because some requests contain passwords.
    const request = digest(path + JSON.stringify(asked.body));
    return withTrouble(trouble?.(path), reply, () =>
      operation.isOnce ? lostAnswers.once({ customer, request }, reply, work) : work(),
    );
  });
}

async function answerTo(operation: Operation, request: Request, shop: Shop): Promise<Json | string> {
  const { token } = request;
  if (request.user?.uploadsOnlyTo && operation !== uploads['album/imageupload']) throw new Refusal('signIn');
  const known = token === shopKeys.visitor || token === shopKeys.priceList || request.user !== undefined;
  if (operation.token === 'user') {
    const { user } = request;
    if (!user) throw new Refusal('signIn');
    return handled(operation.handle, { ...request, user }, shop);
  }
  if (operation.token === 'lookup' ? token !== shopKeys.lookup : !known) throw new Refusal('signIn');
  return handled(operation.handle, request, shop);
}

/** Runs a handler in a transaction, so that its writes are rolled back if they can't be stored. */
function handled<Asked>(handle: (request: Asked, shop: Shop) => Reply | Promise<Reply>, request: Asked, shop: Shop) {
  return shop.database.transaction(() => {
    const answer = handle(request, shop);
    // If the transaction itself fails, for example on a full disk, nothing awaits this promise. Without the `catch`,
    // its rejection would end the Node process.
    if (answer instanceof Promise) answer.catch(() => undefined);
    return answer;
  });
}

async function read(asked: FastifyRequest, shop: Shop): Promise<Request> {
  const files: SentFile[] = [];
  const body = asked.isMultipart() ? await readForm(asked, files) : asked.body;
  if (!isRecord(body)) throw new Refusal('The request is not in the form that the shop reads.');
  const { data = {} } = body;
  const entries = Array.isArray(data) ? data : [data];
  if (!entries.every(isRecord)) throw new Refusal('"data" has to be a record or a list of records.');
  const first = Array.isArray(data) ? {} : (entries[0] ?? {});

  const token = asked.headers.authorization ?? '';
  const user = userOf(shop, token);
  const oemCode = [first.oemCode, first.OEM, body.oemCode, body.OEM].find((code) => typeof code === 'string');
  if (oemCode && !editions.some((edition) => edition.oemCode === oemCode))
    throw new Refusal(`There is no edition "${oemCode}".`);
  const edition = editionOf(oemCode || user?.oemCode || 'VLK-DE');
  const named = String([first.langCode, body.langCode].find((code) => typeof code === 'string') ?? '')
    .slice(0, 2)
    .toLowerCase();
  if (user && isSupportedLanguage(named)) shop.languages.set(user.id, named);
  return {
    data: new Fields(first),
    list: Array.isArray(data) ? entries.map((entry) => new Fields(entry)) : [],
    envelope: new Fields(body),
    files,
    oemCode: edition.oemCode,
    language: isSupportedLanguage(named) ? named : (shop.languages.get(user?.id ?? '') ?? edition.languages[0]),
    token,
    user,
  };
}

/** Reads a multipart form: files are added to `files`, all other fields become `data`. */
async function readForm(asked: FastifyRequest, files: SentFile[]): Promise<Json> {
  const data: Json = {};
  for await (const part of asked.parts()) {
    if (part.type === 'field') data[part.fieldname] = part.value;
    else files.push({ field: part.fieldname, name: part.filename, bytes: await part.toBuffer() });
  }
  return { application: data.application, data };
}
