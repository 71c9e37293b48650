import { TestBed } from '@angular/core/testing';
import { expect, it } from 'vitest';
import { DataService } from '#web/api/data-service';
import { Counts } from '#web/api/session/counts';
import { UserSessionService } from '#web/api/session/user-session-service';
import { Toasts } from '#web/core/toasts';
import { Payments } from '#web/shop/payment/payments';
import { CartStore } from './cart-store';
import { CheckoutStore } from './checkout-store';
import { DeliveryStore } from './delivery-store';
import { lineOf } from './model/testing';
import { cartTotals } from './model/totals';

it('reckons in the order of the shop, shows what came last first, counts each press, and orders only what is shown', async () => {
  const lines = [
    lineOf({ id: 1, productCode: 'A' }, {}, [{ additionalPrice: '3.00' }]),
    lineOf({ id: 2, productCode: 'B' }, {}, [{ additionalPrice: '2.00' }]),
  ];
  const asked: number[] = [];
  const shop = {
    loadCart: async () => ({ success: true, data: { cartData: { items: lines.map(({ item }) => item) } } }),
    getProductInformation: async () => ({ success: true, data: [] }),
    productInfoMulti: async () => ({
      success: true,
      data: { productInfo: lines.map(({ item, prices }) => ({ [item.productCode]: prices })) },
    }),
    updateCartItems: async ({ Quantity }: { Quantity: number }) => (asked.push(Quantity), { success: true }),
    getOrderSubmit: async () => ({ success: true, data: { order: '4711' } }),
    async checkCouponValidity() {
      await cart.step(line!, 1);
      return { success: true, message: '', data: { cartData: { items: [] } } };
    },
  };
  const delivery = { country: 'DE', shippingType: 'MAIL', pickupPercent: 0 };
  const none = () => undefined;
  const ways = { isPickup: none, pickupShop: none, shipping: none, billing: none, areSame: none };
  TestBed.configureTestingModule({
    providers: [
      CartStore,
      CheckoutStore,
      { provide: DataService, useValue: shop },
      { provide: Counts, useValue: { cartHas: () => undefined } },
      { provide: Toasts, useValue: { error: () => undefined } },
      { provide: DeliveryStore, useValue: { ...ways, delivery: () => delivery, ensureSaved: async () => true } },
      { provide: Payments, useValue: { note: none } },
      { provide: UserSessionService, useValue: { user: none } },
    ],
  });
  const cart = TestBed.inject(CartStore);
  await cart.load();
  // Both begin at 4.90: the first one of the shop's cart leads, so the second adds its further price.
  const { shipping } = cartTotals(cart.lines(), delivery);
  expect(shipping).toBe(6.9);
  expect(cart.newestFirst().map(({ item }) => item.id)).toEqual([2, 1]);
  const checkout = TestBed.inject(CheckoutStore);
  await checkout.placeOrder();
  expect(checkout.orderNumber()).toBe('4711');
  // The second and third come while the shop answers the first.
  const [line] = cart.lines();
  await Promise.all([cart.step(line!, 1), cart.step(line!, 1), cart.step(line!, 1)]);
  expect(Number(cart.lines()[0]!.item.quantity)).toBe(4);
  expect(asked.at(-1)).toBe(4);
  // The order has one copy, and nobody pays it for four.
  expect(checkout.orderNumber()).toBe('');
  // A coupon that was checked for one number of copies takes nothing off another.
  expect(await checkout.checkCoupon(['A1'])).toBeUndefined();
  // The shop's cart still has one copy, as after a change in another window: nothing is ordered unseen.
  expect(await checkout.placeOrder()).toBe('changed');
});
