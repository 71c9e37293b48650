import { Textbox } from 'fabric';

/** A text on the page, in which keys move as in any field: by set lines, and with Ctrl by words and to the very ends. */
export class PageText extends Textbox {
  override _move(event: KeyboardEvent, end: 'selectionStart' | 'selectionEnd', way: 'Left' | 'Right'): boolean {
    const from = this[end];
    const to = destination(this, event, from, way);
    if (to === undefined) return super._move(event, end, way);
    this[end] = to;
    return to !== from;
  }
}

function destination(text: Textbox, event: KeyboardEvent, from: number, way: 'Left' | 'Right'): number | undefined {
  const toEnds = event.key === 'Home' || event.key === 'End';
  if (event.ctrlKey) {
    if (toEnds) return way === 'Left' ? 0 : text._text.length;
    return way === 'Left' ? text.findWordBoundaryLeft(from) : text.findWordBoundaryRight(from);
  }
  if (!toEnds) return undefined;
  const { lineIndex, charIndex } = text.get2DCursorLocation(from);
  return from - charIndex + (way === 'Left' ? 0 : text._textLines[lineIndex]!.length);
}
