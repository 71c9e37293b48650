/*
 * Shows a bar with the progress of the upload and reports the result once it ends. The bar is
 * derived from the signals of `UploadService`, while an effect watches the same busy signal for
 * the moment it turns false. Closing the bar only hides it, so the result is still reported. If
 * photos failed, the customer can have them sent again.
 */
import { ChangeDetectionStrategy, Component, computed, effect, inject, linkedSignal, untracked } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { ASK } from '#web/core/ask';
import { LibIconComponent } from '#web/core/controls/icon';
import { Toasts } from '#web/core/toasts';
import { UploadService } from './upload-service';

/**
 * Tells on every page how far the upload is, unless a screen shows that itself, and how it ended. It can be hidden; the
 * upload goes on.
 */
@Component({
  selector: 'app-upload-bar',
  imports: [LibIconComponent, TranslatePipe],
  template: `
    @if (isThere()) {
      <div class="bar" role="status" [title]="'web.photo_upload_sticky_title' | translate: { d: count() }">
        <div class="upbar">
          <lib-icon name="upload" />
          <div class="progress"><div class="progress-bar" [style.width.%]="percent()"></div></div>
          <span class="num">{{ count() }} {{ 'web.ie_photo_upload_title' | translate }}</span>
          <button
            type="button"
            class="btn btn-light btn-icon btn-sm"
            [attr.aria-label]="'web.dialog_close' | translate"
            (click)="isWanted.set(false)"
          >
            <lib-icon name="x" />
          </button>
        </div>
      </div>
    }
  `,
  styles: `
    .bar {
      position: fixed;
      inset: auto auto 1rem 1rem;
      z-index: 1035;
      width: min(24rem, 100vw - 2rem);
      padding: 0.5rem 0.5rem 0.5rem 1rem;
      border-radius: var(--r-surface);
      background: var(--paper);
      box-shadow: var(--sh-pop);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class UploadBar {
  private readonly uploads = inject(UploadService);
  private readonly ask = inject(ASK);
  private readonly toasts = inject(Toasts);
  /**
   * Goes back to true whenever the upload starts or ends, so closing the bar hides it only for the
   * current upload.
   */
  protected readonly isWanted = linkedSignal({ source: this.uploads.isBusy, computation: () => true });
  protected readonly isThere = computed(() => this.uploads.isBusy() && !this.uploads.isShown() && this.isWanted());
  protected readonly count = computed(() => `${this.uploads.progress().finished} / ${this.uploads.progress().total}`);
  protected readonly percent = computed(() => {
    const { finished, total } = this.uploads.progress();
    // With 3 of 12 photos finished this gives 25. Before there is a total, dividing by 1 gives 0
    // instead of NaN.
    return (100 * finished) / (total || 1);
  });

  constructor() {
    let wasBusy = false;
    effect(() => {
      const isBusy = this.uploads.isBusy();
      // Only the change from busy to idle counts, so nothing is reported when the bar is created
      // while idle. `untracked` keeps the progress that `tellEnd` reads from becoming a dependency
      // of this effect.
      if (wasBusy && !isBusy) untracked(() => void this.tellEnd());
      wasBusy = isBusy;
    });
  }

  private async tellEnd(): Promise<void> {
    const { finished, failed } = this.uploads.progress();
    // `finished` includes the failed photos: with 5 finished and 2 failed, the toast reports 3 and
    // the question below is about 2. If all failed, there is no toast.
    if (finished > failed) this.toasts.success('web.photos_upload_completed', { d: finished - failed });
    if (!failed) return;
    const answer = await this.ask({
      title: 'web.myphotos_popup_skipped_title',
      text: 'web.myphotos_total_photos',
      values: { d: failed },
      buttons: [
        { answer: 'ok', text: 'web.myphotos_popup_skipped_ok' },
        { answer: 'again', text: 'web.desktop_mandatory_update_downloadingFailed_button' },
      ],
    });
    if (answer === 'again') this.uploads.retry();
  }
}
