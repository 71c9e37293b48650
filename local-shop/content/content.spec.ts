/*
 * Checks the finished pages of the editions by walking them as a visitor could. `textsOfPages`
 * starts from known slugs, follows the links it finds and collects the strings on the way. One
 * test then looks for missing pages, products and pictures in each edition and language; the other
 * compares a translated edition with its English pages to find texts that were left in English.
 */
import { existsSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import { expect, it } from 'vitest';
import { type Edition, editionOf, editions } from '#editions/editions';
import { pagePaths } from '#editions/pages';
import { readTexts, tableOf } from '../../tools/texts';
import { products } from '../catalogue/products/products';
import { pageAt } from './pages';

const { pages } = readTexts(fileURLToPath(new URL('../..', import.meta.url)));
/**
 * One case for each pair of edition and language; `name` fills the title of the test.
 */
const versions = editions.flatMap((edition) =>
  edition.languages.map((language) => ({ edition, language, name: `${edition.oemCode} in ${language}` })),
);

/**
 * Collects all texts on an edition's pages. Starts with the program's own pages and those that its texts name, and
 * follows all links.
 */
function textsOfPages(edition: Edition, language: string): { missing: Set<string>; texts: Set<string> } {
  // Keeps entries whose key ends in `_link` or `_url` and whose text is a bare path such as
  // "photo-books". Full addresses and paths with a slash or digit don't match.
  const named = Object.entries(tableOf(pages, language)).filter(
    ([key, text]) => /_(link|url)$/.test(key) && /^[a-z-]+$/.test(text),
  );
  const paths = [...Object.values(pagePaths(edition, language)), ...named.map(([, text]) => text)];
  const slugs = new Set([
    '/home',
    '/404',
    '/dapp/home',
    '/dapp/home-login',
    '/mapp/home',
    '/mapp/home-login',
    ...paths.map((path) => `/app/${path}`),
  ]);
  const missing = new Set<string>();
  const texts = new Set<string>();
  // A `Set` also visits values added during the loop and ignores repeated ones, so this reaches
  // pages behind links of links and still ends when pages link to each other.
  for (const slug of slugs) {
    const page = pageAt(slug, edition, language);
    if (!page) missing.add(slug);
    // `JSON.stringify` only serves to walk the page; its result is dropped. The function must
    // return each value, or the walk would not go deeper.
    JSON.stringify(page, (key, value: unknown) => {
      // A page also lists its slugs in other languages, which must not be followed.
      if (typeof value !== 'string' || key === 'page_slug') return value;
      texts.add(value);
      // The query is cut off because pages are found by slug alone, while `texts` keeps the whole
      // link for the product check.
      if (value.startsWith('/app/')) slugs.add(value.split('?')[0]!);
      return value;
    });
  }
  return { missing, texts };
}

it.each(versions)('$name: every link leads to a page, and every picture exists', ({ edition, language }) => {
  const { missing, texts } = textsOfPages(edition, language);
  for (const text of texts) {
    // Gives `PB-21-HC` for a link ending in "?product=PB-21-HC", and undefined for texts without
    // such a query.
    const product = text.split('?product=')[1];
    if (product && !products[product]) missing.add(text);
    if (text.startsWith('/cms-resource/') && !existsSync(new URL(`../store/pictures${text}`, import.meta.url)))
      missing.add(text);
  }
  expect([...missing]).toEqual([]);
});

it.each([
  ['fr', 'NRA-FR'],
  ['it', 'NRA-IT'],
  ['es', 'NRA-ES'],
  ['nl', 'NRA-NL'],
  ['da', 'NRA-DK'],
  ['sv', 'NRA-SE'],
])('translates every text into %s for %s', (language, oemCode) => {
  // `say` falls back to English where a translation is missing, so a sentence found in both sets
  // is one that nobody translated.
  const textsIn = (spoken: string) => textsOfPages(editionOf(oemCode), spoken).texts;
  const [own, english] = [textsIn(language), textsIn('en')];
  // Names, and option values that only the content server reads.
  const same = ['Jannis & Aylin', 'sticky can X close', 'Desktop and Mobile'];
  // Needs two neighbouring words of at least two letters. Single words such as "Newsletter" can
  // rightly be the same in both languages.
  const isSentence = (text: string) => /^[^/].*[a-z]{2,} [a-z]{2,}/i.test(text) && !text.startsWith('object-fit');
  expect(
    [...own].filter((text) => english.has(text) && isSentence(text) && !same.includes(text) && !text.endsWith('GmbH')),
  ).toEqual([]);
});
