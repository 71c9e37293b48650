/*
 * Checks the written form of byte counts, with the step from 1023 B to 1 KB, and the cache folder
 * for a given system.
 */
import { expect, it } from 'vitest';
import { formatBytes } from './format-bytes';
import { getUpdateCacheDir } from './update-cache';

it.each([
  [0, '0 B'],
  [1023, '1023 B'],
  [1024, '1 KB'],
  [1536, '1.5 KB'],
  [1048576, '1 MB'],
  [0.5, '0.5 B'],
])('%d bytes are written as %s', (bytes, text) => expect(formatBytes(bytes)).toBe(text));

it('finds the update cache of each system by the cleaned name of the program', () => {
  // Spaces become hyphens, capitals become small and brackets disappear.
  expect(getUpdateCacheDir('velkor DUX4 (de)', 'win32', '/home')).toBe('/home/AppData/Local/velkor-dux4-de-updater');
  expect(getUpdateCacheDir('x', 'linux', '/home')).toBe('/home/.cache/x-updater');
});
