/*
 * Runs two copies of one download at the same time in a real temporary folder that already holds a
 * file of that name.
 */
import { mkdtempSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, it } from 'vitest';
import { keepDownload } from './keep-download';

it('a download never replaces a file', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'downloads-'));
  const file = join(folder, 'temporary');
  writeFileSync(file, 'new');
  writeFileSync(join(folder, 'prices.pdf'), 'old');
  const download = { path: async () => file, suggestedFilename: () => 'prices.pdf' };
  // Both calls find "prices.pdf" taken and compete for number 1; the loser goes on to 2. Their
  // contents are equal, so the order doesn't matter.
  await Promise.all([keepDownload(download, folder), keepDownload(download, folder)]);
  const texts = readdirSync(folder).map((name) => [name, readFileSync(join(folder, name), 'utf8')]);
  expect(Object.fromEntries(texts)).toEqual({
    'prices.pdf': 'old',
    'prices (1).pdf': 'new',
    'prices (2).pdf': 'new',
    temporary: 'new',
  });
  rmSync(folder, { recursive: true });
});
