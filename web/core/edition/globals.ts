import { localeOf } from '#editions/dates';
import { type PageKey, pagePaths } from '#editions/pages';
import { edition, EnvironmentConfig } from './environment';
import { readHash } from './page-language';

/** Fixed when the page loads, because switching the language reloads the page at another address. */
const { lang, urlSuffix, route } = readHash(
  globalThis.location?.hash ?? '',
  EnvironmentConfig.environmentType,
  edition.languages,
);

/** The route at which the page was loaded, without the language prefix. */
export const firstRoute = route;

/** Language, route prefix and program version, which don't change until the page reloads. */
export const AppGlobals = {
  lang,
  urlSuffix,
  /** Value of the `application` field in most requests. */
  application: 'ONL v 1.0.0',
} as const;

/** Locale for dates and numbers. English follows the conventions of the edition's country, not the American ones. */
export const dateLocale = localeOf(lang, edition.oemCode);

const paths = pagePaths(edition, lang);

/** Paths of the program's own pages after "/app/", in the current language. */
export const getStaticPagesUrls = (): Readonly<Record<PageKey, string>> => paths;

/** The route of one of the program's own pages: "/app/warenkorb". */
export const pageRoute = (key: PageKey): string => `/app/${paths[key]}`;

/** Adds the language prefix to a path of this site. Absolute URLs and paths that have the prefix stay unchanged. */
export function localizedUrl(path: string | undefined, prefix: string = urlSuffix): string {
  if (!path || /^https?:\/\//i.test(path)) return path ?? '';
  const bare = path.replace(/^\/+/, '');
  const front = prefix === '/' ? '' : prefix;
  return front && `/${bare}/`.startsWith(`${front}/`) ? `/${bare}` : `${front}/${bare}`;
}

/** The address of a page of this site in another language. */
export function addressInLanguage(path: string, language: string): string {
  const [lang, bare] = [language.toLowerCase(), path.replace(/^\/+/, '')];
  const isDefault = lang === EnvironmentConfig.defaultLang.toLowerCase();
  return isDefault ? `/${bare}` : `/${EnvironmentConfig.environmentType}/${lang}${bare && `/${bare}`}`;
}

/** Reloads the program at another address, for example to switch the language. */
export function reloadAt(address: string): void {
  if (window.desktopBridge) return window.desktopBridge.reloadWindow(address);
  location.hash = address;
  location.reload();
}

/** Removes the prefix of the default language from the address, where it would count as part of the path. */
export function dropDefaultLanguage(): void {
  const hash = `#${route}`;
  if (urlSuffix === '/' && location.hash && location.hash !== hash) history.replaceState(history.state, '', hash);
}
