import { Component, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { CmsPage } from './page';
import { DynamicContentRendererComponent } from './section-renderer';

/** The screen of every route that is a page of the content server. The route has loaded the page already. */
@Component({
  selector: 'app-categoryhome',
  imports: [DynamicContentRendererComponent, TranslatePipe],
  template: `
    @if (pageData(); as page) {
      <app-dynamic-content-renderer [blocks]="page.page_content" [page]="page.page_slug" [scrollTo]="id()" />
    } @else {
      <div class="empty">
        <div class="empty-sheets"><i></i><i></i><i></i></div>
        <p class="mb-3">{{ 'web.network_status_message' | translate }}</p>
        <button type="button" class="btn btn-primary" (click)="reload()">
          {{ 'web.page_reload_ok_btn' | translate }}
        </button>
      </div>
    }
  `,
  styles: '.empty { min-height: 60vh; }',
})
export class CategoryhomeComponent {
  /** Null when the content server doesn't answer. */
  readonly pageData = input<CmsPage | null>(null);
  /** The address may name the block to begin with: "?id=213". */
  readonly id = input<string>();

  protected reload(): void {
    location.reload();
  }
}
