import { Directive, ElementRef, inject } from '@angular/core';
import { loadFont } from '#web/canvas/texts/font-glyph-service';
import { hasLost, withoutUnprintable } from '#web/canvas/texts/printable';
import { monthStyleOf } from '#web/document/calendar/drawn/looks';
import { faceOf } from '#web/document/calendar/drawn/month';
import { ProjectSession } from '../project-session';

/**
 * A field for words that are printed. Emojis disappear as the customer types them, and so do letters that the months of
 * a calendar can't show. The cursor keeps its place.
 */
@Directive({ selector: 'input[appPrinted]' })
export class PrintedField {
  constructor() {
    const { editor } = inject(ProjectSession);
    const field = inject<ElementRef<HTMLInputElement>>(ElementRef).nativeElement;
    const { look } = editor.project().calendar ?? {};
    const face = look && faceOf(monthStyleOf(look));
    if (face) void loadFont(face);
    const printed = (words: string) => withoutUnprintable(words, face).replaceAll('\n', ' ');
    const clean = () => {
      const [typed, kept] = [field.value, printed(field.value)];
      if (kept === typed) return;
      const caret = printed(typed.slice(0, field.selectionEnd ?? undefined)).length;
      field.value = kept;
      field.setSelectionRange(caret, caret);
      if (hasLost(kept, typed)) editor.tellLeftOut();
    };
    // Runs before the listeners of the template read the field.
    field.addEventListener('input', clean, { capture: true });
  }
}
