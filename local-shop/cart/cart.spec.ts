import { afterAll, beforeAll, expect, it } from 'vitest';
import type { Shop } from '../area';
import type { Json } from '../fields';
import { startShop } from '../server';
import { ask, guestOf } from '../testing';

let shop: Shop;
let token: string;
beforeAll(async () => {
  shop = await startShop();
  token = await guestOf(shop);
  for (const [albumCode, pid, numberOfPages, totalPrints] of [
    ['book', 'PB-A4L-HC', 28, 1],
    ['prints', 'PR-10X15', 1, 64],
    ['cards', 'CP-A6L', 2, 1],
    ['gone', 'PB-15-HC', 24, 1],
  ])
    await post('album/save', {
      ...{ albumCode, pid, numberOfPages, totalPrints, albumName: 'Norway' },
      albumXml: Buffer.from('<template></template>').toString('base64'),
    });
});
afterAll(() => shop.close());

const post = (path: string, data: Json | Json[], as = token) => ask(shop, path, data, as);
const lines = async () => {
  const { data } = await post('cart/load', {});
  return (data as { cartData: { items: { id: number }[] } }).cartData.items;
};

it.each<[string, Json, Json | undefined]>([
  ['a book with the options of the product', {}, { pageCount: 28, paperCode: 'SILK', coverCode: 'HC-BOARD' }],
  ['an option that it is not made with', { paperCode: 'GOLD', quantity: 2 }, { paperCode: 'SILK', quantity: 2 }],
  ['prints, counted in the project', { albumCode: 'prints', quantity: 64 }, { quantity: 1, totalPrints: 64 }],
  ['cards in the next smaller set', { albumCode: 'cards', quantity: 60 }, { quantity: 50 }],
  ['a product that is no longer made', { albumCode: 'gone' }, undefined],
  ['a project that is not there', { albumCode: 'nowhere' }, undefined],
])('puts into the cart: %s', async (_, item, expected) => {
  const items = [{ albumCode: 'book', productCode: 'PB-A4L-HC', quantity: 1, projectPrice: 0, ...item }];
  expect(await post('cart/add', { cartData: { items } })).toMatchObject({ success: expected !== undefined });
  const [line] = await lines();
  if (!expected) return expect(line).toBeUndefined();
  expect(line).toMatchObject(expected);
  const stranger = await guestOf(shop);
  expect(await post('cart/updateitems', [{ cartId: line.id, Quantity: 9 }], stranger)).toMatchObject({
    success: false,
  });
  expect(await post('cart/deleteitem', { cartId: line.id }, stranger)).toMatchObject({ success: false });
  expect(await post('cart/deleteitem', { cartId: line.id })).toMatchObject({ success: true });
});
