import { existsSync, rmSync } from 'node:fs';
import { homedir } from 'node:os';
import { join } from 'node:path';

const caches: Partial<Record<NodeJS.Platform, string>> = { win32: 'AppData/Local', darwin: 'Library/Caches' };

/** Returns the folder in which the update client stores its downloads. */
export function getUpdateCacheDir(programName: string, platform = process.platform, home = homedir()): string {
  const name = programName
    .toLowerCase()
    .replaceAll(' ', '-')
    .replace(/[^a-z0-9_-]/g, '');
  return join(home, caches[platform] ?? '.cache', `${name}-updater`);
}

/** Deletes a downloaded update, so that the next download starts from the beginning. */
export function clearUpdateCache(folder: string): void {
  const pending = join(folder, 'pending');
  try {
    if (!existsSync(pending)) return console.log('No pending folder found, nothing to clear.');
    rmSync(pending, { recursive: true, force: true });
    console.log('Cleared update cache (pending folder only):', pending);
  } catch (error) {
    console.error('Error clearing update cache:', error);
  }
}
