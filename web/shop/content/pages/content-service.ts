import { Injectable, signal } from '@angular/core';
import { askAgain } from '#web/api/ask-again';
import { mendWhenBack } from '#web/api/mend-when-back';
import { refusal } from '#web/api/reply';
import { fetchFirstPicture } from './first-picture';
import type { CmsPage } from './page';
import { type Device, normalSlug } from './page-query';
import { getStrapiLocale, requestPage } from './page-request';

/** Windows like a phone's get the blocks that are meant for phones. */
const phoneLike = '(max-width: 767.98px) and (orientation: portrait)';

/** The pages that the shop's editors write: fetched once, then kept for as long as the program runs. */
@Injectable({ providedIn: 'root' })
export class ContentService {
  private readonly pages = new Map<string, Promise<CmsPage | null>>();
  private newestRequest = 0;
  /** Shows the page that was asked for last. */
  private again: () => unknown = () => undefined;

  /** The page on screen. Header and footer of every screen come out of it as well. */
  readonly currentPageData = signal<CmsPage | null>(null);
  /** There is no page on screen because the content server doesn't answer. */
  readonly cmsUnavailable = signal(false);
  readonly viewportDevice = signal<Device>('desktop');

  constructor() {
    const phone = matchMedia(phoneLike);
    const measure = () => this.viewportDevice.set(phone.matches || window.phoneShell ? 'mobile' : 'desktop');
    phone.addEventListener('change', measure);
    measure();
    mendWhenBack(this.cmsUnavailable, () => this.again());
  }

  /** One page, or null when there is none or the server doesn't answer. Changes nothing on screen. */
  fetchPage(slug: string, locale = getStrapiLocale()): Promise<CmsPage | null> {
    return this.load(slug, locale).catch(() => null);
  }

  /**
   * Makes the first of these pages that there is the current one, or the shop's not-found page. When another page was asked
   * for in the meantime, or this one isn't wanted any more, what is on screen stays.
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
      if (isUnavailable) void this.goOnAsking(slugs, locale, request);
    }
    return page;
  }

  /** The visitor may use what is there, while the page is asked for like everything else that the shop owes. */
  private async goOnAsking(slugs: readonly string[], locale: string, request: number): Promise<void> {
    const ask = () =>
      this.loadFirst(slugs, locale).then(
        () => ({ success: true, message: '' }) as const,
        () => refusal('failed'),
      );
    const reply = await askAgain.ask({ key: `page ${locale} ${slugs[0]}`, ask });
    if (reply.success && request === this.newestRequest) await this.showPage(slugs, undefined, locale);
  }

  /** The first of these pages, or null. While the server owes a better one, the others don't stand in for it. */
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
    // Only pages are kept: what is missing now may be there at the next visit.
    const forget = () => this.pages.delete(key);
    page.then((found) => (found ? fetchFirstPicture(found) : forget()), forget);
    return page;
  }
}
