import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { RouterLink } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { noAnswer } from '../no-answer';

/** Stands where a content page should be: the shop doesn't answer, or has no such page and none that says so. */
@Component({
  selector: 'app-no-page',
  imports: [RouterLink, TranslatePipe],
  template: `
    <div class="empty" role="alert">
      <div class="empty-sheets"><i></i><i></i><i></i></div>
      @if (isShopSilent()) {
        <h1 class="h3 text-body mb-3">{{ silence | translate }}</h1>
        <button type="button" class="btn btn-primary" (click)="again()()">
          {{ 'web.desktop_mandatory_update_downloadingFailed_button' | translate }}
        </button>
      } @else {
        <h1 class="h3 text-body mb-3">{{ 'web.page_missing' | translate }}</h1>
        <a class="btn btn-primary" routerLink="/">{{ 'web.page_missing_cta' | translate }}</a>
      }
    </div>
  `,
  styles: ':host { display: grid; place-content: center; min-height: 60vh } h1 { max-width: 30rem }',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class NoPage {
  protected readonly silence = noAnswer();
  readonly isShopSilent = input.required<boolean>();
  /** How to get what is missing; screens that can't ask by themselves are loaded anew. */
  readonly again = input<() => unknown>(() => location.reload());
}
