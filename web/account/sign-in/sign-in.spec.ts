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

const email = 'anna@mail.test';
const entry = { email, password: 'Sommer2026', newsletter: true, terms: true };
const account = { hasAcceptedTerms: true, isSubscribed: false, isFirstTime: false };
const settings = (changed = {}): SignInEvent => ({
  type: 'settings',
  settings: { newsLetterOptIn: 'Double', isMigrationRedirect: 'No', isMigrationActive: 'No', ...changed },
});
const submit = (changed = {}): SignInEvent => ({ type: 'submit', entry: { ...entry, ...changed } });
const typed: SignInEvent = { type: 'email', email };
const is = (result: CheckResult): SignInEvent => ({ type: 'checked', result });
const known = is({ is: 'known', account });
const unknown = is({ is: 'unknown' });
const refused: SignInEvent = { type: 'refused', message: 'No.' };

const after = (events: readonly SignInEvent[]) => events.reduce<SignInState>(signInStep, initialState);

it.each<[string, SignInEvent[], object]>([
  ['an address with an account is asked for its password', [settings(), typed, known], { step: 'sign-in' }],
  ['an address without one registers', [settings(), typed, unknown], { step: 'registration', problems: {} }],
  ['a filled form signs in at once', [settings(), submit(), known], { errand: { kind: 'sign-in', entry } }],
  [
    'who is new goes on with a password',
    [settings(), submit({ password: '' }), unknown],
    { problems: { password: '' } },
  ],
  [
    'who types before the shop has told how it works goes on',
    [typed, settings({ isMigrationRedirect: 'Yes' })],
    { step: 'email', errand: { kind: 'check', email } },
  ],
  ['nobody accepts terms unseen', [settings(), submit(), unknown], { errand: null, problems: {} }],
  [
    'nor does a customer who has to accept them again',
    [settings(), submit(), is({ is: 'known', account: { ...account, hasAcceptedTerms: false } })],
    { step: 'sign-in', errand: null },
  ],
  [
    'a blocked address goes no further',
    [settings(), typed, is({ is: 'blocked', message: 'Why' }), submit()],
    { errand: null },
  ],
  [
    'no answer: the address can be tried again',
    [settings(), typed, is({ is: 'unanswered', message: '' }), typed],
    {
      errand: { kind: 'check', email },
    },
  ],
  [
    'a slip that is taken back doesn’t count',
    [settings(), typed, known, { type: 'email', email: `${email}o` }, typed],
    { errand: { kind: 'check', email } },
  ],
  ['a weak password is not registered', [settings(), typed, unknown, submit({ password: 'sommer' })], { errand: null }],
  [
    'an old password may break the rule',
    [settings(), typed, known, submit({ password: 'x' })],
    {
      errand: { kind: 'sign-in', entry: { ...entry, password: 'x' } },
    },
  ],
  [
    'a refused password is told under its field',
    [settings(), typed, known, submit(), refused],
    {
      errand: null,
      problems: { password: 'No.' },
    },
  ],
  [
    'a refused registration looks the address up again',
    [settings(), typed, unknown, submit(), refused, submit()],
    {
      errand: { kind: 'check', email, entry },
    },
  ],
  [
    'another address forgets the code',
    [settings(), typed, known, { type: 'code-sent', at: 1 }, { type: 'email', email: null }],
    {
      step: 'email',
      codeSentAt: null,
    },
  ],
  [
    'customers may have an account in an older shop',
    [settings({ isMigrationRedirect: 'Yes' }), { type: 'chosen', moves: false }, typed, unknown, submit()],
    { step: 'old-shop', errand: null },
  ],
  [
    'who is new registers, also where others move from an older shop',
    [settings({ isMigrationActive: 'Yes' }), typed, unknown, submit()],
    { errand: { kind: 'register', entry } },
  ],
])('%s', (_, events, expected) => expect(after(events)).toMatchObject(expected));

it.each([
  ['who registers where nobody is asked', 'No', unknown, false, true],
  ['who registers and doesn’t tick', 'Double', unknown, false, false],
  ['who has it already', 'Yes', is({ is: 'known', account: { ...account, isSubscribed: true } }), true, false],
  ['who signs in and ticks', 'Yes', known, true, true],
])('newsletter for %s', (_, newsLetterOptIn, checked, isTicked, expected) =>
  expect(wantsNewsletter(after([settings({ newsLetterOptIn }), typed, checked, submit()]), isTicked)).toBe(expected),
);

it.each([
  [0, 599, 120],
  [119, 480, 1],
  [120, 479, 0],
  [599, 0, 0],
  [-60, 599, 120],
])('%i s after a code was sent', (passed, secondsLeft, secondsToWait) =>
  expect(codeClock(0, passed * 1000)).toEqual({ secondsLeft, secondsToWait }),
);

it.each([
  ['Sommer26', true],
  ['S1'.repeat(50), true],
  ['sommer26', false],
  ['Sommerli', false],
  ['Somme26', false],
  ['Sommer&26', false],
  ['Sommer%26', false],
  ['Sommer 26', false],
])('password %.20s', (password, isGood) => expect(isGoodPassword(password)).toBe(isGood));
