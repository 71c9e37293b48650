import { pageOfEntry, recordOf } from './entry';
import type { CmsPage, PageVersion } from './page';

/** Kinds of windows for which blocks can be hidden. */
export type Device = 'mobile' | 'desktop';

/** Converts "home?x=1" to "/home". Addresses and page codes come with or without their slash. */
export function normalSlug(slug: string): string {
  const path = slug.split('?')[0] ?? '';
  return path.startsWith('/') ? path : `/${path}`;
}

/** Returns the address for requesting a page from the content server. */
export function pageQuery(server: string, slug: string, locale: string, device: Device = 'desktop'): string {
  const base = server.replace(/\/+$/, '').replace(/\/api$/, '');
  // The server expects the first slash unencoded and all others encoded.
  const filter = `/${encodeURIComponent(normalSlug(slug).slice(1))}`;
  return `${base}/api/pages?filters[page_slug][$eq]=${filter}&locale=${encodeURIComponent(locale)}&device=${device}&populate=all`;
}

/**
 * Returns the page in the server's reply, or `null`. Its list of translations only keeps the given locales, or all of
 * them if `locales` is empty.
 */
export function pageOfReply(reply: unknown, locales: readonly string[]): CmsPage | null {
  const list = (reply as { data?: unknown } | null)?.data;
  const record = Array.isArray(list) ? recordOf(list[0]) : undefined;
  if (!record) return null;
  const page = pageOfEntry(record) as unknown as CmsPage;
  page.seo_content = recordOf(page.seo_content);
  if (!Array.isArray(page.localizations)) return page;
  const localizations = (page.localizations as PageVersion[])
    .filter((version) => locales.length === 0 || locales.includes(version.locale))
    .map(({ locale, page_slug }) => ({ locale, page_slug }));
  return { ...page, localizations };
}
