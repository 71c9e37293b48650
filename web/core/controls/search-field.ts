import { Directive, input, model } from '@angular/core';

/** A search field that filters while the customer types. The hint says what it searches. */
@Directive({
  selector: 'input[appSearch]',
  host: {
    type: 'search',
    class: 'form-control',
    '[value]': 'words()',
    '[placeholder]': 'hint()',
    '[attr.aria-label]': 'hint()',
    '(input)': 'words.set($any($event.target).value)',
  },
})
export class SearchField {
  readonly words = model('');
  readonly hint = input.required<string>();
}
