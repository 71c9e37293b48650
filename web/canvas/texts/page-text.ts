import { type FabricObject, type GraphemeBBox, Textbox } from 'fabric';
import { hasHandles } from '../objects/chosen';

const boxHeights = new WeakMap<Textbox, number>();

/** Gives a text the minimum height of the box in which it stands, or removes that height. */
export function setBoxHeight(text: Textbox, height?: number): void {
  if (height === undefined) boxHeights.delete(text);
  else boxHeights.set(text, height);
  text.height = text.calcTextHeight();
}

/** Methods of the canvas library that are missing from its types. */
interface SvgLines {
  _setSVGTextLineText(pieces: string[], index: number, left: number, top: number): void;
  _createTextCharSpan(letters: string, style: object, left: number, top: number, box: GraphemeBBox): string;
}

/** A text on the page. Cursor keys move by displayed lines, and with Ctrl by words and to the start or end. */
export class PageText extends Textbox {
  /** Returns what may stay of the typed or pasted text. */
  filter?: (typed: string) => string;

  override onInput(this: this & { hiddenTextarea: HTMLTextAreaElement }, event: Event): void {
    // An input method still works with the text that it has written, so that text is filtered when it is done.
    if (!this.inCompositionMode) this.filterField();
    super.onInput(event);
  }

  override onCompositionEnd(): void {
    super.onCompositionEnd();
    const field = this.hiddenTextarea;
    if (field && this.filterField())
      this.onInput.call(this as this & { hiddenTextarea: typeof field }, new Event('input'));
  }

  /** Filters the field before the canvas library compares it with the text, so that characters keep their styles. */
  private filterField(): boolean {
    const [field, filter] = [this.hiddenTextarea, this.filter];
    const kept = field && filter?.(field.value);
    if (!field || typeof kept !== 'string' || kept === field.value) return false;
    const caret = filter!(field.value.slice(0, field.selectionEnd)).length;
    field.value = kept;
    field.setSelectionRange(caret, caret);
    return true;
  }

  /** Latin letters never combine. Skipping the search for character boundaries halves the time for a long text. */
  override graphemeSplit(text: string): string[] {
    return /^[ -\u02ff]*$/.test(text) ? text.split('') : super.graphemeSplit(text);
  }

  /** Declared without a value, because the base class's constructor sets it before this class's fields exist. */
  declare private boxes?: Map<string, GraphemeBBox>;

  override _clearCache(): void {
    const isPlain = Object.values(this.styles ?? {}).every((line) => !Object.keys(line).length);
    this.boxes = isPlain ? new Map() : undefined;
    super._clearCache();
  }

  /** If all letters have the same style, each pair of letters is measured only once. */
  override _getGraphemeBox(
    letter: string,
    line: number,
    index: number,
    before?: string,
    isAlone?: boolean,
  ): GraphemeBBox {
    if (!this.boxes) return super._getGraphemeBox(letter, line, index, before, isAlone);
    const pair = `${before ?? ''}\n${letter}`;
    let box = this.boxes.get(pair);
    if (!box) this.boxes.set(pair, (box = super._getGraphemeBox(letter, line, index, before, true)));
    const last = index > 0 && !isAlone ? this.__charBounds[line]![index - 1]! : undefined;
    return { ...box, left: last ? last.left + last.width + box.kernedWidth - box.width : 0 };
  }

  override _wrapText(lines: string[], width: number): string[][] {
    this.isWrapping = true;
    const data = this.getGraphemeDataForRender(lines);
    // The canvas library passes all lines of a paragraph as arguments, which fails for a very long paragraph.
    const wrapped = data.wordsData.flatMap((_, index) => this._wrapLine(index, width, data));
    this.isWrapping = false;
    return wrapped;
  }

  /** Writes a line in one piece if all its letters have the same style, because there is nothing to compare. */
  _setSVGTextLineText(this: PageText & SvgLines, pieces: string[], index: number, left: number, top: number): void {
    const [first, line] = [this.__charBounds[index]?.[0], this._textLines[index]!];
    const isSpread = this.textAlign.includes('justify') || this.charSpacing !== 0 || this.path;
    if (!this.boxes || isSpread || !first || !line.length)
      return (Textbox.prototype as unknown as SvgLines)._setSVGTextLineText.call(this, pieces, index, left, top);
    const base = top + (this.getHeightOfLine(index) * (1 - this._fontSizeFraction)) / this.lineHeight;
    pieces.push(this._createTextCharSpan(line.join(''), {}, left + first.kernedWidth - first.width, base, first));
  }

  override calcOCoords(): ReturnType<FabricObject['calcOCoords']> {
    return hasHandles(this) ? super.calcOCoords() : {};
  }

  override calcTextHeight(): number {
    return Math.max(super.calcTextHeight(), boxHeights.get(this) ?? 0);
  }

  /** The start of the first line. In a box, the lines are centred vertically. */
  override _getTopOffset(): number {
    return boxHeights.has(this) ? -super.calcTextHeight() / 2 : super._getTopOffset();
  }

  /** Puts the lines of an SVG drawing where the page has them. */
  _getSVGLeftTopOffsets() {
    return { textLeft: -this.width / 2, textTop: this._getTopOffset(), lineTop: this.getHeightOfLine(0) };
  }

  override moveCursorLeft(event: KeyboardEvent): void {
    if (leaps(event)) this.dropSelection(this.selectionStart);
    super.moveCursorLeft(event);
  }

  override moveCursorRight(event: KeyboardEvent): void {
    if (leaps(event)) this.dropSelection(this.selectionEnd);
    super.moveCursorRight(event);
  }

  override moveCursorUp(event: KeyboardEvent): void {
    if (!event.shiftKey) this.dropSelection(this.selectionStart);
    super.moveCursorUp(event);
  }

  override moveCursorDown(event: KeyboardEvent): void {
    if (!event.shiftKey) this.dropSelection(this.selectionEnd);
    super.moveCursorDown(event);
  }

  /** Drops the selection, also in the field for the keys, where the next letter would replace the selected text. */
  private dropSelection(caret: number): void {
    if (this.selectionStart === this.selectionEnd) return;
    this.setSelectionStart(caret);
    this.setSelectionEnd(caret);
    this.initDelayedCursor();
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

/** Whether a key moves the cursor on after dropping the selection. Arrow keys alone only drop it. */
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
