/*
 * Checks that mistakes on the command line of `npm start` are refused with a helpful message, and
 * that a fitting link is accepted.
 */
import { expect, it } from 'vitest';
import { readOptions } from './start-options';

it.each([
  ['an option without its dashes', ['NRA-UK'], /is no link/],
  ['a link of another edition', ['--edition', 'NRA-UK', 'vlkde://app/fotobuecher'], /is no link/],
  ['an unknown option', ['--editon', 'NRA-UK'], /--editon/],
  ['an unknown edition', ['--edition', 'XX-YY'], /Known: /],
  ['a version that is none', ['--update', 'abc'], /such as 1\.1\.0/],
  ['an unknown fault', ['--update-fault', 'nonsense'], /broken, wrong, closed/],
])('rejects %s and says what is right', (_, args, message) => {
  expect(() => readOptions(args)).toThrow(message);
});

it('accepts a link of the chosen edition', () => {
  const link = 'nrauk://app/photobooks';
  // The code may be in small letters, and the link passes because `nrauk` is the scheme of NRA-UK.
  expect(readOptions(['--edition', 'nra-uk', '--hidden', link])).toMatchObject({ hidden: true, links: [link] });
});
