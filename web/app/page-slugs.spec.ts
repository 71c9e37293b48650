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
])('%s', (url, slugs) => expect(pageSlugs(url, false)).toEqual(slugs));

it.each(['/', '/dapp/home-login'])('shows customers another home page than visitors: %s', (url) =>
  expect(pageSlugs(url, true)).toEqual(['/dapp/home']),
);
