import { Injectable, signal } from '@angular/core';
import { CmsPage } from './page';
import { normalSlug, pageOfReply, pageQuery } from './page-query';

/** After this long the content server counts as down, and the visitor may go on. */
const patienceMs = 20_000;

/** The pages that the shop's editors write: fetched once, then kept for as long as the program runs. */
@Injectable({ providedIn: 'root' })
export class ContentService {
  private readonly pages = new Map<string, Promise<CmsPage | null>>();
  private newestRequest = 0;

  /** The page on screen. Header and footer of every screen come out of it as well. */
  readonly currentPageData = signal<CmsPage | null>(null);
  /** The last request got no answer: a missing page is then no proof that the page doesn't exist. */
  readonly cmsUnavailable = signal(false);

  /** One page, or null when there is none or the server doesn't answer. Changes nothing on screen. */
  fetchPage(slug: string, locale: string): Promise<CmsPage | null> {
    const key = `${locale.toLowerCase()}_${normalSlug(slug)}`;
    const known = this.pages.get(key);
    if (known) return known;
    const page = this.request(slug, locale);
    this.pages.set(key, page);
    // Only pages are kept: what is missing now may be there at the next visit.
    void page.then((found) => found ?? this.pages.delete(key));
    return page;
  }

  /**
   * Makes a page the current one, or the shop's not-found page when there is none under this slug. When another page was
   * asked for in the meantime, that one stays on screen.
   */
  async showPage(slug: string, locale: string): Promise<CmsPage | null> {
    const request = ++this.newestRequest;
    let page = await this.fetchPage(slug, locale);
    if (!page && !this.cmsUnavailable()) page = await this.fetchPage('/404', locale);
    if (request === this.newestRequest) this.currentPageData.set(page);
    return page;
  }

  private async request(slug: string, locale: string): Promise<CmsPage | null> {
    try {
      const server = `${(globalThis as { shopAddress?: string }).shopAddress ?? ''}/content`;
      const reply = await fetch(pageQuery(server, slug, locale, 'desktop'), {
        signal: AbortSignal.timeout(patienceMs),
      });
      if (!reply.ok) throw new Error(`The content server answered ${reply.status}.`);
      const page = pageOfReply(await reply.json(), []);
      this.cmsUnavailable.set(false);
      return page;
    } catch (error) {
      console.warn('[CMS]', slug, error);
      this.cmsUnavailable.set(true);
      return null;
    }
  }
}
