import { Directive, input } from '@angular/core';

/** What a control without words is for: shown to the pointer, and read out by screen readers. */
@Directive({
  selector: '[appHint]',
  host: { '[title]': 'appHint()', '[attr.aria-label]': 'about() ? `${appHint()}: ${about()}` : appHint()' },
})
export class Hint {
  readonly appHint = input.required<string>();
  /** What the control acts on, where there are many of its kind: read out with the hint. */
  readonly about = input<string | undefined>('');
}
