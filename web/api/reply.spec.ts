/*
 * Checks which text a customer reads after a failure: the shop's own message if there is one,
 * otherwise a text key chosen by the reason.
 */
import { expect, it } from 'vitest';
import { problemOf, readReply, refusalOf } from './reply';

// The second body is encoded as JSON twice, and its message must still come through.
it.each([
  ['a refusal with a reason', readReply('{"success":false,"message":"Sold out."}', 200), 'Sold out.'],
  [
    'a refusal with a reason, sent as a text',
    readReply(JSON.stringify('{"success":false,"message":"Sold out."}'), 200),
    'Sold out.',
  ],
  ['a refusal without a reason', readReply('{"success":false}', 200), 'web.shop_refused'],
  ['a server error', readReply('<html>', 502), 'web.shop_refused'],
  ['no connection', refusalOf(new TypeError('Failed to fetch')), 'web.shop_silent'],
])('explains a failure to the customer: %s', (_, reply, text) => expect(problemOf(reply)).toBe(text));
