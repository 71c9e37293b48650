import { expect, it } from 'vitest';
import { problemOf, readReply, refusalOf } from './reply';

it.each([
  ['the shop says why', readReply('{"success":false,"message":"Sold out."}', 200), 'Sold out.'],
  [
    'the shop says it in a text',
    readReply(JSON.stringify('{"success":false,"message":"Sold out."}'), 200),
    'Sold out.',
  ],
  ['the shop says no more than no', readReply('{"success":false}', 200), 'web.shop_refused'],
  ['the shop breaks down', readReply('<html>', 502), 'web.shop_refused'],
  ['there is no way to the shop', refusalOf(new TypeError('Failed to fetch')), 'web.shop_silent'],
])('%s: that is what the customer reads', (_, reply, text) => expect(problemOf(reply)).toBe(text));
