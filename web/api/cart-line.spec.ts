import { expect, it, vi } from 'vitest';
import { printUnchanged } from './cart-line';
import type { DataService } from './data-service';

it('turns off photo optimisation only for the newest line of a project', async () => {
  const items = [
    { id: 3, albumCode: 'BOOK' },
    { id: 12, albumCode: 'BOOK' },
    { id: 13, albumCode: 'CARD' },
  ];
  const updateCartItems = vi.fn(async () => ({ success: true }));
  const loadCart = async () => ({ success: true, data: { cartData: { items } } });
  await printUnchanged({ loadCart, updateCartItems } as unknown as DataService, ['BOOK']);
  expect(updateCartItems.mock.calls).toMatchObject([[{ cartId: 12, isOptimize: 'No' }]]);
});
