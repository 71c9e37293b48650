import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { RouterLink } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';

/** Stands where a content page should be: the shop doesn't answer, or has no such page and none that says so. */
@Component({
  selector: 'app-no-page',
  imports: [RouterLink, TranslatePipe],
  template: `
    <div class="empty" role="alert">
      <div class="empty-sheets"><i></i><i></i><i></i></div>
      @if (isShopSilent()) {
        <h1 class="h3 text-body">{{ 'web.network_status_title' | translate }}</h1>
        <p class="mb-3">{{ 'web.network_status_message' | translate }}</p>
        <button type="button" class="btn btn-primary" (click)="reload()">
          {{ 'web.page_reload_ok_btn' | translate }}
        </button>
      } @else {
        <h1 class="h3 text-body mb-3">{{ 'web.page_missing' | translate }}</h1>
        <a class="btn btn-primary" routerLink="/">{{ 'web.page_missing_cta' | translate }}</a>
      }
    </div>
  `,
  styles: ':host { display: grid; place-content: center; min-height: 60vh } p { max-width: 30rem }',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class NoPage {
  readonly isShopSilent = input.required<boolean>();

  protected reload(): void {
    location.reload();
  }
}
