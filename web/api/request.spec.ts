/*
 * Checks the URL, headers and body that `buildRequest` makes from the real operation table,
 * without sending anything. One test compares a whole request, so the order of its fields counts.
 * The others look only for the part of the body, or the token, that their rule is about.
 */
import { expect, it } from 'vitest';
import { operations } from './data-service';
import type { Operation } from './operation';
import { buildRequest, type ShopAccess } from './request';

/**
 * Each token is a different word, so the `Authorization` header shows which one was chosen.
 */
const shop: ShopAccess = {
  apiUrl: 'http://shop',
  oemCode: 'NRA-UK',
  lang: 'en',
  application: 'ONL v 1.0.0',
  isDesigner: 'No',
  userToken: 'customer',
  tokens: { default: 'visitor', lookup: 'lookup' },
};
const { login, getOtp, getGuestSession, pricelist, updateCartItems, orderCancel, saveCurrentProjectName } = operations;

/**
 * Leaves out the token argument, so the operation's own rule applies. Cases that need another
 * language pass their own sender.
 */
const written = <Asked>(operation: Operation<Asked, unknown, unknown>, request: Asked, sender = shop) =>
  buildRequest(operation, request, sender).body;

it('writes the fields in the order of the table, and adds those it knows itself', () => {
  expect(buildRequest(login, { email: 'a@b.de', password: 'x', device: 'a computer' }, shop)).toEqual({
    url: 'http://shop/service/app/auth/login',
    headers: { 'Content-Type': 'application/json', Authorization: 'customer' },
    body:
      '{"application":"ONL v 1.0.0","data":{"password":"x","email":"a@b.de","OEM":"NRA-UK","langCode":"en",' +
      '"device":"a computer","termsDate":"","newsletter":""}}',
  });
});

// Closing brackets in an expected text matter, because they prove that nothing follows.
// `"isOptimize":"No"}]}` shows that `Quantity: 3` was dropped, and `"orderNumber":"1"}}` that no
// page name comes after the order number.
it.each([
  ['sends null values', written(getGuestSession, { fromReferal: null, referalType: 'x' }), '"fromReferal":null,'],
  [
    'uses another application name for some operations',
    written(getOtp, {}),
    '{"application":"IPHONE_APP","data":{"oemCode":"NRA-UK"}}',
  ],
  [
    'sends the language and the edition beside a list',
    written(pricelist, [{ productCode: 'PB', quantity: 1 }]),
    '"langCode":"en","OEM":"NRA-UK","data":[{"productCode":"PB","quantity":1}]}',
  ],
  [
    'leaves the quantity alone when photos are improved',
    written(updateCartItems, { cartId: 7, isOptimize: 'No', Quantity: 3 }),
    '"data":[{"cartId":7,"isOptimize":"No"}]}',
  ],
  [
    'names the editor when it saves a project',
    written(saveCurrentProjectName, { pid: 'PB', albumCode: 'a', albumName: 'b', appVersion: 'VIREO-PRO_W' }),
    '{"application":"VIREO-PRO_W","data":{"pid":"PB"',
  ],
  ['names the page for the mailed link', written(orderCancel, { orderNumber: '1' }), '"orderCancelUri":"cancel-order"'],
  [
    'names no page that is missing in French',
    written(orderCancel, { orderNumber: '1' }, { ...shop, lang: 'fr' }),
    '"langCode":"fr","orderNumber":"1"}}',
  ],
])('%s', (_, body, expected) => expect(body).toContain(expected));

// An empty `userToken` falls back to the visitor's token only under the rule `user-or-default`;
// under `user` it stays empty.
it.each([
  ['a customer', login, shop, 'customer'],
  ['a visitor, if the operation allows visitors', login, { ...shop, userToken: '' }, 'visitor'],
  ['nobody, if a visitor calls an operation for customers', operations.loadCart, { ...shop, userToken: '' }, ''],
  ['a customer, if the operation is the same for everybody', operations.getMonths, shop, 'visitor'],
])('sends the token of %s', (_, operation, sender, token) =>
  expect(buildRequest(operation, {}, sender).headers['Authorization']).toBe(token),
);

it('sends files as a form with one field each, and leaves out empty fields', () => {
  const { body, headers } = buildRequest(
    operations.addToContactUsRegisteredCustomer,
    {
      email: 'a@b.de',
      subject: 's',
      emailMessage: 'm',
      firstName: 'A',
      lastName: 'B',
      'attachement[]': [new Blob(['1']), new Blob(['2'])],
    },
    shop,
  );
  // The body is a `FormData` here instead of JSON text, so it is read field by field.
  const form = body as FormData;
  // The exact match of the headers also proves that no content type is set, which would lack the
  // boundary chosen by the browser.
  expect([form.get('application'), form.getAll('attachement[]').length, form.has('phoneNo'), headers]).toEqual([
    'ONL v 1.0.0',
    2,
    false,
    { Authorization: 'visitor' },
  ]);
});
