/*
 * Opens a dialog that takes in photos in two ways. Files chosen or dropped in the upload area both
 * reach `take`, which closes the dialog and hands them to the library uploads. Photos sent from a
 * phone are added to the kept photos instead, and the dialog stays open for more.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { NgbActiveModal, type NgbModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { TranslatePipe } from '@ngx-translate/core';
import { DialogHeader } from '#web/core/controls/dialog-header';
import { KeptPhotos } from '../kept-photos';
import { LibraryUploads } from '../my-photos/library-uploads';
import { PhonePhotos } from './phone-photos';
import { UploadStart } from './upload-start';

/**
 * Dialog for the first photos of new customers, wherever they have registered. It closes once files are being uploaded.
 */
@Component({
  selector: 'app-upload-dialog',
  imports: [DialogHeader, TranslatePipe, UploadStart],
  providers: [PhonePhotos],
  template: `
    <app-dialog-header>{{ 'web.myphotos_click_to_upload' | translate }}</app-dialog-header>
    <div class="modal-body">
      <app-upload-start
        [selected]="kept.selected()"
        (chosen)="take($event)"
        (files)="take($event)"
        (clicked)="kept.toggle($event)"
      />
    </div>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
class UploadDialog {
  protected readonly kept = inject(KeptPhotos);
  private readonly uploads = inject(LibraryUploads);
  private readonly modal = inject(NgbActiveModal);

  constructor() {
    // Must be set before a code is shown: `PhonePhotos` passes on each photo once, so those
    // collected while its `take` is still the empty default would never be kept.
    inject(PhonePhotos).take = (photos) => this.kept.keep(photos);
  }

  protected take(files: readonly File[]): void {
    if (!files.length) return;
    this.modal.close();
    void this.uploads.take(files);
  }
}

export function openUploadDialog(modals: NgbModal): void {
  modals.open(UploadDialog, { size: 'lg', centered: true, backdrop: 'static' });
}
