/*
 * Runs `send` against a real HTTP server on this computer, so that `fetch`, time limits and
 * cancelling work as they do in use. The last part of a request's path picks a prepared answer.
 * Each case then compares only the fields of the reply that matter to it.
 */
import { createServer, type Server } from 'node:http';
import type { AddressInfo } from 'node:net';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { post } from './operation';
import { signIn } from './operations/sign-in';
import { send } from './send';

/**
 * A path without an entry, such as `silence`, never gets an answer. The cases for the time limit
 * and for cancelling depend on that.
 */
const answers: Readonly<Record<string, [status: number, body: string]>> = {
  yes: [200, '{"success":true,"message":null,"data":5}'],
  no: [200, '{"success":false,"message":"The cart is empty.","code":7}'],
  broken: [502, '<html>Bad gateway</html>'],
  large: [413, '{"success":true}'],
  blocked: [200, '{"success":false,"errorCode":"4"}'],
  card: [200, '{"resultCode":"Authorised"}'],
  document: [200, ''],
};

let server: Server;
let apiUrl: string;

// Port 0 lets the system pick a free port, so the address is known only once the server listens.
beforeAll(async () => {
  server = createServer(({ url }, reply) => {
    const answer = answers[url!.split('/').at(-1)!];
    if (answer) reply.writeHead(answer[0]).end(answer[1]);
  });
  await new Promise<void>((listening) => server.listen(0, '127.0.0.1', listening));
  apiUrl = `http://127.0.0.1:${(server.address() as AddressInfo).port}`;
});
// Connections may still be open, and `close` alone would wait for those with an unanswered
// request.
afterAll(() => {
  server.closeAllConnections();
  server.close();
});

const ask = (path: string, special = {}, signal?: AbortSignal, url = apiUrl) =>
  send(post(path, 'default', {}, special).answers(), {}, { apiUrl: url, tokens: {} } as never, { signal });

// The cases are functions because the table is built before `beforeAll` has set `apiUrl`. Status
// 413 with `"success":true` must end as `failed`, since a status outside 200 to 299 overrides what
// the body claims.
it.each([
  ['an answer', () => ask('yes'), { success: true, message: '', data: 5 }],
  ['a refusal', () => ask('no'), { success: false, reason: 'refused', message: 'The cart is empty.', code: 7 }],
  ['a server that is down', () => ask('broken'), { success: false, reason: 'failed', httpStatus: 502, message: '' }],
  ['an error status that claims success', () => ask('large'), { success: false, reason: 'failed', httpStatus: 413 }],
  ['a reply without "success"', () => ask('card'), { success: false }],
  [
    'a reply that never has "success"',
    () => ask('card', { reply: 'bare' }),
    { success: true, resultCode: 'Authorised' },
  ],
  ['an empty document', () => ask('document', { reply: 'text' }), { success: true, text: '' }],
  ['a refused document', () => ask('no', { reply: 'text' }), { success: false, reason: 'refused' }],
  ['no answer in time', () => ask('silence', { limitMs: 30 }), { success: false, reason: 'late', httpStatus: 0 }],
  [
    'a request that the caller has cancelled',
    () => ask('silence', {}, AbortSignal.abort()),
    { success: false, reason: 'aborted' },
  ],
  ['no network', () => ask('yes', {}, undefined, 'http://127.0.0.1:1'), { success: false, reason: 'unreachable' }],
])('returns every outcome in the same form: %s', async (_, asked, expected) =>
  expect(await asked()).toMatchObject(expected),
);

it('reads the error code of a refusal, even if it comes as a text', async () => {
  const { checkValidEmailOnly } = signIn;
  const shop = { apiUrl, tokens: {} } as never;
  // Only the path is replaced, so the operation's own reader still turns `"4"` into the number 4.
  // `hasAccount` compares with that number, and a text would never equal it.
  expect(await send({ ...checkValidEmailOnly, path: 'blocked' }, { email: '' }, shop)).toMatchObject({ errorCode: 4 });
});
