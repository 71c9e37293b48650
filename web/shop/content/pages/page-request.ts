import { EnvironmentConfig } from '#web/core/edition/environment';
import { AppGlobals } from '#web/core/edition/globals';
import { isPhone } from '#web/core/platform';
import type { CmsPage } from './page';
import { pageOfReply, pageQuery } from './page-query';

const { BASE_URL, AUTH_KEY, SUPPORTED_LOCALE } = EnvironmentConfig.STRAPI;

/** After this time, the content server counts as unavailable and the visitor can continue. */
const patienceMs = 20_000;

/** Phones in portrait orientation and phone apps get their own pages. */
const wantsPhonePages = (): boolean =>
  isPhone() && (!!window.phoneShell || matchMedia('(orientation: portrait)').matches);

/** The content server's name for the current language. */
export const getStrapiLocale = (): string =>
  SUPPORTED_LOCALE.locales[AppGlobals.lang] ?? SUPPORTED_LOCALE.defaultLocale;

/** The page that was asked for while the program itself was still loading. */
let first: { slug: string; page: Promise<CmsPage | null> } | undefined;

export function requestFirstPage(slug: string): Promise<CmsPage | null> {
  first = { slug, page: requestPage(slug, getStrapiLocale()) };
  return first.page;
}

/** Null when there is no such page; fails when the server doesn't answer. */
export async function requestPage(slug: string, locale: string): Promise<CmsPage | null> {
  if (first?.slug === slug && locale === getStrapiLocale()) {
    const { page } = first;
    first = undefined;
    return page;
  }
  const reply = await fetch(pageQuery(BASE_URL, slug, locale, wantsPhonePages() ? 'mobile' : 'desktop'), {
    headers: AUTH_KEY ? { Authorization: `Bearer ${AUTH_KEY}` } : {},
    signal: AbortSignal.timeout(patienceMs),
  });
  if (!reply.ok) throw new Error(`The content server answered ${reply.status} to ${slug}.`);
  return pageOfReply(await reply.json(), Object.values(SUPPORTED_LOCALE.locales));
}
