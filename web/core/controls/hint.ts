import { Directive, input } from '@angular/core';

/** What a control without words is for: shown to the pointer, and read out by screen readers. */
@Directive({
  selector: '[appHint]',
  host: { '[title]': 'appHint()', '[attr.aria-label]': 'appHint()' },
})
export class Hint {
  readonly appHint = input.required<string>();
}
