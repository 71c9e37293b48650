/*
 * Checks how typed dates are tidied and which days up to today are accepted.
 */
import { expect, it } from 'vitest';
import { isPastDay, tidyDate } from './dotted-date';

it.each([
  ['05/03/2024', '05.03.2024'],
  ['12-03-1980', '12.03.1980'],
  ['5 März..2024', '5.2024'],
])('tidies %s', (typed, text) => expect(tidyDate(typed)).toBe(text));

// Today is the last minute of 2026, so 31.12.2026 still counts.
it.each([
  ['31.12.2026', true],
  ['01.01.2027', false],
  ['29.02.2024', true],
  ['31.02.2024', false],
  ['05.03.1899', false],
  ['5.3.2024', false],
  ['', false],
])('takes %s: %s', (text, isTaken) => expect(isPastDay(text, new Date(2026, 11, 31, 23, 59))).toBe(isTaken));
