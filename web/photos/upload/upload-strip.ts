import { ChangeDetectionStrategy, Component, computed, inject, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { IconButton } from '#web/core/controls/icon-button';
import { UploadPause } from './upload-pause';
import { UploadService } from './upload-service';

/** Upload progress of an album, or of all, in one line, with buttons to pause and to stop it. */
@Component({
  selector: 'app-upload-strip',
  imports: [IconButton, TranslatePipe, UploadPause],
  template: `
    @let doing = progress().total ? 'web.upload_in_progress' : 'web.ie_photo_upload_preparing';
    <span class="state">{{ (isPaused() ? 'web.upload_paused' : doing) | translate }}</span>
    <div
      class="progress"
      role="progressbar"
      [attr.aria-valuenow]="progress().finished"
      [attr.aria-valuemax]="progress().total"
      [attr.aria-label]="'web.upload_in_progress' | translate"
    >
      <div class="progress-bar" [style.width.%]="percent()"></div>
    </div>
    @if (progress().total) {
      <span class="num">{{ progress().finished }} / {{ progress().total }}</span>
      <button appUploadPause></button>
    }
    <button
      appIcon="x"
      class="btn-sm"
      [hint]="'web.myphotos_cancel_upload_title' | translate"
      (click)="stopped.emit()"
    ></button>
  `,
  styles: `
    .num {
      white-space: nowrap;
    }
    /* No animation: the bar moves all the time, and drawing it would slow down the upload. */
    .progress-bar {
      transition: none;
    }
    /* In a narrow strip, the text has its own line. */
    :host(.is-narrow) {
      grid-template-columns: minmax(0, 1fr) auto auto auto;
    }
    :host(.is-narrow) .state {
      grid-column: 1 / -1;
    }
  `,
  host: { class: 'upbar' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class UploadStrip {
  /** All albums if undefined. */
  readonly albumCode = input<string>();
  readonly stopped = output();
  private readonly uploads = inject(UploadService);
  protected readonly progress = computed(() => this.uploads.progress(this.albumCode()));
  protected readonly isPaused = this.uploads.isPaused;
  protected readonly percent = computed(() => (100 * this.progress().finished) / (this.progress().total || 1));
}
