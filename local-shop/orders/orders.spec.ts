/*
 * Takes one guest's order through a running shop, from filling the cart to payment, and then reads
 * it back as a list entry, as details and as a PDF. A second guest asks for the same order number
 * and has to be refused each time. The steps build on each other, so their order matters.
 */
import { expect, it } from 'vitest';
import type { Json } from '../fields';
import { startShop } from '../server';
import { ask, guestOf } from '../testing';

it('shows an order and its invoice to its owner only, and orders it again', async () => {
  const shop = await startShop();
  const [token, stranger] = [await guestOf(shop), await guestOf(shop)];
  const post = (path: string, data: Json | Json[], as = token) => ask(shop, path, data, as);
  const address = { firstName: 'Zoë (Ada)', street: 'Weg', city: 'Köln', selectedCountryCode: 'DE' };
  await post('cart/add', { cartData: { items: [{ productCode: 'GB-21', quantity: 2 }] } });
  const { items } = ((await post('cart/load', {})).data as { cartData: { items: { id: number }[] } }).cartData;
  // Has to happen before the order is submitted, because the order copies this option from the
  // cart line. The details below expect it back.
  await post('cart/updateitems', [{ cartId: items[0]!.id, isOptimize: 'No' }]);
  // Two pieces at 14.95 make 29.90, and 5.95 postage brings that to 35.85. The shop refuses the
  // order if these amounts don't match its own calculation.
  const price = { grosstotal: 35.85, paidAmount: 35.85, shippingFee: 5.95 };
  const sent = await post('cart/submitorder', { ...price, shippingAddress: address, billingAddress: address });
  const { order } = sent.data as { order: string };
  const payment = { uniqueKey: 'a', reference: order, amount: { value: 3585, currency: 'EUR' }, paymentMethod: {} };
  await post('adyen/payments', payment);

  expect(await post('account/orders', {})).toMatchObject({
    totalRecord: 1,
    data: [
      { OrderNumber: order, totalAmount: 35.85, consumerOrderStatusCode: 'INP', albumData: [{ isRenderable: 'No' }] },
    ],
  });
  const detail = { orderid: order, page: 1, limit: 10 };
  const lines = (await post('account/orderdetail', detail)).data;
  const sums = { quantity: 2, unitPrice: 14.95, totalPrice: 29.9 };
  expect(lines).toMatchObject([{ ...sums, isOptimize: 'No', BillFirstName: 'Zoë (Ada)' }]);
  const { invoicePdfUrl } = await post('order/printinvoice', { orderNumber: order });
  const file = await fetch(String(invoicePdfUrl));
  expect((await file.text()).startsWith('%PDF')).toBe(true);
  for (const [path, data] of [
    ['account/orderdetail', detail],
    ['order/printinvoice', { orderNumber: order }],
    ['order/trackingdetail', { orderNumber: order }],
    ['order/cancel', { orderNumber: order }],
  ] as const)
    expect(await post(path, data, stranger)).toMatchObject({ success: false });

  // Sends the detail lines back unchanged, so that reply must keep the field names that `cart/add`
  // reads, such as `productCode` and `quantity`.
  await post('cart/add', { cartData: { items: lines } });
  expect(await post('cart/load', {})).toMatchObject({ data: { cartData: { items: [{ quantity: 2 }] } } });
  await shop.close();
});
