import { Component, computed, inject, input } from '@angular/core';
import { Router } from '@angular/router';
import { NoPage } from '#web/core/controls/no-page';
import { ContentService } from './content-service';
import type { CmsPage } from './page';
import { SectionRenderer } from './section-renderer';

/** The screen of every route that is a page of the content server. The route has loaded the page already. */
@Component({
  selector: 'app-categoryhome',
  imports: [SectionRenderer, NoPage],
  template: `
    @if (shown(); as page) {
      <app-dynamic-content-renderer [blocks]="page.page_content" [page]="page.page_slug" [scrollTo]="id()" />
    } @else {
      <app-no-page [isShopSilent]="isShopSilent()" />
    }
  `,
  host: { '(document:click)': 'repeat($event)' },
})
export class PageHost {
  readonly pageData = input<CmsPage | null>(null);
  private readonly content = inject(ContentService);
  /**
   * The page to show, or `null` for screens that the program doesn't have. If the route had to open without its page,
   * the page may have been loaded since.
   */
  protected readonly shown = computed(() => {
    const page = this.pageData() ?? this.content.currentPageData();
    return page?.page_content?.length ? page : null;
  });
  /** Id of the block to scroll to, which the address may contain: "?id=213". */
  readonly id = input<string>();
  protected readonly isShopSilent = this.content.cmsUnavailable;
  private readonly router = inject(Router);

  /** Scrolls to a block each time its link is clicked, even if the address already contains the block. */
  protected repeat({ target }: Event): void {
    const link = (target as Element).closest('a');
    if (this.id() && link?.hash === location.hash)
      void this.router.navigateByUrl(this.router.url, { onSameUrlNavigation: 'reload' });
  }
}
