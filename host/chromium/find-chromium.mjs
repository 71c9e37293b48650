/*
 * Collects candidate folders once at import, `PATH` first and then the usual install locations,
 * and tries every name in a folder before moving to the next.
 */
import { accessSync, constants, statSync } from 'node:fs';
import { delimiter, join } from 'node:path';

const names = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable', 'chrome.exe', 'msedge.exe'];
const places = [
  ...(process.env.PATH ?? '').split(delimiter),
  '/snap/bin',
  '/Applications/Google Chrome.app/Contents/MacOS',
  '/Applications/Chromium.app/Contents/MacOS',
  ...[process.env.PROGRAMFILES, process.env['PROGRAMFILES(X86)'], process.env.LOCALAPPDATA].flatMap((folder) =>
    folder ? [join(folder, 'Google/Chrome/Application'), join(folder, 'Microsoft/Edge/Application')] : [],
  ),
];

/** The installed Chromium, Chrome or Edge: `CHROME_BIN` if it is set, else the first one found. */
export function findChromium() {
  // A path in `CHROME_BIN` is returned without the `isProgram` check, so a wrong one only shows up
  // when the browser is started.
  const found =
    process.env.CHROME_BIN ?? places.flatMap((place) => names.map((name) => join(place, name))).find(isProgram);
  if (!found) throw new Error('Chromium was not found: install it, or set CHROME_BIN to its path.');
  return found;
}

function isProgram(path) {
  try {
    accessSync(path, constants.X_OK);
    // A folder can pass the `X_OK` check as well, so the path must also be a regular file.
    return statSync(path).isFile();
  } catch {
    return false;
  }
}
