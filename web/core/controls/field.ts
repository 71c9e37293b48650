import {
  afterNextRender,
  booleanAttribute,
  ChangeDetectionStrategy,
  Component,
  computed,
  contentChild,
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
 * Leads to the first mistake within the component or form that asks for it: it comes into view, and is read out each time.
 * Nothing happens where all is well.
 */
export function mistakeFinder(): () => void {
  const form = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  const injector = inject(Injector);
  const find = (): void => {
    const field = form.querySelector<HTMLElement>('[aria-invalid="true"]');
    // Only what gets the focus is read out.
    if (field === document.activeElement) field?.blur();
    field?.focus();
  };
  // Once the fields say what is wrong with them.
  return () => void afterNextRender({ read: find }, { injector });
}

/** Once a form was sent, all its fields say what is wrong with them, and the first of these has the focus. */
@Directive({
  selector: 'form[appForm]',
  exportAs: 'appForm',
  host: { novalidate: '', '(submit)': 'send($event)' },
})
export class SentForm {
  private readonly findMistake = mistakeFinder();
  readonly wasSent = signal(false);
  /** The form's button waits until nothing is missing, so that a field says it is needed as soon as it was left. */
  readonly isStrict = input(false, { transform: booleanAttribute });

  protected send(event: Event): void {
    event.preventDefault();
    this.wasSent.set(true);
    this.findMistake();
  }
}

/** A box to tick that is wrong as long as it isn't. */
@Directive({
  selector: 'input[type=checkbox][isMissing]',
  host: { '[class.is-invalid]': 'isMissing()', '[attr.aria-invalid]': 'isMissing()' },
})
export class Consent {
  readonly isMissing = input.required<boolean>();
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
    '(input)': 'type($any($event.target))',
    '[attr.aria-required]': 'field.isNeeded() || null',
    '(blur)': 'wasLeft.set(true)',
  },
})
export class Control {
  protected readonly field = inject(Field);
  readonly id = input.required<string>();
  readonly value = model('');
  /** Writes what was typed as it should stand there. */
  readonly tidy = input((text: string) => text);
  /** Once the control is emptied, it begins anew. */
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
 * A control with its label, and below it what is wrong: said once it was left or the form was sent, and read out with the
 * control. Until then a `small` among its content stands there.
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
  /** What the shop says of the field, which is shown at once. */
  readonly refusal = input<string | null>();
  /** Marked with a star, where others may stay empty. */
  readonly isNeeded = input(false, { transform: booleanAttribute });
  readonly shown = computed(() => this.refusal() || (this.isDue() ? this.problem() : ''));

  /** What is still empty isn't wrong before the form was sent. */
  private isDue(): boolean {
    const { value, wasLeft } = this.control();
    return !!this.form?.wasSent() || (wasLeft() && (!!value() || !!this.form?.isStrict()));
  }
}
