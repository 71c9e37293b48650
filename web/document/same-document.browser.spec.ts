/*
 * Compares one small document with four variants, parsed by the browser: line breaks, repeated
 * blanks and attribute order must not count, but a lost blank or changed value must.
 */
import { expect, it } from 'vitest';
import { isSameDocument } from './same-document';

it.each([
  ['with other line breaks', '<a x="1" y="2">\n  <b>Für  Oma</b>\n</a>', true],
  ['with its attributes in another order', '<a y="2" x="1"><b>Für Oma</b></a>', true],
  ['without a blank between two words', '<a x="1" y="2"><b>FürOma</b></a>', false],
  ['with another value', '<a x="1" y="3"><b>Für Oma</b></a>', false],
])('compares a document with the same one %s', (_, other, isSame) => {
  expect(isSameDocument('<a x="1" y="2"><b>Für Oma</b></a>', other)).toBe(isSame);
});
