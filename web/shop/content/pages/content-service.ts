import { Injectable, signal } from '@angular/core';
import { askAgain } from '#web/api/ask-again';
import { retryWhenBack } from '#web/api/mend-when-back';
import { refusal } from '#web/api/reply';
import { fetchFirstPicture } from './first-picture';
import type { CmsPage } from './page';
import { type Device, normalSlug } from './page-query';
import { getStrapiLocale, requestPage } from './page-request';

/** Windows of this shape get the blocks for phones. */
const phoneLike = '(max-width: 767.98px) and (orientation: portrait)';

/** Loads the pages that the shop's editors write. Each page is loaded once and kept while the program runs. */
@Injectable({ providedIn: 'root' })
export class ContentService {
  private readonly pages = new Map<string, Promise<CmsPage | null>>();
  private newestRequest = 0;
  /** Repeats the last request to show a page. */
  private again: () => unknown = () => undefined;

  /** The page on screen. Its header and footer are shown on every screen. */
  readonly currentPageData = signal<CmsPage | null>(null);
  /** Whether no page is shown because the content server doesn't answer. */
  readonly cmsUnavailable = signal(false);
  readonly viewportDevice = signal<Device>('desktop');

  constructor() {
    const phone = matchMedia(phoneLike);
    const measure = () => this.viewportDevice.set(phone.matches || window.phoneShell ? 'mobile' : 'desktop');
    phone.addEventListener('change', measure);
    measure();
    retryWhenBack(this.cmsUnavailable, () => this.again());
  }

  /** One page, or null when there is none or the server doesn't answer. Changes nothing on screen. */
  fetchPage(slug: string, locale = getStrapiLocale()): Promise<CmsPage | null> {
    return this.load(slug, locale).catch(() => null);
  }

  /**
   * Shows the first of these pages that exists, or else the shop's not-found page. Leaves the screen unchanged if
   * another page has been requested in the meantime, or if `isWanted` returns false.
   */
  async showPage(slugs: readonly string[], isWanted = () => true, locale = getStrapiLocale()): Promise<CmsPage | null> {
    const request = ++this.newestRequest;
    this.again = () => this.showPage(slugs, undefined, locale);
    let page: CmsPage | null = null;
    let isUnavailable = false;
    try {
      page = (await this.loadFirst(slugs, locale)) ?? (await this.load('/404', locale));
    } catch (error) {
      console.warn('[CMS]', error);
      isUnavailable = true;
    }
    if (request === this.newestRequest && isWanted()) {
      this.currentPageData.set(page);
      this.cmsUnavailable.set(isUnavailable);
      if (isUnavailable) void this.retryInBackground(slugs, locale, request);
    }
    return page;
  }

  /** Requests the page again in the background, while visitors use what is already there. */
  private async retryInBackground(slugs: readonly string[], locale: string, request: number): Promise<void> {
    const ask = () =>
      this.loadFirst(slugs, locale).then(
        () => ({ success: true, message: '' }) as const,
        () => refusal('failed'),
      );
    const reply = await askAgain.ask({ key: `page ${locale} ${slugs[0]}`, ask });
    if (reply.success && request === this.newestRequest) await this.showPage(slugs, undefined, locale);
  }

  /**
   * Returns the first of these pages that exists, or `null`. Fails if a preferred page can't be loaded, instead of
   * replacing it with a later one.
   */
  private async loadFirst(slugs: readonly string[], locale: string): Promise<CmsPage | null> {
    const pages = slugs.map((slug) => this.load(slug, locale));
    for (const page of pages) page.catch(() => null);
    for (const page of pages) {
      const found = await page;
      if (found) return found;
    }
    return null;
  }

  private load(slug: string, locale: string): Promise<CmsPage | null> {
    const key = `${locale.toLowerCase()}_${normalSlug(slug)}`;
    const known = this.pages.get(key);
    if (known) return known;
    const page = requestPage(slug, locale);
    this.pages.set(key, page);
    // Only existing pages are kept. A missing page may exist at the next visit.
    const forget = () => this.pages.delete(key);
    page.then((found) => (found ? fetchFirstPicture(found) : forget()), forget);
    return page;
  }
}
