/*
 * Runs the storage clearing, the session file, the single-instance socket and the detection server
 * on a real disk and real sockets. Each test gets a fresh temporary folder, while the steps within
 * a test build on each other's files. A new object on the same folder plays the restarted program.
 */
import { existsSync, mkdirSync, mkdtempSync, readFileSync, rmSync, statSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { startDetectionServer } from '../servers/detection';
import { checkAndClearOnReinstall } from './reinstall';
import { SessionFile } from './session-file';
import { claimInstance } from './single-instance';

let folder: string;
beforeEach(() => (folder = mkdtempSync(join(tmpdir(), 'host-'))));
afterEach(() => rmSync(folder, { recursive: true }));

it('clears the local storage when the version changes, and keeps it otherwise', () => {
  const kept = join(folder, 'Local Storage');
  // Puts the storage back before each call, so the result shows what this call did: a missing note
  // clears it, the same version keeps it, a different one clears it.
  const remains = (version: string) => {
    mkdirSync(kept, { recursive: true });
    checkAndClearOnReinstall(folder, version);
    return existsSync(kept);
  };
  expect([remains('1.0.0'), remains('1.0.0'), remains('1.0.1')]).toEqual([false, true, false]);
  expect(readFileSync(join(folder, 'app-version.txt'), 'utf8')).toBe('1.0.1');
});

it('stores the session encrypted, reads it back, and can forget it', async () => {
  const session = new SessionFile(folder);
  expect(await session.load()).toBeNull();
  await session.save('{"userInfo":"geheim ü"}');
  expect(readFileSync(join(folder, 'userInfo.enc'), 'utf8')).not.toContain('geheim');
  expect(statSync(join(folder, 'session.key')).mode & 0o077).toBe(0);
  const again = new SessionFile(folder);
  expect(await again.load()).toBe('{"userInfo":"geheim ü"}');
  // Signing out while the session is being read must win.
  const [read] = await Promise.all([again.load(), again.clear()]);
  // load() still waits for the cipher when clear() sets the remembered text to null, so the
  // decrypted text is dropped.
  expect(read).toBeNull();

  // These 47 bytes exceed the 28 for start value and tag, so decryption runs until the tag check
  // fails.
  writeFileSync(join(folder, 'userInfo.enc'), 'damaged by something, long enough for its marks');
  await expect(new SessionFile(folder).load()).rejects.toThrow();
  await session.clear();
  expect(await new SessionFile(folder).load()).toBeNull();

  // The disk was full when the key was made.
  writeFileSync(join(folder, 'session.key'), '');
  // A key of 0 instead of 32 bytes is replaced before encrypting.
  await session.save('{"userInfo":"danach"}');
  expect(await new SessionFile(folder).load()).toBe('{"userInfo":"danach"}');

  // If the text can't be written, it still lasts until the program ends.
  mkdirSync(join(folder, 'userInfo.enc.new'));
  // The folder in the new file's place makes writing fail, after save() has remembered the text.
  await expect(session.save('{"userInfo":"jemand anderes"}')).rejects.toThrow();
  expect(await session.load()).toBe('{"userInfo":"jemand anderes"}');
});

it('passes the arguments of a second start to the first one, and starts again after a crash', async () => {
  const first = await claimInstance(folder, []);
  expect(await claimInstance(folder, ['vlkde://open'])).toBeUndefined();
  const heard = vi.fn();
  first!.onSecondStart(heard);
  await vi.waitFor(() => expect(heard).toHaveBeenCalledWith(['vlkde://open']));
  first!.close();

  // An ordinary file at the socket's address blocks listening and answers nobody, so it is deleted
  // and the second try succeeds.
  writeFileSync(join(folder, 'instance.sock'), '');
  const next = await claimInstance(folder, []);
  expect(next).toBeDefined();
  next!.close();
});

it('tells websites which edition is running, and leaves the port to the first edition', async () => {
  const ping = { version: '1.0.0', protocol: 'vlkde', appId: 'Photos' };
  const first = await startDetectionServer(ping, 0);
  const reply = await fetch(`${first!.url}/ping`, { headers: { origin: 'https://shop.example' } });
  expect(reply.headers.get('access-control-allow-origin')).toBe('*');
  expect(await reply.json()).toEqual({ success: true, ...ping });
  expect((await fetch(first!.url)).status).toBe(404);
  expect(await startDetectionServer(ping, Number(new URL(first!.url).port))).toBeUndefined();
  await first!.close();
});
