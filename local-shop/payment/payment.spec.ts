/*
 * Starts the shop's server and sends it the requests of a checkout, then compares the replies with
 * the orders, payments and cart lines that result. The tests cover the check of the total, cards
 * with and without the bank's page, PayPal, and paying later. They share one server and one
 * database, so each test begins with a new guest who has one gift box in the cart. The clock is a
 * variable that some tests move forward to let a pending payment complete.
 */
import { afterAll, beforeAll, beforeEach, expect, it } from 'vitest';
import type { Shop } from '../area';
import type { Json } from '../fields';
import { startShop } from '../server';
import { ask, guestOf } from '../testing';

let shop: Shop;
let token: string;
/**
 * Tests only move this forward, and the change stays for the tests after them. Nothing may rely on
 * the exact start time.
 */
let now = new Date('2026-12-31T09:00:00Z');
beforeAll(async () => {
  // Passes a function and not the date, so that a new value of the variable reaches the running
  // server.
  shop = await startShop({ now: () => now });
});
afterAll(() => shop.close());

const address = {
  firstName: 'Clara',
  lastName: 'Lindner',
  street: 'Lindenstraße',
  houseNumber: '14',
  zip: '50674',
  city: 'Köln',
  selectedCountryCode: 'DE',
};
/**
 * The data comes after the default shop code, so a case can replace it, as the one with "NRA-DK"
 * does. The default token is read at each call and is thus the current guest's.
 */
const post = (path: string, data: Json, as = token) => ask(shop, path, { oemCode: 'VLK-DE', ...data }, as);
/** Submits an order for the gift box, which costs 14.95 plus 4.95 postage. */
const submit = (price: number, more: Json = {}, as = token) =>
  post(
    'cart/submitorder',
    {
      paymentType: 'notselected',
      grosstotal: price,
      paidAmount: price,
      shippingFee: 4.95,
      shippingAddress: address,
      billingAddress: address,
      pickupAddress: '',
      shippingType: 'MAIL',
      ...more,
    },
    as,
  );
const orderOf = (reply: Json) => (reply.data as { order: string }).order;
/**
 * Reads the table directly, because a request such as the order list can itself complete a pending
 * payment and change the result. Order numbers are strings in replies but numeric ids in the
 * table.
 */
const statusOf = (order: string) =>
  shop.database.get<{ status: string }>('select status from orders where id = ?', Number(order))?.status;
const linesLeft = async () => ((await post('cart/itemcount', {})).data as { items: number }).items;
/**
 * Each call gets a new key and so counts as a separate attempt, unless the test passes a key. The
 * amount is the full price in cents: 14.95 + 4.95 = 19.90. The return address has a query and a
 * fragment to show that both survive the way back.
 */
const pay = (reference: string, standin: string, more: Json = {}, as = token) =>
  post(
    'adyen/payments',
    {
      paymentMethod: { type: 'scheme', standin },
      reference,
      uniqueKey: crypto.randomUUID(),
      returnUrl: 'http://127.0.0.1:1/?a=b#/app/warenkorb',
      amount: { value: 1990, currency: 'EUR' },
      ...more,
    },
    as,
  );

// The token has to be renewed first, since the request that fills the cart uses it.
beforeEach(async () => {
  token = await guestOf(shop);
  const items = [{ productCode: 'GB-21', albumCode: 'GB-21', quantity: 1, projectPrice: 0 }];
  await post('cart/add', { cartData: { items } });
});

const free = { couponCode: 'TESTDRUCK' };
// Each case has a title, the total that the page claims, the changed fields, and whether the shop
// accepts it. Half the postage gives 14.95 + 4.95 - 2.48 = 17.42. The coupon entered twice claims
// 14.90, which is the full price less 5.
it.each<[string, number, Json, boolean]>([
  ['the price of the shop', 19.9, {}, true],
  ['a lower price', 1, {}, false],
  ['the postage of another country', 19.9, { shippingAddress: { ...address, selectedCountryCode: 'AT' } }, false],
  ['a free order without a coupon', 0, {}, false],
  [
    'half the postage at a shop that refunds it',
    17.42,
    { pickupAddress: { id: '1', shippingDiscount: 100 }, shippingDiscount: 2.48 },
    true,
  ],
  ['no postage because the page claims so', 14.95, { pickupAddress: { id: '1', shippingDiscount: 100 } }, false],
  ['a coupon', 0, { ...free, couponAmount: 14.95, shippingDiscount: 4.95 }, true],
  ['a coupon that takes more off the goods than they cost', 0, { ...free, couponAmount: 19.9 }, false],
  ['a discount that does not exist', 19.9, { couponAmount: 5 }, false],
  ['a negative discount', 19.9, { shippingFee: 0, shippingDiscount: -4.95 }, false],
  ['a coupon entered twice', 14.9, { couponCode: 'DANKE5,danke5' }, false],
  ['two coupons', 0, { couponCode: 'TESTDRUCK,POSTFREI' }, false],
  ['an unknown delivery type', 19.9, { shippingType: 'Mail-Express' }, false],
  ['the same number of another currency', 19.9, { oemCode: 'NRA-DK' }, true],
  ['an expired coupon', 0, { couponCode: 'SOMMER26' }, false],
  ['no address', 19.9, { shippingAddress: { ...address, city: '' } }, false],
])('checks the total of an order: %s, %d', async (_, price, more, success) => {
  // A refusal must also bring a message, not just the missing success.
  expect(await submit(price, more)).toMatchObject(success ? { success } : { success, message: expect.any(String) });
});

it('keeps one open order for a cart, and hides it from the order list until it is paid', async () => {
  const first = orderOf(await submit(19.9));
  expect(orderOf(await submit(19.9, { orderNumber: first }))).toBe(first);
  // The order is found through the cart, so leaving out its number makes no second one.
  expect(orderOf(await submit(19.9))).toBe(first);
  expect(await post('account/orders', { page: 1, limit: 10 })).toMatchObject({ data: [], totalRecord: 0 });
  // An unpaid order leaves the cart as it was, so the customer can still change it.
  expect(await linesLeft()).toBe(1);
});

// The columns are the chosen outcome, the provider's result code, the order's status and the lines
// left in the cart. A wrong code gives no result code at all. A pending payment leaves the order
// open but empties the cart.
it.each([
  ['authorised', 'Authorised', 'paid', 0],
  ['refused', 'Refused', 'open', 1],
  ['wrong-code', undefined, 'open', 1],
  ['error', 'Error', 'open', 1],
  ['pending', 'Pending', 'open', 0],
])('card payment: %s', async (outcome, resultCode, status, left) => {
  const order = orderOf(await submit(19.9));
  const reply = await pay(order, outcome);
  expect(reply.resultCode).toBe(resultCode);
  expect([statusOf(order), await linesLeft()]).toEqual([status, left]);
  // The page claims "paid" in every case, and the shop must believe it only if its own records
  // agree. A reply without a reference gets a made-up one.
  const claim = {
    orderCode: order,
    paymentStatus: 'paid',
    paymentMethod: 'scheme',
    transID: reply.pspReference ?? 'x',
  };
  expect(await post('cart/paymentstatus', claim)).toMatchObject({ success: status === 'paid' });
  // The claim itself must not have changed the order either.
  expect(statusOf(order)).toBe(status);
});

// The empty outcome stands for a customer who comes back without choosing anything on the bank's
// page, which has to count as cancelled.
it.each([
  ['authorised', 'Authorised', 'paid'],
  ['refused', 'Refused', 'open'],
  ['cancelled', 'Cancelled', 'open'],
  ['error', 'Error', 'open'],
  ['', 'Cancelled', 'open'],
])("card payment at the bank's page: %s", async (outcome, resultCode, status) => {
  const order = orderOf(await submit(19.9));
  const { action } = (await pay(order, 'redirect')) as { action: { url: string } };
  // The action's address ends in the payment's id, which is also what the bank's page hands back
  // as the result.
  let redirectResult = action.url.split('/').at(-1)!;
  if (outcome) {
    // Without "manual", fetch would follow the redirect to the return address, where no page
    // answers, and the location couldn't be read.
    const left = await fetch(`${action.url}/${outcome}`, { method: 'POST', redirect: 'manual' });
    const back = new URL(left.headers.get('location')!);
    // The result must be added to the query without losing the page's own parameter or its route
    // behind the "#".
    expect([back.searchParams.get('a'), back.hash]).toEqual(['b', '#/app/warenkorb']);
    redirectResult = back.searchParams.get('redirectResult')!;
  }
  // A function, so that each call sends a new request. The second must give the same answer as the
  // first.
  const details = () => ask(shop, 'adyen/paymentdetails', { payload: '', redirectResult });
  // Reloading the page repeats the request.
  for (const reply of [await details(), await details()])
    expect(reply).toMatchObject({ resultCode, merchantReference: order });
  expect(statusOf(order)).toBe(status);
});

it('takes the money once despite repeated, parallel and late attempts', async () => {
  const order = orderOf(await submit(19.9));
  const uniqueKey = crypto.randomUUID();
  // Two attempts share a key, one has its own, and one goes through the bank's page. Together they
  // cover a repeated request, a second click and a second tab.
  const replies = await Promise.all([
    pay(order, 'authorised', { uniqueKey }),
    pay(order, 'authorised', { uniqueKey }),
    pay(order, 'authorised'),
    pay(order, 'redirect'),
  ]);
  // One common reference means that all four replies describe the same payment.
  expect(new Set(replies.map((reply) => reply.pspReference)).size).toBe(1);
  const taken = shop.database.all("select 1 from payments where reference = ? and state = 'authorised'", order);
  expect(taken).toHaveLength(1);
  // The reply with the order got lost, so the customer submits again. The cart is empty by now.
  expect(orderOf(await submit(19.9, { orderNumber: order }))).toBe(order);
});

it('completes a pending payment, and starts no second one beside it', async () => {
  const order = orderOf(await submit(19.9));
  await pay(order, 'pending');
  // The second attempt asks for "authorised" but gets the state of the first, which shows that no
  // new payment was made.
  expect(await pay(order, 'authorised')).toMatchObject({ resultCode: 'Pending' });
  // Submitting the same purchase again is refused while its payment is pending.
  expect(await submit(19.9)).toMatchObject({ code: 7 });
  // Another product can be ordered in the meantime.
  await post('cart/add', { cartData: { items: [{ productCode: 'GB-21', quantity: 1 }] } });
  // The cart has a new line since the pending order, so this is a different purchase and gets its
  // own number.
  expect(orderOf(await submit(19.9))).not.toBe(order);
  // One minute is enough for the pending payment to complete. Reading the order list then triggers
  // it, and the second, unpaid order stays hidden.
  now = new Date(now.getTime() + 60_000);
  expect(await post('account/orders', { page: 1, limit: 10 })).toMatchObject({ data: [{ OrderNumber: order }] });
  expect(statusOf(order)).toBe('paid');
});

it.each([
  ['with the order’s number', true],
  ['without it', false],
])('does not repeat an order that a late payment has paid, %s', async (_, isNamed) => {
  const orderNumber = orderOf(await submit(19.9));
  await pay(orderNumber, 'pending');
  now = new Date(now.getTime() + 60_000);
  // No request comes between moving the clock and this one, so submitting must itself notice that
  // the payment has completed.
  const again = await submit(19.9, isNamed ? { orderNumber } : {});
  // With the number, the shop can answer with the paid order. Without it, the shop refuses instead
  // of creating a second order.
  expect(again).toMatchObject(isNamed ? { data: { order: orderNumber } } : { code: 7 });
  expect(statusOf(orderNumber)).toBe('paid');
  // The highest user id belongs to the guest of this test, who was created last.
  expect(shop.database.all('select 1 from orders where userId = (select max(userId) from orders)')).toHaveLength(1);
});

it('leaves one order to pay when two carts are merged', async () => {
  const first = orderOf(await submit(19.9));
  // This payment stays waiting at the bank's page while the second order appears.
  const { action } = (await pay(first, 'redirect')) as { action: { url: string } };
  const { userId } = shop.database.get<{ userId: number }>('select userId from orders where id = ?', Number(first))!;
  // Copies the order's row. The id is null so that the database assigns a new one, which leaves
  // the customer with two open orders, as after a merge.
  const second = shop.database.insert('orders', {
    ...shop.database.get<Json>('select * from orders where id = ?', Number(first))!,
    id: null,
  });
  // The newer of the two open orders is the one that goes on.
  expect(orderOf(await submit(19.9))).toBe(String(second));
  // The bank confirms the older order's payment only now, and that must not leave the customer
  // with two paid orders.
  await fetch(`${action.url}/authorised`, { method: 'POST', redirect: 'manual' });
  await pay(String(second), 'authorised');
  const paid = "select id from orders where status = 'paid' and userId = ?";
  expect(shop.database.all(paid, userId)).toEqual([{ id: second }]);
});

it("completes a card payment after the bank's check, even if the page is gone", async () => {
  const orderNumber = orderOf(await submit(19.9));
  // The type is left out, which makes this the first of the two card requests. The currency is in
  // lower case, unlike in the other requests.
  const card = { orderNumber, amount: 1990, currency: 'eur', token: 'tok_4242', stripePaymentType: 'charge' };
  const { intent } = await post('payment/stripe', card);
  expect(statusOf(orderNumber)).toBe('open');
  // Confirms at the bank but skips the page's second request, as if the page had been closed. The
  // next ordinary request has to complete the order.
  await fetch(`${shop.url}/payment/card/${String(intent)}/confirmed`, { method: 'POST' });
  await post('account/orders', { page: 1, limit: 10 });
  expect(statusOf(orderNumber)).toBe('paid');
  // A payment for another order doesn't count.
  await post('cart/add', { cartData: { items: [{ productCode: 'GB-21', quantity: 1 }] } });
  // Combines the new order's number with the payment of the order that is already paid.
  const next = {
    ...card,
    orderNumber: orderOf(await submit(19.9)),
    type: 'fullProcess',
    intentResponce: { id: intent },
  };
  expect(await post('payment/stripe', next)).toMatchObject({ success: false });
});

it('refuses a payment in another currency', async () => {
  const orderCode = orderOf(await submit(19.9));
  // The number matches the order's total, but it is in kroner and not in euros.
  const made = await fetch(`${shop.url}/payment/paypal/orders`, {
    method: 'POST',
    headers: { 'content-type': 'application/json' },
    body: JSON.stringify({ amount: 19.9, currency: 'DKK' }),
  });
  const { id: transID } = (await made.json()) as { id: string };
  // Takes the payment through to its end, so that the refusal below can't come from a payment that
  // is merely unfinished.
  for (const step of ['approve', 'complete'])
    await fetch(`${shop.url}/payment/paypal/${transID}/${step}`, { method: 'POST' });
  const claim = { orderCode, paymentMethod: 'PayPal', paymentStatus: 'paid', transID };
  expect(await post('cart/paymentstatus', claim)).toMatchObject({ success: false });
});

it('refuses payments for a changed order, and payments by another customer', async () => {
  const order = orderOf(await submit(19.9));
  const { action } = (await pay(order, 'redirect')) as { action: { url: string } };
  const stranger = await guestOf(shop);
  expect(await pay(order, 'authorised', {}, stranger)).toMatchObject({ success: false });
  // Claims 1.00 instead of 19.90 for the customer's own order.
  expect(await pay(order, 'authorised', { amount: { value: 100, currency: 'EUR' } })).toMatchObject({ success: false });
  await post('cart/add', { cartData: { items: [{ productCode: 'GB-21', quantity: 1 }] } });
  // Two boxes and the higher postage: 2 × 14.95 + 5.95 = 35.85. The payment at the bank's page was
  // opened for 19.90 and no longer covers the order, so confirming it must not pay it.
  await submit(35.85, { shippingFee: 5.95 });
  await fetch(`${action.url}/authorised`, { method: 'POST', redirect: 'manual' });
  expect(statusOf(order)).toBe('open');
});

// Paying in the shop needs a pickup address, and a guest can't buy on account. An accepted choice
// becomes the order's status and empties the cart.
it.each([
  ['on account, as a guest', 'Invoice', 'postpayment', {}, false],
  ['in advance', 'Prepayment', 'postpayment', {}, true],
  ['in the shop, for an order sent by mail', 'Shop', 'Unpaid', {}, false],
  ['in the shop', 'Shop', 'Unpaid', { pickupAddress: { id: '3' } }, true],
])('pays later: %s', async (_, paymentMethod, paymentStatus, more, success) => {
  const orderCode = orderOf(await submit(19.9, more));
  const choice = { orderCode, paymentMethod, paymentStatus, transID: '' };
  expect(await post('cart/paymentstatus', choice)).toMatchObject({ success });
  expect([statusOf(orderCode), await linesLeft()]).toEqual(success ? [paymentStatus, 0] : ['open', 1]);
});

it('charges a PayPal payment only after the customer has approved it', async () => {
  const orderNo = orderOf(await submit(19.9));
  const purchase_units = [{ amount: { value: '19.90', currency_code: 'EUR' } }];
  const { id } = (await post('paypal/createorder', { orderNumber: orderNo, purchase_units })).data as { id: string };
  const approval = { orderID: id, orderNo };
  expect(await post('paypal/payments', approval)).toMatchObject({ success: false });
  // Only approves the payment. The shop's own request afterwards takes the money, so "complete"
  // isn't called here.
  await fetch(`${shop.url}/payment/paypal/${id}/approve`, { method: 'POST' });
  expect(await post('paypal/payments', approval)).toMatchObject({ success: true });
  expect(statusOf(orderNo)).toBe('paid');
});
