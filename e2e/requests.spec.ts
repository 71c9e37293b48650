import { afterAll, beforeAll, expect, it } from 'vitest';
import { shopKeys } from '#editions/shop-keys';
import type { Shop } from '#local-shop/area';
import { startShop } from '#local-shop/server';
import { guestOf } from '#local-shop/testing';
import { operations, operationsOf } from '#web/api/data-service';

let shop: Shop;
let userToken: string;

beforeAll(async () => {
  shop = await startShop({});
  userToken = await guestOf(shop);
});
afterAll(() => shop.close());

/** What an operation takes whose request isn't a record. */
const lists: Readonly<Record<string, unknown>> = { pricelist: [], getProductAttributes: [] };

it('finds every request of the page answered by the shop', async () => {
  const calls = operationsOf(() => ({
    apiUrl: `${shop.url}/backend`,
    oemCode: 'VLK-DE',
    lang: 'de',
    application: 'ONL v 1.0.0',
    isDesigner: 'No',
    userToken,
    tokens: { default: shopKeys.visitor, lookup: shopKeys.lookup },
  }));
  // All at once, as what is refused is asked for again.
  const answers = Object.entries(calls).map(async ([name, call]) => {
    const reply = await call((lists[name] ?? {}) as never);
    // A refusal is an answer: nothing but the common fields was asked.
    if (reply.success || reply.reason === 'refused') return [];
    return `${operations[name as keyof typeof operations].path}: ${reply.httpStatus} ${reply.message}`;
  });
  expect((await Promise.all(answers)).flat()).toEqual([]);
});
