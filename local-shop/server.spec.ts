import { mkdirSync, mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, it } from 'vitest';
import { startShop } from './server';
import { ask } from './testing';

it('keeps its data between starts, also after it was killed', async () => {
  const data = mkdtempSync(join(tmpdir(), 'shop-'));
  const first = await startShop({ data });
  const guest = await ask(first, 'user/getguestsession', {});
  await expect(startShop({ data })).rejects.toThrow('Another local shop');
  await first.close();
  mkdirSync(join(data, 'shop.sqlite.lock'));
  const second = await startShop({ data });
  const { users } = second.database.get<{ users: number }>('select count(*) users from sessions')!;
  expect(guest.success && users).toBe(1);
  await second.close();
  rmSync(data, { recursive: true });
});
