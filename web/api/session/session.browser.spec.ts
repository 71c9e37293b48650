/*
 * Tests the life of a session in a real browser, from signing in to its end, with the real
 * services and storage but a mocked shop. `start` builds fresh services around the prepared
 * replies, and a test then acts through `UserSessionService` and compares the signals with
 * `localStorage`. Other windows are imitated by changing the storage directly and, where needed,
 * dispatching the event by hand. Storage outlives the services, so it is cleared around each test.
 */
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { ASK } from '#web/core/ask';
import { GlobalService } from '#web/core/global-service';
import { activityKey } from '#web/core/kept-values';
import { DataService } from '../data-service';
import { keptForCustomer } from './kept-for-customer';
import { SessionStore } from './session-store';
import { UserSessionService } from './user-session-service';

/**
 * The shop calls the number `userNumber`, while the stored user has it as `userId`.
 */
const customer = { FirstName: 'Ada', LastName: 'Berg', Email: 'ada@berg.de', user_type: 'Normal', userNumber: '7' };
const no = { success: false, reason: 'refused', httpStatus: 200, message: '' };

/** Default answers of the shop. Tests replace those that they are about. */
const answers = () => ({
  login: { success: true, message: '', status: { code: 0 }, auth: 'customer-token', data: customer },
  getSsoId: { success: true, sessionId: 'session' },
  getGuestSession: { success: true, userAuth: 'guest-token', userType: 'Guest', userNumber: '9', sessionId: 'guest' },
  logout: { success: true },
  getCartCount: { success: true, data: { items: 3 } },
});

/**
 * `changed` replaces whole replies by the name of the operation, or adds operations. Only the
 * operations listed here or in `answers` exist on the mock, so a test that reaches another one
 * must supply its reply.
 */
const start = (changed: Record<string, object> = {}, ask?: unknown) => {
  const shop = Object.fromEntries(
    Object.entries({ ...answers(), ...changed }).map(([name, reply]) => [name, vi.fn(() => Promise.resolve(reply))]),
  );
  // Without the reset, a second call within the same run would reuse services that already hold a
  // user.
  TestBed.resetTestingModule();
  TestBed.configureTestingModule({
    providers: [provideRouter([]), { provide: DataService, useValue: shop }, { provide: ASK, useValue: ask }],
  });
  const customer = TestBed.inject(UserSessionService);
  return { shop, session: customer, signIn: () => customer.signIn({ email: 'Ada@Berg.de ', password: 'secret' }) };
};
/**
 * Reads the storage itself and not the signal, so that a test notices when the two differ.
 */
const stored = () => JSON.parse(localStorage.getItem('userInfo') ?? 'null') as Record<string, unknown> | null;

beforeEach(() => localStorage.clear());
// The fake desktop bridge is removed as well, or later tests would go on reporting their sessions
// to it.
afterEach(() => {
  localStorage.clear();
  delete window.desktopBridge;
});

it('signs a customer in and counts the cart, and forgets both on signing out', async () => {
  const { shop, session, signIn } = start();
  expect(await signIn()).toMatchObject({ success: true, user: { SSO_ID: 'session', userId: '7' } });
  expect(shop['login']).toHaveBeenCalledWith(expect.objectContaining({ email: 'ada@berg.de' }));
  expect([stored(), session.isSignedIn()]).toEqual([session.user(), true]);
  const { cartLength } = TestBed.inject(GlobalService);
  // Signing in may finish before the cart has been counted, so the number is awaited separately.
  await vi.waitFor(() => expect(cartLength()).toBe(3));
  // Signing out also deletes the code with which an editor continued the session, because it opens the session, too.
  localStorage.setItem('sso_id', 'code');
  session.signOut();
  expect(localStorage.getItem('sso_id')).toBeNull();
  // The token is handed over explicitly, so the request can still name the session while that
  // session is being removed.
  expect(shop['logout']).toHaveBeenCalledWith({}, { token: 'customer-token' });
  await vi.waitFor(() => expect([stored(), session.user(), cartLength()]).toEqual([null, null, 0]));
});

it('forgets a deleted project among the open ones, and all of them on signing out', async () => {
  const { session, signIn } = start();
  await signIn();
  const store = TestBed.inject(SessionStore);
  // All four texts must be present, because `readKeptTabs` drops a tab that lacks one. Empty texts
  // are enough.
  store.keepOpenProjects(['book', 'card'].map((albumCode) => ({ albumCode, productCode: 'P', name: '', product: '' })));
  store.forgetOpenProject('book');
  expect(store.openProjects().map(({ albumCode }) => albumCode)).toEqual(['card']);
  session.signOut();
  // Without a user no stored owner can match, so the list is empty whether or not its text is
  // still stored.
  expect(store.openProjects()).toEqual([]);
});

// The sign-in stops at different points: the login succeeds but has code 5, the login is refused
// with code 2, or the login works and `getSsoId` fails. In each case the new customer must not
// replace the guest.
it.each([
  ['an address to be confirmed', { login: { ...answers().login, status: { code: 5, message: 'Confirm' } } }, 5],
  ['a wrong password', { login: { ...no, status: { code: 2, message: 'Confirm' } } }, 2],
  ['no session', { getSsoId: { ...no, message: 'Confirm' } }, undefined],
])('keeps the guest session after a refused sign-in: %s', async (_, changed, statusCode) => {
  const { session, signIn } = start(changed);
  await session.ensureSession();
  // Spreading an undefined `statusCode` adds nothing, so the last case makes no demand on that
  // field.
  expect(await signIn()).toMatchObject({ success: false, message: 'Confirm', ...(statusCode && { statusCode }) });
  expect(stored()).toMatchObject({ auth: 'guest-token', userType: 'Guest' });
});

it('starts only one guest session for several requests', async () => {
  const { shop, session } = start();
  // These two calls overlap and must share one request. The call after them must find the session
  // that is already there.
  await Promise.all([session.ensureSession(), session.ensureSession()]);
  await session.ensureSession();
  expect(shop['getGuestSession']).toHaveBeenCalledTimes(1);
  expect([session.isGuest(), session.isSignedIn()]).toEqual([true, false]);
});

it('takes over the guest session that another window has just started', async () => {
  const { session } = start();
  // Not awaited yet, so that the other window's session lands in the storage while this one is
  // still being started. No storage event is sent, so the service has to look in the storage again
  // before it saves `guest-token`.
  const beginning = session.ensureSession();
  localStorage.setItem('userInfo', JSON.stringify({ auth: 'other-token', userType: 'Guest' }));
  expect(await beginning).toMatchObject({ success: true, user: { auth: 'other-token' } });
  expect([session.user()?.auth, stored()?.['auth']]).toEqual(['other-token', 'other-token']);
});

it('ends a session after a year without activity, but never during an upload', async () => {
  const { session, signIn } = start();
  await signIn();
  // Sets the last activity to February 2020, far more than a year back, and then acts like a
  // customer. The time is written anew on each call, because the activity itself may update it.
  const comeBack = () => {
    localStorage.setItem(activityKey, String(new Date(2020, 1)));
    dispatchEvent(new Event('pointerdown'));
  };
  session.uploadingStatus(true);
  comeBack();
  expect(session.isSignedIn()).toBe(true);
  session.uploadingStatus(false);
  // Asks the browser, which may release the lock of the upload only after a while.
  await vi.waitFor(async () => expect(await session.mustWait()).toBe(false));
  comeBack();
  // The listener runs during `dispatchEvent`, so the result can be checked without waiting. The
  // former user remains available in `endedUser` although the stored session is gone.
  expect([stored(), session.sessionEnd(), session.endedUser()?.Email]).toEqual([null, 'SessionOut', 'ada@berg.de']);
  await signIn();
  expect([session.sessionEnd(), localStorage.getItem('sessionData')]).toEqual([null, null]);
});

it('checks the session again after a refusal, even if it was valid a moment ago', async () => {
  const { shop, session, signIn } = start();
  await signIn();
  expect(await session.checkSession()).toBe(true);
  // This refusal has the detail `signIn` and ends the session at once. The plain refusals in the
  // guest test further down don't.
  shop['getSsoId']!.mockResolvedValue({ ...no, error: { detail: 'signIn' } } as never);
  expect([await session.checkSession(), session.sessionEnd()]).toEqual([false, 'SessionOut']);
});

// The columns after the name are the answer to the question, the kind of user before, the token
// expected afterwards, and how many `getSessionOtp` calls must mention the guest's token.
it.each([
  ['a customer stays', 'stay', 'Normal', 'customer-token', 0],
  ['a customer switches', 'change', 'Normal', 'felix-token', 0],
  ['a guest closes the question', undefined, 'Guest', 'guest-token', 0],
  ['a guest switches, and brings everything along', 'change', 'Guest', 'felix-token', 1],
] as const)('asks before the session of a link replaces another user: %s', async (_, answer, kind, auth, moves) => {
  const felix = { Email: 'felix@example.com', user_type: 'Normal', userId: '8', usedotp: 'code' };
  const getSessionOtp = { success: true, auth: 'felix-token', data: felix };
  const ask = vi.fn(async () => answer);
  const { shop, session, signIn } = start({ getSessionOtp, getOtp: { success: true, otp: 'code' } }, ask);
  await (kind === 'Guest' ? session.ensureSession() : signIn());
  // Staying also counts as a success, and the reply then names the user who was there before.
  expect(await session.takeOver('code')).toMatchObject({ success: true, user: { auth } });
  expect([session.user()?.auth, ask.mock.calls.length]).toEqual([auth, 1]);
  const asGuest = shop['getSessionOtp']!.mock.calls.filter((call) =>
    String(JSON.stringify(call)).includes('guest-token'),
  );
  expect(asGuest).toHaveLength(moves);
  // The same user comes back without a question.
  await session.takeOver('code');
  // After `change` the code belongs to the current user, so the count stays at 1. Otherwise a
  // different user is still there, and the second attempt asks again.
  expect(ask.mock.calls.length).toBe(answer === 'change' ? 1 : 2);
});

it('ends a guest session only if the shop still refuses it after some time', async () => {
  const { shop, session } = start();
  await session.ensureSession();
  // Kept because `mockResolvedValue` replaces the implementation, and the shop has to accept the
  // session again later.
  const accepted = shop['getSsoId']!.getMockImplementation()!;
  vi.useFakeTimers();
  for (const name of ['getSsoId', 'getCartCount']) shop[name]!.mockResolvedValue(no);
  expect(await session.checkSession()).toBe(true);
  await vi.advanceTimersByTimeAsync(5 * 60_000);
  expect([await session.checkSession(), stored()?.['auth']]).toEqual([true, 'guest-token']);
  shop['getSsoId']!.mockImplementation(accepted);
  // The shop accepts the session during these 6 minutes, which must clear the earlier refusals.
  // Otherwise the next refusal, 11 minutes after the first, could already end the session.
  await vi.advanceTimersByTimeAsync(6 * 60_000);
  shop['getSsoId']!.mockResolvedValue(no);
  expect(await session.checkSession()).toBe(true);
  // Nothing calls `checkSession` after this, so the service has to repeat the check on its own
  // timers. Five minutes of refusals were too few to end the session, and 11 are enough.
  await vi.advanceTimersByTimeAsync(11 * 60_000);
  vi.useRealTimers();
  expect([stored(), session.sessionEnd()]).toEqual([null, 'nullOuth']);
});

it('notices that another window signed out', async () => {
  const { session, signIn } = start();
  await signIn();
  localStorage.removeItem('userInfo');
  // A browser sends this event only to the other windows, so the test has to dispatch it itself.
  dispatchEvent(new StorageEvent('storage', { key: 'userInfo' }));
  expect(session.user()).toBeNull();
});

it('asks for the password in the active window, even if the session ended in another one', async () => {
  const { session, signIn } = start();
  await signIn();
  const userInfo = localStorage.getItem('userInfo')!;
  const elsewhere = (change: () => void) => {
    change();
    dispatchEvent(new StorageEvent('storage', { key: 'userInfo' }));
  };
  // The other window keeps the ended user in `sessionData` and removes `userInfo`. This window can
  // thus tell an ended session from a customer who signed out.
  elsewhere(() => {
    localStorage.setItem('sessionData', userInfo);
    localStorage.removeItem('userInfo');
  });
  dispatchEvent(new Event('focus'));
  expect(session.sessionEnd()).toBe('SessionOut');
  // Once the other window has a session again, the question must disappear here too.
  elsewhere(() => localStorage.setItem('userInfo', userInfo));
  expect(session.sessionEnd()).toBeNull();
});

it('makes the host keep the latest session, even if an earlier save takes longer', async () => {
  const host: string[] = [];
  // Records an entry only after 10 ms, whereas clearing records at once. If the calls to the host
  // didn't wait for each other, `cleared` would come first and the host would be left with the old
  // session.
  const slowly = (entry: string) => new Promise<void>((done) => setTimeout(() => done(void host.push(entry)), 10));
  window.desktopBridge = {
    saveUserInfo: (session: string) => slowly(session),
    clearUserInfo: () => Promise.resolve(void host.push('cleared')),
  } as never;
  const { session, signIn } = start();
  await signIn();
  session.signOut();
  await vi.waitFor(() => expect(host).toEqual([expect.stringContaining('customer-token'), 'cleared']));
});

// An object stores that user, `ended` ends the session, and null signs out. An ended session keeps
// the value for the same customer, but not for somebody else.
it.each([
  ['a guest signs in', [{ userType: 'Guest' }, { userId: '7' }], true],
  ['a session ends, and the same customer returns', [{ userId: '7' }, 'ended', { userId: '7', auth: 'new' }], true],
  ['a session ends, and somebody else signs in', [{ userId: '7' }, 'ended', { userId: '8' }], false],
  [
    'another customer signs in after a guest session',
    [{ userId: '7' }, null, { userType: 'Guest' }, { userId: '8' }],
    false,
  ],
] as const)('keeps values for the same customer only: %s', (_, users, isThere) => {
  const { session } = start();
  const store = TestBed.inject(SessionStore);
  // `keptForCustomer` calls `inject`, which works only in an injection context.
  const kept = TestBed.runInInjectionContext(() => keptForCustomer(''));
  users.forEach((user, index) => {
    if (user === 'ended') session.endSession();
    else if (user) store.set({ ...{ auth: 'token', userType: 'Normal' }, ...user } as never);
    else session.signOut();
    // The value is written once, for the first user, so the final check shows whether the later
    // changes of user have reset it.
    if (!index) kept.set('photo');
  });
  expect(kept()).toBe(isThere ? 'photo' : '');
});
