import { describe, expect, it } from 'vitest';
import { editionOf, editions } from '#editions/editions';
import { pagePaths } from '#editions/pages';
import { environmentOf } from './environment';
import { localizedUrl } from './globals';
import { readHash } from './page-language';

describe('the language of an address', () => {
  it.each([
    ['no hash: the default', '', 'de', '/', '/'],
    ['a plain route', '#/app/konto?x=1', 'de', '/', '/app/konto?x=1'],
    ['another language', '#/vkde/fr/app/x', 'fr', '/vkde/fr', '/app/x'],
    ['another language, home page', '#/vkde/fr', 'fr', '/vkde/fr', '/'],
    ['the default needs no prefix', '#/vkde/de/app/x', 'de', '/', '/app/x'],
    ['a language without texts: the default, and the page stays', '#/vkde/zh-hk/app/x', 'de', '/', '/app/x'],
    ['a link to the simple editor', '#/editor?a=b&lang=fr', 'fr', '/vkde/fr', '/editor?a=b&lang=fr'],
    ['no language at all', '#/vkde/xx/y', 'de', '/', '/vkde/xx/y'],
    ['a page whose second word is a language', '#/app/it/x', 'de', '/', '/app/it/x'],
  ])('%s', (_, hash, lang, urlSuffix, route) =>
    expect(readHash(hash, 'vkde', 'de')).toEqual({ lang, urlSuffix, route }),
  );
});

describe('localizedUrl', () => {
  it.each([
    ['/vkde/fr', '/vkde/fr/x', '/vkde/fr/x'],
    ['/vkde/fr', 'vkde/fr', '/vkde/fr'],
    ['/vkde/fr', 'vkde/france', '/vkde/fr/vkde/france'],
    ['/vkde/fr', 'x', '/vkde/fr/x'],
    ['/vkde/fr', 'HTTPS://shop.test/x', 'HTTPS://shop.test/x'],
    ['/vkde/fr', '', ''],
    ['/', 'x', '/x'],
  ])('behind %s: "%s"', (prefix, path, expected) => expect(localizedUrl(path, prefix)).toBe(expected));
});

it('has a word for every page of every edition, and leads each to one page', () => {
  for (const edition of editions)
    for (const language of edition.languages) {
      const { CONTACT_PREVIEW, TERMOFUSE_PREVIEW, ...paths } = pagePaths(edition, language);
      expect(Object.values(paths).every((path) => /^[a-z-]+(\/[a-z-]+)?$/.test(path))).toBe(true);
      expect(new Set(Object.values(paths)).size).toBe(Object.keys(paths).length);
      expect([paths.CONTACTUS_PREVIEW, paths.AGB]).toEqual([CONTACT_PREVIEW, TERMOFUSE_PREVIEW]);
    }
});

it('keeps the cart at the address to which payments return', () =>
  expect(pagePaths(editionOf('NRA-BE'), 'fr')).toMatchObject({
    CART_PREVIEW: 'winkelwagen',
    THANKYOU_PREVIEW: 'winkelwagen/merci',
  }));

it('writes prices as each country does', () => {
  const price = (oemCode: string) => {
    const { pricetoLocale, priceNumericSetting, symbol, isCurrencySymbolFirst } = environmentOf(editionOf(oemCode), '');
    const number = (1234.5).toLocaleString(pricetoLocale, priceNumericSetting);
    return isCurrencySymbolFirst ? symbol + number : number + symbol;
  };
  expect(['VLK-DE', 'NRA-UK', 'NRA-SE'].map(price)).toEqual(['1.234,50 €', '£1,234.50', '1\u00a0234,50 kr']);
});
