import { ChangeDetectionStrategy, Component, input, type ResourceRef } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

/**
 * Placeholder for missing data of the shop. Shows a spinner while the data is loading, and a retry button if loading
 * failed.
 */
@Component({
  selector: 'app-awaited',
  imports: [TranslatePipe],
  template: `
    @if (of().status() === 'resolved') {
      <p class="text-secondary">{{ 'modal.project_xml_timed_out_desc' | translate }}</p>
      <button type="button" class="btn btn-outline-secondary btn-sm" (click)="of().reload()">
        {{ 'modal.project_save_retry_btn' | translate }}
      </button>
    } @else {
      <span class="spinner-border" role="status"></span>
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LoadingNotice {
  readonly of = input.required<ResourceRef<unknown>>();
}
