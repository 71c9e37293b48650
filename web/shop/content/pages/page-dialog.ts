import { Location } from '@angular/common';
import { Component, inject, signal } from '@angular/core';
import { NgbActiveModal, NgbModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { DialogHeader } from '#web/core/controls/dialog-header';
import { NoPage } from '#web/core/controls/no-page';
import { ASKED_FOR, type AskedFor } from './asked-for';
import { ContentService } from './content-service';
import type { CmsPage } from './page';
import { SectionRenderer } from './section-renderer';

/** A content page over the current screen, such as the terms while ordering. */
@Component({
  selector: 'app-page-dialog',
  imports: [DialogHeader, SectionRenderer, NoPage],
  template: `
    <app-dialog-header />
    <div class="modal-body p-0">
      @if (page(); as page) {
        <app-dynamic-content-renderer [blocks]="page.page_content" [page]="page.page_slug" [scrollTo]="asked().id" />
      } @else if (page() === null) {
        <app-no-page [isShopSilent]="true" />
      }
    </div>
  `,
  host: { '(click)': 'follow($event)' },
  providers: [{ provide: ASKED_FOR, useFactory: () => inject(PageDialog).asked }],
})
class PageDialog {
  private readonly content = inject(ContentService);
  private readonly modals = inject(NgbModal);
  private readonly location = inject(Location);
  protected readonly modal = inject(NgbActiveModal);
  /** `undefined` while the page is loading, `null` if it can't be loaded. */
  readonly page = signal<CmsPage | null | undefined>(undefined);
  readonly asked = signal<AskedFor>({});

  /**
   * Opens pages that are only for reading in another dialog, so that customers don't lose what they were doing below
   * this one.
   */
  protected async follow(event: Event): Promise<void> {
    const link = (event.target as Element).closest('a')?.getAttribute('href');
    if (!link?.startsWith('#/')) return;
    event.preventDefault();
    const slug = this.location.normalize(link.slice(1));
    const blocks = (await this.content.fetchPage(slug))?.page_content ?? [];
    if (blocks.length && blocks.every(({ type }) => !type)) return showPageDialog(this.modals, this.content, slug);
    window.location.hash = link;
  }
}

/** Opens a page in a dialog. Resolves when the customer has closed it. */
export async function showPageDialog(modals: NgbModal, content: ContentService, slug: string): Promise<void> {
  const dialog = modals.open(PageDialog, { size: 'xl', centered: true, scrollable: true });
  const { page, asked } = dialog.componentInstance as PageDialog;
  asked.set(Object.fromEntries(new URLSearchParams(slug.split('?')[1])));
  void content.fetchPage(slug).then((found) => page.set(found));
  await dialog.result.catch(() => undefined);
}
