/*
 * Turns a button into a switch that pauses or resumes uploads. The state is kept in
 * `UploadService`, so icon, label and click all follow the same signal.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { Icon } from '#web/core/controls/icon';
import { UploadService } from './upload-service';

/** Pauses and resumes uploads, for example when the connection is needed for something else. */
@Component({
  selector: 'button[appUploadPause]',
  imports: [Icon],
  template: `<lib-icon [name]="uploads.isPaused() ? 'player-play' : 'player-pause'" />`,
  host: {
    type: 'button',
    class: 'btn btn-light btn-icon btn-sm',
    '[attr.aria-label]': 'name()',
    '[title]': 'name()',
    '(click)': 'uploads.pause(!uploads.isPaused())',
  },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class UploadPause {
  protected readonly uploads = inject(UploadService);
  private readonly texts = inject(TranslateService);
  /**
   * Names what a click will do, not the current state: "resume" while paused. The button shows
   * only an icon, so this text is both its tooltip and its accessible name.
   */
  protected readonly name = computed(() =>
    String(this.texts.instant(this.uploads.isPaused() ? 'web.upload_resume' : 'web.upload_pause')),
  );
}
