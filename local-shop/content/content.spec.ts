import { existsSync } from 'node:fs';
import { expect, it } from 'vitest';
import { editions } from '#editions/editions';
import { pagePaths } from '#editions/pages';
import { products } from '../catalogue/products/products';
import { textsOf } from '../store/texts';
import { pageAt } from './pages';

const versions = editions.flatMap((edition) =>
  edition.languages.map((language) => ({ edition, language, name: `${edition.oemCode} in ${language}` })),
);

it.each(versions)('$name: every link leads to a page, every picture is there', ({ edition, language }) => {
  // The program's own pages and those that its texts name; what they link to joins on the way.
  const texts = Object.entries(textsOf('shop', language)!.web as Record<string, string>);
  const named = texts.filter(([key, text]) => /_(link|url)$/.test(key) && /^[a-z-]+$/.test(text));
  const paths = [...Object.values(pagePaths(edition, language)), ...named.map(([, text]) => text)];
  const slugs = new Set(['/home', '/404', '/dapp/home', '/dapp/home-login', ...paths.map((path) => `/app/${path}`)]);
  const missing = new Set<string>();
  for (const slug of slugs) {
    const page = pageAt(slug, edition, language);
    if (!page) missing.add(slug);
    JSON.stringify(page, (key, value: unknown) => {
      // Its other languages have slugs of their own.
      if (typeof value !== 'string' || key === 'page_slug') return value;
      const [path, product] = value.split('?product=') as [string, string?];
      if (value.startsWith('/app/')) slugs.add(path);
      if (value.startsWith('/cms-resource/') && !existsSync(new URL(`../store/pictures${value}`, import.meta.url)))
        missing.add(value);
      if (product && !products[product]) missing.add(value);
      return value;
    });
  }
  expect([...missing]).toEqual([]);
});
