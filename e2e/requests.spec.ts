/*
 * Runs the operations of the page against a local shop server, which starts once before both tests
 * and closes after them. The first test sends one request per operation and turns each unusable
 * answer into a line of text, so an empty list is the goal. The second stores an address and reads
 * it back through the same client, as one guest.
 */
import { afterAll, beforeAll, expect, it } from 'vitest';
import { shopKeys } from '#editions/shop-keys';
import type { Shop } from '#local-shop/area';
import { startShop } from '#local-shop/server';
import { guestOf } from '#local-shop/testing';
import { addressEntry } from '#web/api/address-entry';
import { operations, operationsOf } from '#web/api/data-service';
import { type AddressDetail, addressFields } from '#web/api/records/account';

let shop: Shop;

beforeAll(async () => {
  shop = await startShop({});
});
afterAll(() => shop.close());

/** Requests of the operations that expect something other than an object. */
const lists: Readonly<Record<string, unknown>> = { pricelist: [], getProductAttributes: [] };

const askAs = (userToken: string) =>
  operationsOf(() => ({
    apiUrl: `${shop.url}/backend`,
    oemCode: 'VLK-DE',
    lang: 'de',
    application: 'ONL v 1.0.0',
    isDesigner: 'No',
    userToken,
    tokens: { default: shopKeys.visitor, lookup: shopKeys.lookup },
  }));

it('gets an answer from the shop for every request of the page', async () => {
  // Runs all requests at the same time, because rejected ones are retried.
  const answers = Object.entries(askAs(await guestOf(shop))).map(async ([name, call]) => {
    // Operations without an entry in lists are called with an empty object.
    const reply = await call((lists[name] ?? {}) as never);
    // A rejection counts as an answer, because the requests contain only the common fields.
    if (reply.success || reply.reason === 'refused') return [];
    return `${operations[name as keyof typeof operations].path}: ${reply.httpStatus} ${reply.message}`;
  });
  // A good answer is an empty array and a failure is a string, so flat leaves only the failures,
  // with their paths.
  expect((await Promise.all(answers)).flat()).toEqual([]);
});

it('gets every field of an address back from the shop', async () => {
  const { setShippingAndBillingAddress, getShippingAndBillingAddress } = askAs(await guestOf(shop));
  // Each value contains the name of its field, so two swapped fields would be noticed.
  const typed = Object.fromEntries(Object.keys(addressFields).map((field) => [field, `one-${field}`]));
  const entry = addressEntry({ ...typed, gender: 'Male', selectedCountryCode: 'DE', phone: '+49-1' } as AddressDetail);
  expect(await setShippingAndBillingAddress({ address: [entry] })).toMatchObject({ success: true });
  const { data } = (await getShippingAndBillingAddress({})) as { data?: readonly object[] };
  // State is replaced before the comparison, so whatever the shop returns there has no influence.
  expect({ ...data?.[0], State: '' }).toMatchObject(entry);
});
