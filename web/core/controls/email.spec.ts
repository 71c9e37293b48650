/*
 * Checks which texts pass as email addresses and which reason, if any, stops an invitation.
 */
import { expect, it } from 'vitest';
import { hasEmailForm, invitationProblem } from './email';

// The last text has no @ and exceeds 254 characters, so neither pattern runs on it.
it.each([
  ['anna.meier+shop@mail.test', true],
  ["o'neill@sub-domain.co.uk", true],
  ['änna@mail.test', false],
  ['anna@mail', false],
  ['anna.@mail.test', false],
  ['anna@-mail.test', false],
  ['a@b@mail.test', false],
  [`${'a'.repeat(100_000)}`, false],
])('checks the address %.40s', (text, isAddress) => expect(hasEmailForm(text)).toBe(isAddress));

// Own and invited addresses match regardless of case.
it.each([
  ['anna@my-shop.co.uk', ''],
  ['anna', 'web.register_val_invalid_email'],
  ['ME@example.com', 'web.share_own_address'],
  ['Felix@example.com', 'web.share_already_invited'],
])('checks an invitation to %s: %s', (address, problem) =>
  expect(invitationProblem(address, ['felix@example.com'], 'me@example.com')).toBe(problem),
);
