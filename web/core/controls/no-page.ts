import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { RouterLink } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { noAnswer } from '../no-answer';

/** Shown in place of a content page if the shop doesn't answer, or has neither that page nor a "not found" page. */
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
  /** Requests the missing page again. Screens that can't do so reload the program. */
  readonly again = input<() => unknown>(() => location.reload());
}
