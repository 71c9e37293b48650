/*
 * Sends every operation of the areas a set of malformed bodies with a fitting token, then one
 * request with a wrong token. `ask` checks that each reply has status 200 and separates refusals
 * from other answers; the test then compares the shop's data before and after a refusal. The tests
 * share one running shop and one guest, so what an accepted request changes is still there for the
 * next one.
 */
import { afterAll, beforeAll, expect, it } from 'vitest';
import { shopKeys } from '#editions/shop-keys';
import type { Shop } from './area';
import { areas } from './areas';
import type { Json } from './fields';
import { startShop } from './server';
import { everythingIn, guestOf } from './testing';

let shop: Shop;
let guest: string;
beforeAll(async () => {
  shop = await startShop();
  guest = await guestOf(shop);
});
afterAll(() => shop.close());

/**
 * Pairs such as 'cart/add' and its operation, which `it.each` spreads into the two arguments of
 * the test.
 */
const operations = areas.flatMap((area) => Object.entries(area));
const names = 'albumCode id cartId orderNumber orderid ids productCode email imageId albumId type code'.split(' ');
const filledWith = (value: unknown) => Object.fromEntries(names.map((name) => [name, value]));
const bodies: readonly unknown[] = [
  {},
  [],
  'text',
  { data: 7 },
  { data: {} },
  { data: [{}] },
  { data: { langCode: ['de'], oemCode: 7 } },
  { data: filledWith(null) },
  { data: filledWith({}) },
  { data: filledWith('__proto__') },
  { data: filledWith("' or 1=1 --") },
  { data: filledWith('../../shop.sqlite') },
];

async function ask(path: string, body: unknown, authorization: string): Promise<{ text: string; refusal?: Json }> {
  const reply = await fetch(`${shop.url}/backend/service/app/${path}`, {
    method: 'POST',
    headers: { 'content-type': 'application/json', authorization },
    body: JSON.stringify(body),
  });
  const text = await reply.text();
  expect(reply.status, text).toBe(200);
  // A refusal is a JSON object with `success: false`, still with status 200. Text that doesn't
  // start with a brace counts as an accepted answer.
  const answer = text.startsWith('{') ? (JSON.parse(text) as Json) : {};
  return answer.success === false ? { text, refusal: answer } : { text };
}

it.each(operations)('%s survives any request, and changes nothing when it refuses one', async (path, { token }) => {
  const right = { user: guest, lookup: shopKeys.lookup, default: shopKeys.visitor, either: guest }[token];
  for (const [body, authorization] of [
    ...bodies.map((each) => [each, right] as const),
    [{ data: {} }, 'wrong'] as const,
  ]) {
    // Taken anew for each request, because bodies accepted earlier may have changed the data.
    const before = everythingIn(shop);
    const { text, refusal } = await ask(path, body, authorization);
    // The answer must not reveal internals.
    expect(text).not.toMatch(/\.[jt]s:\d+|SQLITE|undefined/);
    if (refusal) {
      expect(refusal.message ?? refusal.code).toBeTruthy();
      expect(everythingIn(shop)).toBe(before);
    } else expect(authorization).not.toBe('wrong');
  }
});
