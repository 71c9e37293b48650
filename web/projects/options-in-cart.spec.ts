/*
 * Checks how the options and the number of copies pass between a stored project and its line in
 * the cart. The first test sends an editor's paper to a cart that exists only as mocks, then reads
 * a line's paper back into a project. The second decides which number of copies wins.
 */
import { expect, it, vi } from 'vitest';
import type { DataService } from '#web/api/data-service';
import type { CartItem } from '#web/api/records/cart';
import { testContext, testProduct, testProject } from '#web/document/testing';
import { takeOptionsIntoCart, withCopiesOf, withOptionsOf } from './options-in-cart';

it('gives only the project in the cart the paper that was chosen in the editor', async () => {
  const papers = ['SILK', 'LAYFLAT'].map((code) => ({ code, name: code, description: '', isDefault: code === 'SILK' }));
  const product = testProduct('PHOTOBOOK', { papers });
  const context = testContext('PHOTOBOOK', { product });
  const line = { paperCode: 'SILK', coverCode: '', envelopesCode: '', caseCode: 'BOX' };
  // The first line belongs to another album, so the loop must pass over it although its paper
  // differs, too.
  const items = [
    { ...line, id: 1, albumCode: 'another' },
    { ...line, id: 2, albumCode: context.albumCode },
  ];
  const updateProductItems = vi.fn(async () => ({ success: true }));
  const loadCart = async () => ({ success: true, data: { cartData: { items } } });
  const shop = { loadCart, updateProductItems } as unknown as DataService;
  await takeOptionsIntoCart(shop, [{ project: { ...testProject(product, []), paper: 'LAYFLAT' }, context }]);
  // The outer array must match in length, so a second update would fail here. BOX shows that the
  // line keeps its case when the paper changes.
  expect(updateProductItems.mock.calls).toMatchObject([[{ cartId: 2, paperCode: 'LAYFLAT', caseCode: 'BOX' }]]);
  // A paper that was chosen in the cart isn't replaced by the stored one.
  const chosen = { ...items[1], paperCode: 'LAYFLAT' } as unknown as CartItem;
  expect(withOptionsOf(chosen, testProject(product, []), product).paper).toBe('LAYFLAT');
});

it.each([
  ['cards have the number in the cart, not the one with which they were begun', 'BILET', 10, 10],
  ['cards that left the cart have the number with which they were begun', 'BILET', undefined, 25],
  ['prints are counted in the project', 'PRINT', 1, 25],
])('%s', (_, preview, quantity, copies) => {
  // Without a quantity there is no line at all, so the context keeps its 25 copies.
  const line = quantity ? ({ quantity } as CartItem) : undefined;
  expect(withCopiesOf(line, testContext(preview, { copies: 25 })).copies).toBe(copies);
});
