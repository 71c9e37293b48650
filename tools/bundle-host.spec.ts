/*
 * Bundles the host, then searches the written preload script for `require` calls, of which exactly
 * one may remain, the one for `electron`.
 */
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, it } from 'vitest';
import { bundleHost, hostEntry } from './bundle-host';

it('the desktop runtime gets a preload script that needs nothing but the runtime', async () => {
  await bundleHost();
  const preload = readFileSync(join(hostEntry, '../preload.cjs'), 'utf8');
  expect([...preload.matchAll(/require\("([^"]+)"\)/g)].map(([, name]) => name)).toEqual(['electron']);
});
