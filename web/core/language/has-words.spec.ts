/*
 * Checks `hasWords` on one address. A blank search matches because it splits into empty words,
 * which any text contains.
 */
import { expect, it } from 'vitest';
import { hasWords } from './has-words';

it.each([
  ['Hans Müller', true],
  ['müller, 50674 köln', true],
  ['Hafenweg 3', true],
  [' ', true],
  ['Hans Meier', false],
])('finds an address by what its card shows: %s', (search, isFound) => {
  expect(hasWords(['Hans', 'Müller', 'Hafenweg', '3', '50674', 'Köln'], search)).toBe(isFound);
});
