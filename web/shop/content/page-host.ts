import { Component, computed, effect, inject, input } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { toSignal } from '@angular/core/rxjs-interop';
import { TranslatePipe } from '@ngx-translate/core';
import { CmsPage } from './page';
import { DynamicContentRendererComponent } from './section-renderer';

/** The screen of every route that is a page of the content server. Its route has loaded the page already. */
@Component({
  selector: 'app-categoryhome',
  imports: [DynamicContentRendererComponent, TranslatePipe],
  template: `
    @if (pageData(); as page) {
      <app-dynamic-content-renderer [blocks]="page.page_content" [page]="page.page_slug" />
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

  protected reload(): void {
    location.reload();
  }
}
