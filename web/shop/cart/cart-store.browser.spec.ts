import { TestBed } from '@angular/core/testing';
import { expect, it } from 'vitest';
import { DataService } from '#web/api/data-service';
import { Counts } from '#web/api/session/counts';
import { Toasts } from '#web/core/toasts';
import { CartStore } from './cart-store';
import { lineOf } from './model/testing';
import { cartTotals } from './model/totals';

it('reckons in the order of the shop, and shows what came last first', async () => {
  const lines = [
    lineOf({ id: 1, productCode: 'A' }, {}, [{ additionalPrice: '3.00' }]),
    lineOf({ id: 2, productCode: 'B' }, {}, [{ additionalPrice: '2.00' }]),
  ];
  const shop = {
    loadCart: async () => ({ success: true, data: { cartData: { items: lines.map(({ item }) => item) } } }),
    getProductInformation: async () => ({ success: true, data: [] }),
    productInfoMulti: async () => ({
      success: true,
      data: { productInfo: lines.map(({ item, prices }) => ({ [item.productCode]: prices })) },
    }),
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
});
