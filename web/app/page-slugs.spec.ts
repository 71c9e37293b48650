/*
 * Checks how addresses map to lists of content page slugs, first for visitors, then for signed-in
 * customers. The expected home pages apply outside the phone app.
 */
import { expect, it } from 'vitest';
import { pageSlugs } from './page-slugs';

it.each([
  ['/', ['/dapp/home-login']],
  ['/?themeId=3', ['/dapp/home-login']],
  ['/app/kalender?id=2', ['/app/kalender']],
  ['/kalender', ['/app/kalender']],
  ['/app', ['/app/app']],
  ['/app/warenkorb/danke/17', ['/app/warenkorb/danke/17', '/app/warenkorb/danke', '/app/warenkorb']],
  ['/dapp/home', ['/dapp/home']],
  ['/404', ['/404']],
])('finds the slugs for %s', (url, slugs) => expect(pageSlugs(url, false)).toEqual(slugs));

// Signing in outweighs even the explicit address of the visitors' home page.
it.each(['/', '/dapp/home-login'])('shows customers and visitors different home pages: %s', (url) =>
  expect(pageSlugs(url, true)).toEqual(['/dapp/home']),
);
