/*
 * Runs the cart helpers against shops reduced to the methods they call, and judges them by their
 * result or by the updates they send.
 */
import { expect, it, vi } from 'vitest';
import { addLines, cartLineOf, printUnchanged } from './cart-line';
import type { DataService } from './data-service';

it.each([
  ['after the shop has added the lines', 1, true],
  ['before the shop has added them', 0, false],
])('knows whether lines are in the cart if the connection breaks %s', async (_, arrived, isAdded) => {
  let count = 3;
  const shop = {
    getCartCount: async () => ({ success: true, data: { items: count } }),
    // The count changes before the failure is returned, so `addLines` finds 4 lines where it needs
    // 3 + 1 in the first case, but only 3 in the second.
    addToCart: async () => ((count += arrived), { success: false, reason: 'unreachable' }),
  } as unknown as DataService;
  const reply = await addLines(shop, [cartLineOf({ productCode: 'BOOK', albumCode: 'A' })]);
  expect(reply.success).toBe(isAdded);
});

it('turns off photo optimisation for the added lines that had none, and leaves older lines of the project', async () => {
  const items = [
    { id: 3, albumCode: 'BOOK' },
    { id: 12, albumCode: 'BOOK' },
    { id: 13, albumCode: 'CARD' },
    { id: 14, albumCode: 'BOOK' },
    { id: 15, albumCode: 'BOOK' },
  ];
  const updateCartItems = vi.fn(async () => ({ success: true }));
  const loadCart = async () => ({ success: true, data: { cartData: { items } } });
  const added = (['No', 'No', 'Yes'] as const).map((isOptimize) => ({ albumCode: 'BOOK', isOptimize }));
  await printUnchanged({ loadCart, updateCartItems } as unknown as DataService, added);
  expect(updateCartItems.mock.calls).toMatchObject([[{ cartId: 14 }], [{ cartId: 12, isOptimize: 'No' }]]);
});
