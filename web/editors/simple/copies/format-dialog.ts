import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { NgbActiveModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { TranslatePipe } from '@ngx-translate/core';
import { DialogHeader } from '#web/core/controls/dialog-header';

export interface Format {
  readonly productCode: string;
  readonly name: string;
}

/** What the dialog makes in the chosen format. `title`, `text` and `button` are text keys. */
export interface Making {
  readonly title: string;
  readonly text: string;
  readonly button: string;
  /** Makes it and returns whether that succeeded. The dialog stays open until then, and after a failure. */
  readonly make: (productCode: string) => Promise<boolean>;
}

/** Lets the customer choose a format, and waits while something is made in it. Closes with `true` on success. */
@Component({
  selector: 'app-format-dialog',
  imports: [DialogHeader, TranslatePipe],
  template: `
    @if (making(); as making) {
      <app-dialog-header [locked]="isBusy()">{{ making.title | translate }}</app-dialog-header>
      <div class="modal-body">
        <p>{{ making.text | translate }}</p>
        <fieldset class="d-grid gap-2" [disabled]="isBusy()">
          <legend class="visually-hidden">{{ 'lite.editor_workspace.copy_format' | translate }}</legend>
          @for (format of formats(); track format.productCode) {
            <label class="form-check">
              <input
                type="radio"
                class="form-check-input"
                name="format"
                [checked]="format.productCode === chosen()"
                (change)="chosen.set(format.productCode)"
              />
              <span class="form-check-label">{{ format.name }}</span>
            </label>
          }
        </fieldset>
      </div>
      <div class="modal-footer border-0 pt-0">
        <button type="button" class="btn btn-outline-secondary" [disabled]="isBusy()" (click)="modal.dismiss()">
          {{ 'cancel' | translate }}
        </button>
        <button type="button" class="btn btn-primary" [attr.aria-busy]="isBusy()" (click)="proceed(making)">
          {{ making.button | translate }}
        </button>
      </div>
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FormatDialog {
  protected readonly modal = inject(NgbActiveModal);
  readonly making = signal<Making | undefined>(undefined);
  readonly formats = signal<readonly Format[]>([]);
  readonly chosen = signal('');
  protected readonly isBusy = signal(false);

  protected async proceed({ make }: Making): Promise<void> {
    if (this.isBusy()) return;
    this.isBusy.set(true);
    const isDone = await make(this.chosen()).finally(() => this.isBusy.set(false));
    if (isDone) this.modal.close(true);
  }
}
