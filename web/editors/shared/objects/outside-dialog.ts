/*
 * Shows a confirmation form in a modal window and reports the answer to whoever opened it.
 * Submitting closes the window with true, and the other button dismisses it. The checkbox only
 * changes a signal of the dialog until then, so ticking it and declining leaves the session's
 * setting as it was.
 */
import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { NgbActiveModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { TranslatePipe } from '@ngx-translate/core';
import { DialogHeader } from '#web/core/controls/dialog-header';
import { SentForm } from '#web/core/controls/field';
import { ProjectSession } from '../project-session';

/** Asks whether to delete objects that were moved off their page. Closes with true if so. */
@Component({
  selector: 'app-outside-dialog',
  imports: [DialogHeader, SentForm, TranslatePipe],
  template: `
    <form appForm (submit)="remove()">
      <app-dialog-header>{{ 'modal.delete_object_title' | translate }}</app-dialog-header>
      <div class="modal-body">
        <p>{{ 'modal.delete_object_desc' | translate }}</p>
        <label class="form-check mb-0">
          <input
            type="checkbox"
            class="form-check-input"
            name="always"
            [checked]="always()"
            (change)="always.set(!always())"
          />
          <span class="form-check-label">{{ 'modal.delete_object_dont_show_again' | translate }}</span>
        </label>
      </div>
      <div class="modal-footer border-0 pt-0">
        <button type="button" class="btn btn-outline-secondary" (click)="modal.dismiss()">
          {{ 'modal.delete_object_no' | translate }}
        </button>
        <button type="submit" class="btn btn-primary" ngbAutofocus>{{ 'modal.delete_object_yes' | translate }}</button>
      </div>
    </form>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OutsideDialog {
  /**
   * Not private, because the template calls dismiss on it.
   */
  protected readonly modal = inject(NgbActiveModal);
  private readonly session = inject(ProjectSession);
  /**
   * Starts unticked each time the dialog is created.
   */
  protected readonly always = signal(false);

  protected remove(): void {
    // Once this is true, askAboutOutside takes the answer as yes and no longer opens the dialog.
    // It is set before closing, so the setting is already in place when the caller continues.
    this.session.removesOutside.set(this.always());
    this.modal.close(true);
  }
}
