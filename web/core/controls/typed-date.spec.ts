/*
 * Checks how typed dates are tidied, read and written, and which ones count as past days, with a
 * fixed today.
 */
import { expect, it } from 'vitest';
import { isPastDay, readDay, tidyDate, writeDay } from './typed-date';

it.each([
  ['12-03-1980', '12-03-1980'],
  ['5 März./2024', '5.2024'],
])('tidies %s', (typed, text) => expect(tidyDate(typed)).toBe(text));

it.each([
  ['de-CH', '05.03.2024'],
  ['en-GB', '05/03/2024'],
  ['nl-NL', '05-03-2024'],
  ['sv-SE', '2024-03-05'],
])('writes and reads a day in %s as %s', (locale, text) => {
  const day = { year: 2024, month: 3, day: 5 };
  expect(writeDay(day, locale)).toBe(text);
  // `readDay` gets no locale: four leading digits tell it that the year comes first.
  expect(readDay(text)).toEqual(day);
});

// Month 11 is December, so today is 31.12.2026 and still counts as past.
it.each([
  ['31.12.2026', true],
  ['01.01.2027', false],
  ['29.02.2024', true],
  ['31.02.2024', false],
  ['05.03.1899', false],
  ['5.3.2024', false],
  ['', false],
])('accepts %s as a past day: %s', (text, isTaken) =>
  expect(isPastDay(text, new Date(2026, 11, 31, 23, 59))).toBe(isTaken),
);
