/*
 * Runs the updater with the real feed client against a local feed server, so checks, downloads and
 * checksums really happen. Installing, messages to the page, the host's dialog and the payment
 * check are mocks. A test changes the shared `state` to decide what the feed offers next, then
 * sends requests and looks at which mocks were called. Every test gets its own server and download
 * folder.
 */
import { mkdtempSync, readdirSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { type FeedState, startUpdateFeed } from '../../tools/update-feed';
import type { UpdateDownloadRequest } from '../bridge-contract';
import { FeedUpdates } from './feed-updates';
import { Updater } from './updater';

/**
 * The server is given this object, so tests change its fields and never replace it.
 */
const state: FeedState = { version: '1.10.0' };
let feed: Awaited<ReturnType<typeof startUpdateFeed>>;
let folder: string;
beforeEach(async () => {
  // Names `fault` explicitly, because `Object.assign` would otherwise keep the value of the
  // previous test.
  Object.assign(state, { version: '1.10.0', fault: undefined, downloadMs: 0 });
  feed = await startUpdateFeed(state);
  folder = mkdtempSync(join(tmpdir(), 'updates-'));
});
afterEach(async () => {
  // Faked timers would otherwise stay in place for the next test.
  vi.useRealTimers();
  await feed.close();
  rmSync(folder, { recursive: true });
});

/**
 * Builds an updater for the running version 1.9.0. The feed's 1.10.0 is newer only because
 * versions are compared by number; as plain text, "1.10.0" would come before "1.9.0". The dialog
 * answers 0 by default, which is the button "Later".
 */
function start(isStoreBuild = false) {
  const install = vi.fn();
  const send = vi.fn();
  const ask = vi.fn(async () => 0);
  const client = new FeedUpdates({ feed: feed.url, version: '1.9.0', folder, install });
  const isPaying = vi.fn(async () => false);
  const updater = new Updater({ client, isStoreBuild, send, ask, clearCache: () => {}, isPaying });
  // Lists each event name once, in the order of its first appearance, because progress is reported
  // for every part of a download.
  const heard = () => [...new Set(send.mock.calls.map(([event]) => String(event)))];
  return { updater, install, send, ask, heard, isPaying };
}

const mandatory: UpdateDownloadRequest = { startDownlaod: true, forceDownload: true };
const userCheck: UpdateDownloadRequest = { startDownlaod: true, userInitiatedUpdateCheck: true, forceDownload: false };
const userDownload: UpdateDownloadRequest = { ...userCheck, userClickedStartDownload: true };

it('downloads a mandatory update and installs it without asking', async () => {
  const { updater, install, heard, ask } = start();
  // Fakes `setTimeout` alone and before the request, so that the delay before installing can be
  // skipped while the download runs normally.
  vi.useFakeTimers({ toFake: ['setTimeout'] });
  await updater.request(mandatory);
  expect(heard()).toEqual(['onUpdateProgress', 'onUpdateComplete']);
  expect(install).not.toHaveBeenCalled();
  vi.advanceTimersByTime(3000);
  expect(install).toHaveBeenCalledWith(expect.stringContaining(folder), '1.10.0');
  expect(ask).not.toHaveBeenCalled();
});

it('lets the customer decide on each step of an update they asked for', async () => {
  const { updater, install, send, heard } = start();
  await updater.request(userCheck);
  // Compares the whole list of calls, which also proves that no download has started yet.
  expect(send.mock.calls).toEqual([
    ['onCheckForUpdates', expect.objectContaining({ isUpdateAvailable: true, versionInfo: { version: '1.10.0' } })],
  ]);
  await updater.request(userDownload);
  expect(heard()).toEqual(['onCheckForUpdates', 'onUpdateProgress', 'onUpdateComplete']);
  expect(install).not.toHaveBeenCalled();
  await updater.request({ ...userCheck, installNow: true });
  expect(install).toHaveBeenCalledOnce();
});

it('asks whether to install an update after downloading it in the background', async () => {
  const { updater, install, send, ask } = start();
  // 1 is the index of "Install Now" in the list of buttons.
  ask.mockResolvedValue(1);
  updater.setTexts({ title: 'Update', message: 'Neu!' });
  await updater.request({ startDownlaod: false });
  updater.stop();
  // A background download stays invisible to the page; the customer only sees the host's dialog.
  expect(send).not.toHaveBeenCalled();
  expect(ask).toHaveBeenCalledWith(
    expect.objectContaining({ title: 'Update', message: 'Neu!', buttons: ['Later', 'Install Now'] }),
  );
  expect(install).toHaveBeenCalledOnce();
});

it('never lets a key press install an update, and asks only once a day', async () => {
  const { updater, ask } = start();
  for (let pages = 0; pages < 3; pages++) await updater.request({ startDownlaod: false });
  updater.stop();
  expect(ask).toHaveBeenCalledOnce();
  // Passes if the dialog's options name no default button.
  expect(ask).toHaveBeenCalledWith(expect.not.objectContaining({ defaultButton: expect.anything() }));
});

it('asks about an update only after the customer has paid', async () => {
  const { updater, ask, isPaying } = start();
  // Only the first answer is true. After that, the mock returns false again.
  isPaying.mockResolvedValueOnce(true);
  vi.useFakeTimers({ toFake: ['setTimeout'] });
  // Isn't awaited here, because the request stays pending until the faked time moves on.
  const asked = updater.request({ startDownlaod: false });
  await vi.waitFor(() => expect(isPaying).toHaveBeenCalled());
  expect(ask).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(10 * 60_000);
  await asked;
  updater.stop();
  expect(ask).toHaveBeenCalledOnce();
});

// The check for 1.11.0 has already replaced the known release when its download fails. The client
// records a download only after the checksum matches, so the file and version of 1.10.0 stay
// together.
it('installs the older update under its own version if a newer one is damaged', async () => {
  const { updater, install } = start();
  await updater.request(userDownload);
  Object.assign(state, { version: '1.11.0', fault: 'wrong' });
  await updater.request(userDownload);
  await updater.request({ ...userCheck, installNow: true });
  expect(install).toHaveBeenCalledWith(expect.stringContaining(folder), '1.10.0');
});

it("asks in the host's own dialog after the daily check, even if the customer has checked before", async () => {
  // Equals the running version, so neither of the first two requests finds an update.
  state.version = '1.9.0';
  const { updater, heard, ask } = start();
  // Has to come before the first request, so that the daily timer is a faked one.
  vi.useFakeTimers({ toFake: ['setInterval'] });
  await updater.request({ startDownlaod: false });
  await updater.request(userCheck);
  state.version = '1.10.0';
  vi.advanceTimersByTime(24 * 60 * 60 * 1000);
  await vi.waitFor(() => expect(ask).toHaveBeenCalledOnce());
  updater.stop();
  // The one event comes from the customer's own check; the daily check reports nothing to the
  // page.
  expect(heard()).toEqual(['onCheckForUpdates']);
});

it('answers a second request during a download without starting another one', async () => {
  // Slows the download down, so that the second request arrives while it is still running.
  state.downloadMs = 300;
  const { updater, send } = start();
  const first = updater.request(userDownload);
  await vi.waitFor(() => expect(send).toHaveBeenCalledWith('onUpdateProgress', expect.anything()));
  await updater.request(userDownload);
  expect(send).toHaveBeenLastCalledWith('onCheckForUpdates', expect.objectContaining({ isDownloading: true }));
  await first;
  // One completion for two requests shows that they shared a single download.
  expect(send.mock.calls.filter(([event]) => event === 'onUpdateComplete')).toHaveLength(1);
});

// The last row already fails at the check, because the client throws on any unsuccessful status.
// The two rows before it fail during the download.
it.each<[string, Partial<FeedState>, string]>([
  ['nothing newer', { version: '1.9.0' }, 'No update available'],
  ['an interrupted download', { fault: 'broken' }, 'Error while Downloading Update: '],
  ['a wrong checksum', { fault: 'wrong' }, 'Error while Downloading Update: sha512 checksum mismatch'],
  ['a closed feed', { fault: 'closed' }, 'Error while checking updates: The update feed answered 403'],
])('reports %s and leaves nothing to install', async (_, change, message) => {
  const { updater, install, send } = start();
  Object.assign(state, change);
  await updater.request(mandatory);
  expect(send).toHaveBeenLastCalledWith('onUpdateError', expect.stringContaining(message));
  await updater.request({ installNow: true });
  expect(install).not.toHaveBeenCalled();
  // The client creates "pending" before it fetches the installer, so the folder may remain. The
  // partial file in it has to be gone.
  expect(readdirSync(folder, { recursive: true }).filter((name) => name !== 'pending')).toEqual([]);
});
