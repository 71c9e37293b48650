/*
 * Checks the rules for signing in, the newsletter, the countdown and passwords as plain functions,
 * without a dialog, a shop or timers. The sign-in cases feed events through `signInStep`, each
 * acting on the state the previous one left, so their order matters. Nothing runs `pendingRequest`
 * here: the shop's replies are events in the list.
 */
import { expect, it } from 'vitest';
import { isGoodPassword } from '../password/password-rule';
import { codeClock } from './code-clock';
import {
  type CheckResult,
  initialState,
  type SignInEvent,
  type SignInState,
  signInStep,
  wantsNewsletter,
} from './sign-in-steps';

/**
 * Typed and submitted addresses are equal, so `submit()` after a successful check goes on instead
 * of requesting another one.
 */
const email = 'anna@mail.test';
const entry = { email, password: 'Sommer2026', newsletter: true, terms: true };
const account = { hasAcceptedTerms: true, isSubscribed: false, isFirstTime: false };
/**
 * `changed` comes last and overrides the defaults, under which nobody is asked about an older
 * shop.
 */
const settings = (changed = {}): SignInEvent => ({
  type: 'settings',
  settings: { newsLetterOptIn: 'Double', isMigrationRedirect: 'No', isMigrationActive: 'No', ...changed },
});
const submit = (changed = {}): SignInEvent => ({ type: 'submit', entry: { ...entry, ...changed } });
const typed: SignInEvent = { type: 'email', email };
/**
 * Counts only while a check is pending, so `typed` or `submit()` has to come before it.
 */
const is = (result: CheckResult): SignInEvent => ({ type: 'checked', result });
const known = is({ is: 'known', account });
const unknown = is({ is: 'unknown' });
/**
 * The pending request decides where the message goes: to the password after a sign-in, to the
 * address after a registration.
 */
const refused: SignInEvent = { type: 'refused', message: 'No.' };

const after = (events: readonly SignInEvent[]) => events.reduce<SignInState>(signInStep, initialState);

// Compares only the fields given. In the case of the refused registration, the first `submit()`
// requests `register` and `refused` empties the checked address. The second `submit()` then finds
// an address that differs from it, and requests a check that carries the entry.
it.each<[string, SignInEvent[], object]>([
  ['asks for the password of a known address', [settings(), typed, known], { step: 'sign-in' }],
  ['offers registration for an unknown address', [settings(), typed, unknown], { step: 'registration', problems: {} }],
  [
    'signs in at once with a completed form',
    [settings(), submit(), known],
    { pendingRequest: { kind: 'sign-in', entry } },
  ],
  [
    'asks a new customer for a password',
    [settings(), submit({ password: '' }), unknown],
    { problems: { password: '' } },
  ],
  [
    'continues with an address typed before the settings have arrived',
    [typed, settings({ isMigrationRedirect: 'Yes' })],
    { step: 'email', pendingRequest: { kind: 'check', email } },
  ],
  [
    'shows the terms before they can be accepted',
    [settings(), submit(), unknown],
    { pendingRequest: null, problems: {} },
  ],
  [
    'shows changed terms to a known customer first',
    [settings(), submit(), is({ is: 'known', account: { ...account, hasAcceptedTerms: false } })],
    { step: 'sign-in', pendingRequest: null },
  ],
  [
    'stops at a blocked address',
    [settings(), typed, is({ is: 'blocked', message: 'Why' }), submit()],
    { pendingRequest: null },
  ],
  [
    'checks an address again when the shop didn’t answer',
    [settings(), typed, is({ is: 'unanswered', message: '' }), typed],
    {
      pendingRequest: { kind: 'check', email },
    },
  ],
  [
    'checks an address again after a typing error was undone',
    [settings(), typed, known, { type: 'email', email: `${email}o` }, typed],
    { pendingRequest: { kind: 'check', email } },
  ],
  [
    'registers no weak password',
    [settings(), typed, unknown, submit({ password: 'sommer' })],
    { pendingRequest: null },
  ],
  [
    'accepts an old password that breaks the rules',
    [settings(), typed, known, submit({ password: 'x' })],
    {
      pendingRequest: { kind: 'sign-in', entry: { ...entry, password: 'x' } },
    },
  ],
  [
    'shows a refused password under its field',
    [settings(), typed, known, submit(), refused],
    {
      pendingRequest: null,
      problems: { password: 'No.' },
    },
  ],
  [
    'checks the address again after a refused registration',
    [settings(), typed, unknown, submit(), refused, submit()],
    {
      pendingRequest: { kind: 'check', email, entry },
    },
  ],
  [
    'forgets the code when the address changes',
    [settings(), typed, known, { type: 'code-sent', at: 1 }, { type: 'email', email: null }],
    {
      step: 'email',
      codeSentAt: null,
    },
  ],
  [
    'asks whether the customer has an account in an older shop',
    [settings({ isMigrationRedirect: 'Yes' }), { type: 'chosen', moves: false }, typed, unknown, submit()],
    { step: 'old-shop', pendingRequest: null },
  ],
  [
    'registers a new customer, even while others move from an older shop',
    [settings({ isMigrationActive: 'Yes' }), typed, unknown, submit()],
    { pendingRequest: { kind: 'register', entry } },
  ],
])('%s', (_, events, expected) => expect(after(events)).toMatchObject(expected));

// The last `submit()` matters because `wantsNewsletter` looks at the pending request: during a
// sign-in, an existing subscription gives `false` despite the tick. With 'No' the customer isn't
// asked, so a registration gives `true` without one.
it.each([
  ['registration in a shop that does not ask', 'No', unknown, false, true],
  ['registration without a tick', 'Double', unknown, false, false],
  ['already subscribed', 'Yes', is({ is: 'known', account: { ...account, isSubscribed: true } }), true, false],
  ['sign-in with a tick', 'Yes', known, true, true],
])('decides on the newsletter: %s', (_, newsLetterOptIn, checked, isTicked, expected) =>
  expect(wantsNewsletter(after([settings({ newsLetterOptIn }), typed, checked, submit()]), isTicked)).toBe(expected),
);

// The code is sent at 0, so after 119 s there remain 599 - 119 = 480 and 120 - 119 = 1. A clock
// that was set back counts as no time passed.
it.each([
  [0, 599, 120],
  [119, 480, 1],
  [120, 479, 0],
  [599, 0, 0],
  [-60, 599, 120],
])('knows the time left %i s after sending a code', (passed, secondsLeft, secondsToWait) =>
  expect(codeClock(0, passed * 1000)).toEqual({ secondsLeft, secondsToWait }),
);

// The rejected passwords each miss one thing that 'Sommer26' has: a capital, a digit, the eighth
// character, or being made of letters and digits alone.
it.each([
  ['Sommer26', true],
  ['S1'.repeat(50), true],
  ['sommer26', false],
  ['Sommerli', false],
  ['Somme26', false],
  ['Sommer&26', false],
  ['Sommer%26', false],
  ['Sommer 26', false],
])('checks the password %.20s', (password, isGood) => expect(isGoodPassword(password)).toBe(isGood));
