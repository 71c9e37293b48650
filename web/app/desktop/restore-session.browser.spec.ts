/*
 * Checks in a real browser what `restoreSession` puts into local storage, both from text that the
 * page itself has saved through the bridge and from older formats.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { activityKey, keepValue } from '#web/core/kept-values';
import { restoreSession } from './restore-session';

beforeEach(() => localStorage.clear());
afterEach(() => {
  localStorage.clear();
  delete window.desktopBridge;
});

/**
 * Empties the storage first, as at a start of the program, so that only restored values can be
 * found afterwards.
 */
const start = (text: string) => {
  localStorage.clear();
  window.desktopBridge = { loadUserInfo: async () => text } as never;
  return restoreSession();
};

it('keeps the coupon of a link for the next start, even if nobody is signed in', async () => {
  const saveUserInfo = vi.fn(async (_session: string) => {});
  window.desktopBridge = { saveUserInfo } as never;
  keepValue('couponcode', 'FOTO10');
  // The value reaches the host some time after `keepValue` returns.
  await vi.waitFor(() => expect(saveUserInfo).toHaveBeenCalled());
  await start(saveUserInfo.mock.lastCall![0]);
  expect(Object.fromEntries(Object.entries(localStorage))).toEqual({ couponcode: 'FOTO10' });
});

const user = '{"auth":"token"}';
// Text that isn't JSON becomes `userInfo` as a whole. In a session, `openProjects` is dropped
// because it is null, and `lastActivity` moves to `activityKey`.
it.each([
  ['only the user, not as JSON', 'token', { userInfo: 'token' }],
  [
    'a session with an order',
    JSON.stringify({ userInfo: user, lastActivity: 'now', openProjects: null, orderNo: '4711' }),
    { userInfo: user, [activityKey]: 'now', orderNo: '4711' },
  ],
])('reads the files of earlier versions: %s', async (_, text, stored) => {
  await start(text);
  expect(Object.fromEntries(Object.entries(localStorage))).toEqual(stored);
});
