import { Directive, input } from '@angular/core';

/** Describes a control without a visible label, in a tooltip and to screen readers. */
@Directive({
  selector: '[appHint]',
  host: { '[title]': 'appHint()', '[attr.aria-label]': 'about() ? `${appHint()}: ${about()}` : appHint()' },
})
export class Hint {
  readonly appHint = input.required<string>();
  /** The object that the control acts on, announced with the hint to tell many similar controls apart. */
  readonly about = input<string | undefined>('');
}
