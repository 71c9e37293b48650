import { Directive, input, model } from '@angular/core';

/** Finds things while somebody types. Its hint says which. */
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
