/*
 * Shows the steps of an update in one dialog. `DesktopUpdates` opens it and then sets `update`;
 * from there on, the view follows the shared state signal, so the dialog changes from step to step
 * without being reopened.
 */
import { ChangeDetectionStrategy, Component, computed, inject, type Signal, signal } from '@angular/core';
import { NgbActiveModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { TranslatePipe } from '@ngx-translate/core';
import { DialogHeader } from '#web/core/controls/dialog-header';
import { type UpdateAction, type UpdateState, viewOf } from './update-state';

export interface ShownUpdate {
  state: Signal<UpdateState>;
  /** Whether the customer can't continue without the update. */
  isMandatory: boolean;
  act(does: UpdateAction): void;
}

@Component({
  selector: 'app-mandatory-update-modal',
  imports: [DialogHeader, TranslatePipe],
  templateUrl: './update-dialog.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class UpdateDialog {
  protected readonly modal = inject(NgbActiveModal);
  /**
   * Undefined until the opener has set it, and `view` is undefined for as long.
   */
  readonly update = signal<ShownUpdate | undefined>(undefined);
  protected readonly view = computed(() => {
    const update = this.update();
    return update && viewOf(update.state(), update.isMandatory);
  });
}
