import { localeOf } from '#editions/dates';
import { type PageKey, pagePaths } from '#editions/pages';
import { edition, EnvironmentConfig } from './environment';
import { readHash } from './page-language';

/** Settled when the page loads: another language is another address, which loads the page anew. */
const { lang, urlSuffix, route } = readHash(
  globalThis.location?.hash ?? '',
  EnvironmentConfig.environmentType,
  edition.languages[0],
);

/** The route with which the page was loaded, without the language's prefix. */
export const firstRoute = route;

/** What every page, service and editor reads about this run. */
export const AppGlobals = {
  lang,
  urlSuffix,
  /** The `application` of most requests. */
  application: 'ONL v 1.0.0',
} as const;

/** How dates and numbers are written: English is that of the edition's country, not American. */
export const dateLocale = localeOf(lang, edition.oemCode);

const paths = pagePaths(edition, lang);

/** The paths of the program's own pages behind "/app/", in the current language. */
export const getStaticPagesUrls = (): Readonly<Record<PageKey, string>> => paths;

/** The route of one of the program's own pages: "/app/warenkorb". */
export const pageRoute = (key: PageKey): string => `/app/${paths[key]}`;

/** Puts the language's prefix in front of a path of this site; whole addresses and localised paths stay as they are. */
export function localizedUrl(path: string | undefined, prefix: string = urlSuffix): string {
  if (!path || /^https?:\/\//i.test(path)) return path ?? '';
  const bare = path.replace(/^\/+/, '');
  const front = prefix === '/' ? '' : prefix;
  return front && `/${bare}/`.startsWith(`${front}/`) ? `/${bare}` : `${front}/${bare}`;
}

/** The address of a path of this site in another of its languages. */
export function addressInLanguage(path: string, language: string): string {
  const [lang, bare] = [language.toLowerCase(), path.replace(/^\/+/, '')];
  const isDefault = lang === EnvironmentConfig.defaultLang.toLowerCase();
  return isDefault ? `/${bare}` : `/${EnvironmentConfig.environmentType}/${lang}${bare && `/${bare}`}`;
}

/** Loads the program anew at an address of its own, as another language needs it. */
export function loadAnew(address: string): void {
  if (window.desktopBridge) return window.desktopBridge.reloadWindow(address);
  location.hash = address;
  location.reload();
}

/** Takes the prefix of the default language out of the address, where it isn't needed and would count as a path. */
export function dropDefaultLanguage(): void {
  const hash = `#${route}`;
  if (urlSuffix === '/' && location.hash && location.hash !== hash) history.replaceState(history.state, '', hash);
}
