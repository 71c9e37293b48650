import { type PageKey, pagePaths } from '#editions/pages';
import { edition, EnvironmentConfig } from '#web/core/edition/environment';
import { addressInLanguage, AppGlobals } from '#web/core/edition/globals';
import type { CmsPage } from '../pages/page';

/**
 * Returns the address of the same page in another language, or of the home page if there is no translation. `route` is
 * the current route. What follows the page's own address there, such as an order or a category, is kept.
 */
export function pageInLanguage(page: CmsPage | null, route: string, language: string): string {
  const { locales, defaultLocale } = EnvironmentConfig.STRAPI.SUPPORTED_LOCALE;
  const locale = locales[language.toLowerCase()] ?? defaultLocale;
  const [path = '', query] = route.split('?');
  const slug = page?.page_slug ?? '';
  const version = page?.localizations?.find((each) => each.locale === locale)?.page_slug;
  const rest = path.startsWith(`${slug}/`) ? path.slice(slug.length) : '';
  // The home page has no address of its own, because customers see another one after signing in.
  const isHome = /^\/[dm]app\/home(-login)?$/.test(slug);
  const found = isHome ? '' : (!rest && version) || programPage(path, language) || (version && version + rest);
  return addressInLanguage(found || '', language) + (query ? `?${query}` : '');
}

/** The address of a page of the program in another language. */
function programPage(path: string, language: string): string | undefined {
  const [here, there] = [AppGlobals.lang, language.toLowerCase()].map((each) => pagePaths(edition, each));
  const [key] = (Object.keys(here!) as PageKey[])
    .filter((each) => `${path}/`.startsWith(`/app/${here![each]}/`))
    .sort((one, other) => here![other].length - here![one].length);
  return key && `/app/${there![key]}${path.slice(`/app/${here![key]}`.length)}`;
}
