import { ChangeDetectionStrategy, Component, input, model } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

/** A button group to choose one of two or three options. */
@Component({
  selector: 'app-segments',
  imports: [TranslatePipe],
  template: `
    @for (each of options(); track each) {
      <button
        type="button"
        class="btn btn-outline-secondary"
        [class.active]="each === value()"
        [attr.aria-pressed]="each === value()"
        (click)="value.set(each)"
      >
        {{ texts() + each | translate }}
      </button>
    }
  `,
  host: { class: 'btn-group w-100', role: 'group' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class Segments<Option extends string> {
  readonly options = input.required<readonly Option[]>();
  /** Prefix of the text keys. The option itself completes the key. */
  readonly texts = input.required<string>();
  readonly value = model.required<Option>();
}
