/*
 * Checks what depends on an edition: the language and route in an address, the prefix of links,
 * page paths and prices. The functions get their edition, languages or prefix as arguments, so the
 * results don't depend on the edition that this page runs for. Page paths are checked for every
 * edition and language, prices and the cart only for chosen editions.
 */
import { describe, expect, it } from 'vitest';
import { editionOf, editions } from '#editions/editions';
import { pagePaths } from '#editions/pages';
import { environmentOf } from './environment';
import { localizedUrl } from './globals';
import { readHash } from './page-language';

describe('the language of an address', () => {
  // "zh-hk" is a known code without texts, so its prefix is cut off. "xx" is no known code, so it
  // stays in the route.
  it.each([
    ['uses the default without a hash', '', 'de', '/', '/'],
    ['keeps a plain route', '#/app/konto?x=1', 'de', '/', '/app/konto?x=1'],
    ['reads another language', '#/vkde/fr/app/x', 'fr', '/vkde/fr', '/app/x'],
    ['reads another language on the home page', '#/vkde/fr', 'fr', '/vkde/fr', '/'],
    ['needs no prefix for the default', '#/vkde/de/app/x', 'de', '/', '/app/x'],
    ['uses the default for a language without texts, and keeps the page', '#/vkde/zh-hk/app/x', 'de', '/', '/app/x'],
    [
      'reads the language in a link to the simple editor',
      '#/editor?a=b&lang=fr',
      'fr',
      '/vkde/fr',
      '/editor?a=b&lang=fr',
    ],
    ['ignores a language of other editions in such a link', '#/editor?lang=en', 'de', '/', '/editor?lang=en'],
    ['ignores an unknown language', '#/vkde/xx/y', 'de', '/', '/vkde/xx/y'],
    ['ignores a language code inside a route', '#/app/it/x', 'de', '/', '/app/it/x'],
  ])('%s', (_, hash, lang, urlSuffix, route) =>
    expect(readHash(hash, 'vkde', ['de', 'fr'])).toEqual({ lang, urlSuffix, route }),
  );
});

describe('localizedUrl', () => {
  // Prefixes are compared with a slash at the end: "/vkde/france/" doesn't start with "/vkde/fr/",
  // so this path still gets the prefix.
  it.each([
    ['/vkde/fr', '/vkde/fr/x', '/vkde/fr/x'],
    ['/vkde/fr', 'vkde/fr', '/vkde/fr'],
    ['/vkde/fr', 'vkde/france', '/vkde/fr/vkde/france'],
    ['/vkde/fr', 'x', '/vkde/fr/x'],
    ['/vkde/fr', 'HTTPS://shop.test/x', 'HTTPS://shop.test/x'],
    ['/vkde/fr', '', ''],
    ['/', 'x', '/x'],
  ])('adds the prefix %s to "%s"', (prefix, path, expected) => expect(localizedUrl(path, prefix)).toBe(expected));
});

it('has a distinct path for every page of every edition', () => {
  for (const edition of editions)
    for (const language of edition.languages) {
      // These two share their paths with `CONTACTUS_PREVIEW` and `AGB`, so they would fail the
      // check for distinct paths.
      const { CONTACT_PREVIEW, TERMOFUSE_PREVIEW, ...paths } = pagePaths(edition, language);
      expect(Object.values(paths).every((path) => /^[a-z-]+(\/[a-z-]+)?$/.test(path))).toBe(true);
      expect(new Set(Object.values(paths)).size).toBe(Object.keys(paths).length);
      expect([paths.CONTACTUS_PREVIEW, paths.AGB]).toEqual([CONTACT_PREVIEW, TERMOFUSE_PREVIEW]);
    }
});

it('keeps the cart at the address that payments return to', () =>
  expect(pagePaths(editionOf('NRA-BE'), 'fr')).toMatchObject({
    CART_PREVIEW: 'winkelwagen',
    THANKYOU_PREVIEW: 'winkelwagen/merci',
  }));

it('formats prices for each country', () => {
  const price = (oemCode: string) => {
    const { pricetoLocale, priceNumericSetting, symbol, isCurrencySymbolFirst } = environmentOf(editionOf(oemCode), '');
    const number = (1234.5).toLocaleString(pricetoLocale, priceNumericSetting);
    return isCurrencySymbolFirst ? symbol + number : number + symbol;
  };
  // Swedish groups digits with a no-break space, written as an escape because it looks like a
  // plain one.
  expect(['VLK-DE', 'NRA-UK', 'NRA-SE'].map(price)).toEqual(['1.234,50 €', '£1,234.50', '1\u00a0234,50 kr']);
});
