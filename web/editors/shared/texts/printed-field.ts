import { Directive, ElementRef, inject } from '@angular/core';
import { removeEmoji } from '#web/document/texts/emoji';

/** A field for words that are printed. Emojis disappear as the customer types them, and the cursor keeps its place. */
@Directive({ selector: 'input[appPrinted]' })
export class PrintedField {
  constructor() {
    const field = inject<ElementRef<HTMLInputElement>>(ElementRef).nativeElement;
    const clean = () => {
      const kept = removeEmoji(field.value);
      if (kept === field.value) return;
      const caret = removeEmoji(field.value.slice(0, field.selectionEnd ?? undefined)).length;
      field.value = kept;
      field.setSelectionRange(caret, caret);
    };
    // Runs before the listeners of the template read the field.
    field.addEventListener('input', clean, { capture: true });
  }
}
