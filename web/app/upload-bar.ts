/*
 * Shows a bar while uploads are busy and no other part of the screen shows them. Its state comes
 * from the signals of `UploadService`, so the component keeps none of its own. The bar can pause
 * the uploads, once their total is known, or stop them after asking.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { ASK } from '#web/core/ask';
import { IconButton } from '#web/core/controls/icon-button';
import { mayStopUpload } from '#web/photos/upload/may-stop-upload';
import { tellUploadEnd } from '#web/photos/upload/tell-upload-end';
import { UploadPause } from '#web/photos/upload/upload-pause';
import { UploadService } from '#web/photos/upload/upload-service';

/** The progress of uploads, at the bottom of every screen that doesn't show it itself. */
@Component({
  selector: 'app-upload-bar',
  imports: [IconButton, TranslatePipe, UploadPause],
  template: `
    @if (upload.isAnyBusy() && !upload.isShown()) {
      @let progress = upload.progress();
      <div class="upbar" role="status" [title]="'web.photo_upload_sticky_title' | translate: { d: count() }">
        @let doing = progress.total ? 'web.upload_in_progress' : 'web.ie_photo_upload_preparing';
        <span>{{ (upload.isPaused() ? 'web.upload_paused' : doing) | translate }}</span>
        <div class="progress">
          <div class="progress-bar" [style.width.%]="(100 * progress.finished) / (progress.total || 1)"></div>
        </div>
        <span class="num">{{ count() }}</span>
        @if (progress.total) {
          <button appUploadPause></button>
        }
        <button
          appIcon="x"
          class="btn-sm"
          [hint]="'web.myphotos_cancel_upload_title' | translate"
          (click)="stop()"
        ></button>
      </div>
    }
  `,
  styles: `
    .upbar {
      position: fixed;
      inset: auto 0 0;
      z-index: 1030;
      height: 3rem;
      padding: 0.375rem 0.75rem 0.375rem 1.5rem;
      background: var(--paper);
      border-top: 1px solid var(--line);
    }
    /* Such pages do not scroll behind the bar, which would hide their own bottom edge. */
    :host-context(.fills-window) .upbar {
      position: static;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class UploadBar {
  private readonly ask = inject(ASK);
  protected readonly upload = inject(UploadService);
  /**
   * With 3 of 12 files finished this is "3 / 12", and the bar is 25 % wide. While the total is
   * still 0 the text stays empty, and the template divides by 1 instead, which gives a width of 0.
   */
  protected readonly count = computed(() => {
    const { finished, total } = this.upload.progress();
    return total ? `${finished} / ${total}` : '';
  });

  constructor() {
    // Runs once as the component is created, even if the bar itself is hidden then.
    tellUploadEnd();
  }

  protected async stop(): Promise<void> {
    // The check is passed as a function, so that it reads the state when called and not at the
    // click: uploads may finish while the customer is being asked.
    if (await mayStopUpload(this.ask, () => !this.upload.isAnyBusy())) this.upload.stop();
  }
}
