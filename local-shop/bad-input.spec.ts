import { afterAll, beforeAll, expect, it } from 'vitest';
import { shopKeys } from '#editions/shop-keys';
import type { Shop } from './area';
import { areas } from './areas';
import { startShop } from './server';
import { guestOf } from './testing';

let shop: Shop;
let guest: string;
beforeAll(async () => {
  shop = await startShop();
  guest = await guestOf(shop);
});
afterAll(() => shop.close());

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
  { data: filledWith(null) },
  { data: filledWith({}) },
  { data: filledWith('__proto__') },
  { data: filledWith("' or 1=1 --") },
  { data: filledWith('../../shop.sqlite') },
];

it.each(operations)('%s takes any request without breaking down', async (path, operation) => {
  const ask = (body: unknown, authorization: string) =>
    fetch(`${shop.url}/backend/service/app/${path}`, {
      method: 'POST',
      headers: { 'content-type': 'application/json', authorization },
      body: JSON.stringify(body),
    });
  const requests = [guest, shopKeys.visitor, shopKeys.lookup].flatMap((token) =>
    bodies.map(async (body) => {
      const reply = await ask(body, token);
      await reply.text();
      return reply.status === 200 ? [] : [body, reply.status];
    }),
  );
  expect((await Promise.all(requests)).flat()).toEqual([]);
  if (operation.token === 'user')
    expect(await (await ask({ data: {} }, 'wrong')).json()).toMatchObject({
      success: false,
      message: expect.any(String),
    });
});
