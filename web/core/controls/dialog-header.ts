import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { NgbActiveModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { TranslatePipe } from '@ngx-translate/core';
import { DialogTitle } from './dialog-title';
import { IconButton } from './icon-button';

/** The header of a dialog, with the title as its content and a close button. */
@Component({
  selector: 'app-dialog-header',
  imports: [DialogTitle, IconButton, TranslatePipe],
  template: `
    <h1 class="modal-title h3"><ng-content /></h1>
    @if (!locked()) {
      <button
        appIcon="x"
        class="flex-shrink-0 ms-auto"
        [hint]="'web.dialog_close' | translate"
        (click)="modal.dismiss()"
      ></button>
    }
  `,
  host: { class: 'modal-header border-0 pb-0' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DialogHeader {
  protected readonly modal = inject(NgbActiveModal);
  /** Hides the close button while closing the dialog would interrupt something. */
  readonly locked = input(false, { transform: (value: boolean | '') => value !== false });
}
