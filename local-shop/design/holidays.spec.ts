/*
 * Checks the calculation of Easter and the choice of holiday names against known dates.
 */
import { expect, it } from 'vitest';
import { easterSunday, holidaysOf } from './holidays';

// 2285 and 2038 have the earliest and latest possible Easter, 22 March and 25 April.
it.each(['2024-03-31', '2025-04-20', '2026-04-05', '2027-03-28', '2038-04-25', '2285-03-22'])(
  'Easter is on %s',
  (date) => expect(easterSunday(Number(date.slice(0, 4))).toISOString()).toContain(date),
);

// Danish has no name for the British holiday, so English is expected.
it.each([
  ['GB', 'en', '2027-08-30', 'Summer bank holiday'],
  ['SE', 'sv', '2026-06-20', 'Midsommardagen'],
  ['NL', 'fr', '2027-04-27', 'Fête du Roi'],
  ['SE', 'sv', '2026-10-31', 'Alla helgons dag'],
  ['AT', 'de', '2027-12-26', 'Stefanitag'],
  ['GB', 'da', '2027-08-30', 'Summer bank holiday'],
])('names a holiday of %s in %s: %s', (country, language, date, name) =>
  expect(holidaysOf(country, Number(date.slice(0, 4)), language)).toContainEqual({ date, name }),
);
