import {
  booleanAttribute,
  ChangeDetectionStrategy,
  Component,
  computed,
  contentChild,
  Directive,
  inject,
  input,
  model,
  signal,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { Problem, type ProblemText } from './problem';

/** Once a form was sent, all its fields say what is wrong with them. */
@Directive({
  selector: 'form[appForm]',
  exportAs: 'appForm',
  host: { novalidate: '', '(submit)': '$event.preventDefault(); wasSent.set(true)' },
})
export class SentForm {
  readonly wasSent = signal(false);
}

/** What is typed into or chosen from: plain HTML, which the field around it gives its look and its words. */
@Directive({
  selector: 'input[appControl], select[appControl], textarea[appControl]',
  host: {
    placeholder: ' ',
    '[id]': 'id()',
    '[value]': 'value()',
    '[class.is-invalid]': 'isWrong()',
    '[attr.aria-invalid]': 'isWrong()',
    '[attr.aria-describedby]': 'id() + "-note"',
    '(input)': 'value.set($any($event.target).value)',
    '[attr.aria-required]': 'field.isNeeded() || null',
    '(blur)': 'wasLeft.set(true)',
  },
})
export class Control {
  protected readonly field = inject(Field);
  readonly id = input.required<string>();
  readonly value = model('');
  readonly wasLeft = signal(false);
  protected readonly isWrong = computed(() => !!this.field.shown());
}

/**
 * A control with its label, and below it what is wrong: said once it was left or the form was sent, and read out with the
 * control.
 */
@Component({
  selector: 'app-field',
  imports: [Problem, TranslatePipe],
  template: `
    <div class="form-floating">
      <ng-content />
      <label [for]="control().id()">{{ label() | translate }}{{ isNeeded() ? ' *' : '' }}</label>
    </div>
    <div [id]="control().id() + '-note'">
      <app-problem [text]="shown()" />
      @if (!shown()) {
        <ng-content select="small" />
      }
    </div>
  `,
  styles: ':host { display: block }',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class Field {
  private readonly form = inject(SentForm, { optional: true });
  protected readonly control = contentChild.required(Control);
  /** Text keys. */
  readonly label = input.required<string>();
  readonly problem = input<ProblemText | null>();
  /** What the shop says of it, which is shown at once. */
  readonly refusal = input<string | null>();
  /** Marked with a star, where others may stay empty. */
  readonly isNeeded = input(false, { transform: booleanAttribute });
  readonly shown = computed(() => this.refusal() || (this.isDue() ? this.problem() : ''));

  /** What is still empty isn't wrong before the form was sent. */
  private isDue(): boolean {
    const { value, wasLeft } = this.control();
    return !!this.form?.wasSent() || (wasLeft() && !!value());
  }
}
