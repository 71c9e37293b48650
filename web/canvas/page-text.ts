import { Textbox } from 'fabric';

/** A text on the page, in which keys move as in any field: by set lines, and with Ctrl by words and to the very ends. */
export class PageText extends Textbox {
  override moveCursorLeft(event: KeyboardEvent): void {
    if (leaps(event)) this.selectionEnd = this.selectionStart;
    super.moveCursorLeft(event);
  }

  override moveCursorRight(event: KeyboardEvent): void {
    if (leaps(event)) this.selectionStart = this.selectionEnd;
    super.moveCursorRight(event);
  }

  override _move(event: KeyboardEvent, end: 'selectionStart' | 'selectionEnd', way: 'Left' | 'Right'): boolean {
    const from = this[end];
    const to = destination(this, event, from, way);
    if (to === undefined) return super._move(event, end, way);
    this[end] = to;
    return to !== from;
  }
}

const toEnds = ({ key }: KeyboardEvent) => key === 'Home' || key === 'End';

/** Arrows only drop a selection; these keys go on from there. */
const leaps = (event: KeyboardEvent) => !event.shiftKey && (event.ctrlKey || toEnds(event));

function destination(text: Textbox, event: KeyboardEvent, from: number, way: 'Left' | 'Right'): number | undefined {
  if (event.ctrlKey) {
    if (toEnds(event)) return way === 'Left' ? 0 : text._text.length;
    return way === 'Left' ? text.findWordBoundaryLeft(from) : text.findWordBoundaryRight(from);
  }
  if (!toEnds(event)) return undefined;
  const { lineIndex, charIndex } = text.get2DCursorLocation(from);
  return from - charIndex + (way === 'Left' ? 0 : text._textLines[lineIndex]!.length);
}
