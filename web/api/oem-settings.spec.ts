/*
 * Checks which cart path `getOemPagePath` picks from the shop's settings as the wanted language
 * matches less and less.
 */
import { expect, it } from 'vitest';
import { getOemPagePath } from './oem-settings';

// In the first row, `de-DE` is listed first and also starts with `de`, so only an exact match
// tried beforehand gives `b`.
it.each<[string, Record<string, string>[], string | undefined, string | null]>([
  ['the language itself', [{ 'de-DE': 'a' }, { de: 'b' }], 'de', 'b'],
  ['another dialect of it', [{ 'fr-CH': 'panier' }, { 'de-DE': 'warenkorb' }], 'de-CH', 'warenkorb'],
  ['the first of other languages', [{ 'fr-CH': 'panier' }, { 'it-CH': 'carrello' }], 'de-CH', 'panier'],
  ['the default language', [{ fr: 'panier' }, { it: 'carrello' }], undefined, 'carrello'],
  ['no paths', [], 'de', null],
])('finds the path of a page: %s', (_, cart, lang, path) =>
  expect(getOemPagePath({ settings: { default_language: 'it', url: { cart } } }, 'cart', lang)).toBe(path),
);
