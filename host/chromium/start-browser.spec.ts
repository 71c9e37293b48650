/*
 * Starts a real headless browser and watches its profile folder from start to close.
 */
import { mkdirSync, mkdtempSync, readdirSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, it, vi } from 'vitest';
import { startBrowser } from './start-browser';

it('removes the browser profile of a killed program, and its own at the end', async () => {
  const profiles = mkdtempSync(join(tmpdir(), 'profiles-'));
  mkdirSync(join(profiles, 'browser-earlier/Default'), { recursive: true });
  const { context } = await startBrowser(profiles, { width: 400, height: 300 });
  // Old profiles are deleted in the background, so they may still exist when `startBrowser`
  // returns. The one remaining entry is the new profile.
  await vi.waitFor(() => expect(readdirSync(profiles)).toEqual([expect.not.stringMatching('earlier')]));
  await context.close();
  // Deletion begins only when the browser process exits.
  await vi.waitFor(() => expect(readdirSync(profiles)).toEqual([]));
  rmSync(profiles, { recursive: true });
});
