/*
 * Tests a shop from start to close: how it locks and keeps its data folder, which faults it
 * simulates, and how it treats a repeated request. Every test starts its own shop, so its row
 * counts begin at zero. Only the first one uses a folder.
 */
import { mkdirSync, mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, it } from 'vitest';
import { startShop } from './server';
import { ask, guestOf } from './testing';
import type { Trouble } from './trouble';

it('keeps its data between starts, also after it was killed', async () => {
  const data = mkdtempSync(join(tmpdir(), 'shop-'));
  // Demo customers are on by default when there is a folder, so they are turned off here.
  const first = await startShop({ data, demo: false });
  const guest = await ask(first, 'user/getguestsession', {});
  await expect(startShop({ data, demo: false })).rejects.toThrow('Another local shop');
  await first.close();
  // Recreates the lock that a killed shop leaves behind. The next start must get past it.
  mkdirSync(join(data, 'shop.sqlite.lock'));
  const second = await startShop({ data, demo: false });
  const { users } = second.database.get<{ users: number }>('select count(*) users from sessions')!;
  expect(guest.success && users).toBe(1);
  await second.close();
  rmSync(data, { recursive: true });
});

it('simulates the requested faults', async () => {
  // Each operation takes one fault from the front. The fifth finds none and succeeds.
  const troubles: (Trouble | undefined)[] = ['refused', 'broken', 'unreachable', 'lost'];
  const shop = await startShop({ trouble: () => troubles.shift() });
  const sessions = () => shop.database.get<{ count: number }>('select count(*) count from sessions')!.count;
  const attempt = () => ask(shop, 'user/getguestsession', {}).catch(() => 'no answer');
  for (const expected of [{ success: false }, { success: false }]) expect(await attempt()).toMatchObject(expected);
  expect([await attempt(), sessions()]).toEqual(['no answer', 0]);
  // An unreachable shop never ran the operation, but a lost answer means that it did: the session
  // exists.
  expect([await attempt(), sessions()]).toEqual(['no answer', 1]);
  expect(await attempt()).toMatchObject({ success: true });
  await shop.close();
});

it('runs a repeated request once when its first answer was lost', async () => {
  let trouble: Trouble | undefined;
  const shop = await startShop({ trouble: () => trouble });
  const guest = await guestOf(shop);
  const add = () => ask(shop, 'cart/add', { cartData: { items: [{ productCode: 'GB-21' }] } }, guest);
  const lines = () => shop.database.get<{ count: number }>('select count(*) count from cartLines')!.count;
  const lose = async () => {
    trouble = 'lost';
    // The client may already have repeated the request by itself.
    await expect(add()).rejects.toThrow();
    trouble = undefined;
  };
  await lose();
  // The repeat gets its answer without a second line. The same request after that counts as a new
  // one.
  expect([await add(), lines()]).toEqual([{ success: true }, 1]);
  expect([await add(), lines()]).toEqual([{ success: true }, 2]);
  // A customer who has removed the product meanwhile really wants to add it again.
  await lose();
  // The lost request made three lines and this deletion leaves two, so a third proves that the
  // last request really ran.
  const { cartId } = shop.database.get<{ cartId: number }>('select max(id) cartId from cartLines')!;
  await ask(shop, 'cart/deleteitem', { cartId }, guest);
  expect([await add(), lines()]).toEqual([{ success: true }, 3]);
  await shop.close();
});
