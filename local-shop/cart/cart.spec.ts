/*
 * Checks the cart through requests to a running shop: what adding an item stores, that another
 * guest can't change or delete a line, and that a line follows its project. `beforeAll` gets the
 * guest's token and then saves the projects that the cases name. The tests share this guest's
 * cart, so each case deletes its line before the next one looks at the first line.
 */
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
  await save('book', 'PB-A4L-HC', pages(28));
  await save('prints', 'PR-10X15', pages(2, 32));
  await save('cards', 'CP-A6L', pages(2));
  await save('gone', 'PB-15-HC', pages(24));
});
afterAll(() => shop.close());

const pages = (count: number, quantity = 1) => `<page type="page" quantity="${quantity}"></page>`.repeat(count);
/** Saves a project whose request states fewer pages and prints than the document has. */
const save = (albumCode: string, pid: string, inner: string) =>
  post('album/save', {
    albumCode,
    pid,
    numberOfPages: 1,
    totalPrints: 1,
    albumName: 'Norway',
    albumXml: Buffer.from(
      `<template><layout>${inner}</layout><elements><page id="hardcover"></page></elements></template>`,
    ).toString('base64'),
  });
/**
 * The default is read at each call, so `token` must be set before the first `save` in `beforeAll`.
 */
const post = (path: string, data: Json | Json[], as = token) => ask(shop, path, data, as);
const lines = async () => {
  const { data } = await post('cart/load', {});
  return (data as { cartData: { items: { id: number }[] } }).cartData.items;
};

// Each case has a title, the fields that replace those of the book, and the expected line, or
// undefined if the shop must refuse the item. For the cards, 60 copies become 50, the largest set
// that isn't above 60.
it.each<[string, Json, Json | undefined]>([
  ['a book with the options of the product', {}, { pageCount: 28, paperCode: 'SILK', coverCode: 'HC-BOARD' }],
  ['an option that the product doesn’t have', { paperCode: 'GOLD', quantity: 2 }, { paperCode: 'SILK', quantity: 2 }],
  ['prints, as counted in the project', { albumCode: 'prints', quantity: 64 }, { quantity: 1, totalPrints: 65 }],
  ['cards in the next smaller set', { albumCode: 'cards', quantity: 60 }, { quantity: 50 }],
  ['a product that is no longer made', { albumCode: 'gone' }, undefined],
  ['a missing project', { albumCode: 'nowhere' }, undefined],
])('checks what is added to the cart: %s', async (_, item, expected) => {
  // `item` comes last so that its fields win. Prints and cards still send the product code of the
  // book, but the line takes the code of the project.
  const items = [{ albumCode: 'book', productCode: 'PB-A4L-HC', quantity: 1, projectPrice: 0, ...item }];
  expect(await post('cart/add', { cartData: { items } })).toMatchObject({ success: expected !== undefined });
  const line = (await lines())[0]!;
  if (!expected) return expect(line).toBeUndefined();
  expect(line).toMatchObject(expected);
  const stranger = await guestOf(shop);
  expect(await post('cart/updateitems', [{ cartId: line.id, Quantity: 9 }], stranger)).toMatchObject({
    success: false,
  });
  expect(await post('cart/deleteitem', { cartId: line.id }, stranger)).toMatchObject({ success: false });
  expect(await post('cart/deleteitem', { cartId: line.id })).toMatchObject({ success: true });
});

it('uses the current state of a project for its line in the cart', async () => {
  await save('changing', 'PB-A5L-SC', pages(24));
  await post('cart/add', { cartData: { items: [{ albumCode: 'changing', productCode: 'PB-A5L-SC', quantity: 1 }] } });
  // Only the project changes here. The stored line keeps PB-A5L-SC until the project is added
  // again, so the new product must come from the project when the cart is loaded.
  await save('changing', 'PB-A4L-HC', pages(32));
  expect(await lines()).toMatchObject([{ productCode: 'PB-A4L-HC', pageCount: 32, coverCode: 'HC-BOARD' }]);
  // Adding the project again from the editor doesn't create a second line.
  await post('cart/add', { cartData: { items: [{ albumCode: 'changing', productCode: 'PB-A4L-HC', quantity: 1 }] } });
  expect(await lines()).toHaveLength(1);
});
