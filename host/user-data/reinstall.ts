import { existsSync, mkdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';

/**
 * Starts with an empty local storage after another version was installed: what an older page kept there may not suit the
 * new one. The session file stays, so the customer stays signed in.
 */
export function checkAndClearOnReinstall(folder: string, version: string): void {
  const note = join(folder, 'app-version.txt');
  try {
    if (existsSync(note) && readFileSync(note, 'utf8') === version) return;
    rmSync(join(folder, 'Local Storage'), { recursive: true, force: true });
    mkdirSync(folder, { recursive: true });
    writeFileSync(note, version);
  } catch {
    // The program is more useful with old values than not started.
  }
}
