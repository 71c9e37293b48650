import {
  afterNextRender,
  booleanAttribute,
  ChangeDetectionStrategy,
  Component,
  computed,
  contentChild,
  DestroyRef,
  Directive,
  ElementRef,
  inject,
  Injector,
  input,
  linkedSignal,
  model,
  signal,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { Problem, type ProblemText } from './problem';

/**
 * Returns a function that focuses the first invalid field within the calling component or form, or another place that
 * explains what is wrong and has the class `mistake`. Screen readers announce it each time. Without a mistake, nothing
 * happens.
 */
export function mistakeFinder(): () => void {
  const form = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  const injector = inject(Injector);
  const find = (): void => {
    const field = form.querySelector<HTMLElement>('[aria-invalid="true"], .mistake');
    // Screen readers announce an element only when it receives the focus.
    if (field === document.activeElement) field?.blur();
    field?.focus();
  };
  const view = inject(DestroyRef);
  return () => {
    // Waits until the fields show their errors. The customer may have left the form during a check.
    if (!view.destroyed) afterNextRender({ read: find }, { injector });
  };
}

/** After a form is submitted, all its fields show their errors and the first invalid field gets the focus. */
@Directive({
  selector: 'form[appForm]',
  exportAs: 'appForm',
  host: { novalidate: '', '(submit)': 'send($event)' },
})
export class SentForm {
  private readonly findMistake = mistakeFinder();
  readonly wasSent = signal(false);
  /** For forms whose button waits for all fields: an empty field shows its error once it loses the focus. */
  readonly isStrict = input(false, { transform: booleanAttribute });

  protected send(event: Event): void {
    event.preventDefault();
    this.wasSent.set(true);
    this.findMistake();
  }
}

/** A checkbox that is marked as invalid until it is ticked. */
@Directive({
  selector: 'input[type=checkbox][isMissing]',
  host: { '[class.is-invalid]': 'isMissing()', '[attr.aria-invalid]': 'isMissing()' },
})
export class Consent {
  readonly isMissing = input.required<boolean>();
}

/** A native input, select or textarea. The field around it provides the look, the label and the error message. */
@Directive({
  selector: 'input[appControl], select[appControl], textarea[appControl]',
  host: {
    placeholder: ' ',
    '[id]': 'id()',
    '[value]': 'value()',
    '[class.is-invalid]': 'isWrong()',
    '[attr.aria-invalid]': 'isWrong()',
    '[attr.aria-describedby]': 'id() + "-note"',
    '(input)': 'type($any($event.target))',
    '[attr.aria-required]': 'field.isNeeded() || null',
    '(blur)': 'wasLeft.set(true)',
  },
})
export class Control {
  protected readonly field = inject(Field);
  readonly id = input.required<string>();
  readonly value = model('');
  /** Cleans up the typed text. */
  readonly tidy = input((text: string) => text);
  /** Whether the control has lost the focus. Reset when the control is emptied. */
  readonly wasLeft = linkedSignal<string, boolean>({
    source: this.value,
    computation: (value, former) => !!value && !!former?.value,
  });
  protected readonly isWrong = computed(() => !!this.field.shown());

  protected type(control: { value: string }): void {
    const text = this.tidy()(control.value);
    if (text !== control.value) control.value = text;
    this.value.set(text);
  }
}

/**
 * A control with a label and, below it, an error, which is announced with the control. The error shows once the control
 * loses the focus or the form is submitted. Until then, a `small` element in the content is shown.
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
        <p class="text-secondary mt-2 mb-0"><ng-content select="small" /></p>
      }
    </div>
  `,
  styles: `
    :host {
      display: block;
    }
    p:empty {
      display: none;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class Field {
  private readonly form = inject(SentForm, { optional: true });
  protected readonly control = contentChild.required(Control);
  /** Text keys. */
  readonly label = input.required<string>();
  readonly problem = input<ProblemText | null>();
  /** An error that is shown at once, such as the shop's objection. */
  readonly refusal = input<string | null>();
  /** Marks a required field with a star, in forms that also have optional fields. */
  readonly isNeeded = input(false, { transform: booleanAttribute });
  readonly shown = computed(() => this.refusal() || (this.isDue() ? this.problem() : ''));

  /** Whether to show `problem`. An empty field isn't wrong before the form is submitted, unless the form is strict. */
  private isDue(): boolean {
    const { value, wasLeft } = this.control();
    return !!this.form?.wasSent() || (wasLeft() && (!!value() || !!this.form?.isStrict()));
  }
}
