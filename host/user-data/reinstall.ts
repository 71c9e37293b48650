import { existsSync, mkdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';

/**
 * Clears the local storage after an update, because data of an older page may not work with the new one. The session
 * file stays, so the customer remains signed in.
 */
export function checkAndClearOnReinstall(folder: string, version: string): void {
  const note = join(folder, 'app-version.txt');
  try {
    if (existsSync(note) && readFileSync(note, 'utf8') === version) return;
    rmSync(join(folder, 'Local Storage'), { recursive: true, force: true });
    mkdirSync(folder, { recursive: true });
    writeFileSync(note, version);
  } catch {
    // Starting with old data is better than not starting.
  }
}
