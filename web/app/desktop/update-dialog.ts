import { ChangeDetectionStrategy, Component, computed, inject, type Signal, signal } from '@angular/core';
import { NgbActiveModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { TranslateService } from '@ngx-translate/core';
import { DialogHeader } from '#web/core/controls/dialog-header';
import { fill } from '#web/core/language/fill';
import { type UpdateAction, type UpdateState, type UpdateText, viewOf } from './update-state';

export interface ShownUpdate {
  state: Signal<UpdateState>;
  /** The customer can't go on without it. */
  isMandatory: boolean;
  act(does: UpdateAction): void;
}

@Component({
  selector: 'app-mandatory-update-modal',
  imports: [DialogHeader],
  templateUrl: './update-dialog.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MandatoryUpdateModalComponent {
  protected readonly modal = inject(NgbActiveModal);
  private readonly texts = inject(TranslateService);
  readonly update = signal<ShownUpdate | undefined>(undefined);
  protected readonly view = computed(() => {
    const update = this.update();
    return update && viewOf(update.state(), update.isMandatory);
  });

  protected textOf([name, otherwise]: UpdateText): string {
    const key = `web.${name}`;
    const values = this.view()?.values;
    const text = String(this.texts.instant(key, values) ?? '');
    return text && text !== key ? text : fill(otherwise, values);
  }
}
