import { ChangeDetectionStrategy, Component, effect, inject } from '@angular/core';
import { NgbActiveModal, type NgbModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { TranslatePipe } from '@ngx-translate/core';
import { LibIconComponent } from '#web/core/controls/icon';
import { UploadService } from './upload-service';

/** Tells that signing in or out has to wait for the photos on their way. It closes by itself when they have arrived. */
@Component({
  selector: 'app-upload-progress',
  imports: [LibIconComponent, TranslatePipe],
  template: `
    <div class="modal-header border-0 pb-0">
      <h1 class="modal-title h3">{{ 'web.upload_is_in_progress_popup_title' | translate }}</h1>
      <button
        type="button"
        class="btn btn-light btn-icon ms-auto"
        [attr.aria-label]="'web.dialog_close' | translate"
        (click)="modal.close()"
      >
        <lib-icon name="x" />
      </button>
    </div>
    <div class="modal-body">
      <p>{{ 'web.upload_screen_bottom_txt_during_upload' | translate }}</p>
      <div class="upbar">
        <span>{{ 'web.upload_in_progress' | translate }}</span>
        <div class="progress">
          <div class="progress-bar" [style.width.%]="(100 * progress().finished) / (progress().total || 1)"></div>
        </div>
        <span class="num">{{ progress().finished }} / {{ progress().total }}</span>
      </div>
    </div>
    <div class="modal-footer border-0 pt-0">
      <button type="button" class="btn btn-primary" (click)="modal.close()">
        {{ 'web.upload_is_in_progress_popup_cta' | translate }}
      </button>
    </div>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class UploadProgressComponent {
  protected readonly modal = inject(NgbActiveModal);
  private readonly uploads = inject(UploadService);
  protected readonly progress = this.uploads.progress;

  constructor() {
    effect(() => {
      if (!this.uploads.isBusy()) this.modal.close();
    });
  }
}

/** For everything that must not happen while photos are on their way. */
export function showUploadInProgress(modals: NgbModal): void {
  modals.open(UploadProgressComponent, { centered: true, backdrop: 'static', keyboard: false });
}
