import { expect, it } from 'vitest';
import { hasEmailForm } from './email';

it.each([
  ['anna.meier+shop@mail.test', true],
  ["o'neill@sub-domain.co.uk", true],
  ['änna@mail.test', false],
  ['anna@mail', false],
  ['anna.@mail.test', false],
  ['anna@-mail.test', false],
  ['a@b@mail.test', false],
  [`${'a'.repeat(100_000)}`, false],
])('%.40s', (text, isAddress) => expect(hasEmailForm(text)).toBe(isAddress));
