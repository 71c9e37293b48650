import { TestBed } from '@angular/core/testing';
import { expect, it } from 'vitest';
import { DataService } from '#web/api/data-service';
import { Counts } from '#web/api/session/counts';
import { Toasts } from '#web/core/toasts';
import { CartStore } from './cart-store';
import { lineOf } from './model/testing';
import { cartTotals } from './model/totals';

it('reckons in the order of the shop, shows what came last first, and counts each press', async () => {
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
  };
  TestBed.configureTestingModule({
    providers: [
      CartStore,
      { provide: DataService, useValue: shop },
      { provide: Counts, useValue: { cartHas: () => undefined } },
      { provide: Toasts, useValue: {} },
    ],
  });
  const cart = TestBed.inject(CartStore);
  await cart.load();
  // Both begin at 4.90: the first one of the shop's cart leads, so the second adds its further price.
  const { shipping } = cartTotals(cart.lines(), { country: 'DE', shippingType: 'MAIL', pickupPercent: 0 });
  expect(shipping).toBe(6.9);
  expect(cart.newestFirst().map(({ item }) => item.id)).toEqual([2, 1]);
  // The second and third come while the shop answers the first.
  const [line] = cart.lines();
  await Promise.all([cart.step(line!, 1), cart.step(line!, 1), cart.step(line!, 1)]);
  expect(Number(cart.lines()[0]!.item.quantity)).toBe(4);
  expect(asked.at(-1)).toBe(4);
});
