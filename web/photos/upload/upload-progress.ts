import { ChangeDetectionStrategy, Component, computed, effect, inject } from '@angular/core';
import { NgbActiveModal, type NgbModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { TranslatePipe } from '@ngx-translate/core';
import { UserSessionService } from '#web/api/session/user-session-service';
import { DialogHeader } from '#web/core/controls/dialog-header';
import { UploadService } from './upload-service';

/**
 * Dialog that says that signing in or out has to wait for photos being uploaded. It closes by itself once they have
 * arrived.
 */
@Component({
  selector: 'app-upload-progress',
  imports: [DialogHeader, TranslatePipe],
  template: `
    <app-dialog-header>{{ 'web.upload_is_in_progress_popup_title' | translate }}</app-dialog-header>
    <div class="modal-body">
      <p>{{ 'web.upload_screen_bottom_txt_during_upload' | translate }}</p>
      @if (isHere()) {
        <div class="upbar">
          <span>{{ 'web.upload_in_progress' | translate }}</span>
          <div class="progress">
            <div class="progress-bar" [style.width.%]="(100 * progress().finished) / (progress().total || 1)"></div>
          </div>
          <span class="num">{{ progress().finished }} / {{ progress().total }}</span>
        </div>
      }
    </div>
    <div class="modal-footer border-0 pt-0">
      <button type="button" class="btn btn-primary" (click)="modal.close()">
        {{ 'web.upload_is_in_progress_popup_cta' | translate }}
      </button>
    </div>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
class UploadProgress {
  protected readonly modal = inject(NgbActiveModal);
  private readonly uploads = inject(UploadService);
  protected readonly progress = computed(() => this.uploads.progress());
  /** False if the photos are being uploaded in another window, which has its own progress. */
  protected readonly isHere = this.uploads.isAnyBusy;

  constructor() {
    const { isUploading } = inject(UserSessionService);
    effect(() => {
      if (!isUploading()) this.modal.close();
    });
  }
}

/** Says that photos are being uploaded. Shown for everything that isn't possible meanwhile. */
export function showUploadInProgress(modals: NgbModal): void {
  modals.open(UploadProgress, { centered: true, backdrop: 'static', keyboard: false });
}
