import { pageOfEntry, recordOf } from './entry';
import type { CmsPage, PageVersion } from './page';

/** Kinds of windows for which blocks can be hidden. */
export type Device = 'mobile' | 'desktop';

/** "home?x=1" -> "/home". Addresses and page codes arrive with and without their slash. */
export function normalSlug(slug: string): string {
  const path = slug.split('?')[0] ?? '';
  return path.startsWith('/') ? path : `/${path}`;
}

/** The request for one page, below the content server's address. */
export function pageQuery(server: string, slug: string, locale: string, device: Device = 'desktop'): string {
  const base = server.replace(/\/+$/, '').replace(/\/api$/, '');
  // The server wants the first slash as it is and all others encoded.
  const filter = `/${encodeURIComponent(normalSlug(slug).slice(1))}`;
  return `${base}/api/pages?filters[page_slug][$eq]=${filter}&locale=${encodeURIComponent(locale)}&device=${device}&populate=all`;
}

/**
 * The page in the server's reply, or null. Its list of other languages keeps those of the edition; `locales` may be
 * empty, then all stay.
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
