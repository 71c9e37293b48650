import { signal } from '@angular/core';
import type { Textbox } from 'fabric';
import { withObjects } from '#web/document/changes';
import { isContentLocked, isLocked, type Text } from '#web/document/project';
import { fontFace } from '#web/document/texts/fonts';
import { type CharacterRange, emptied } from '#web/document/texts/text-styles';
import type { Editor } from '../editor';
import { applyRecord } from '../objects/live';
import type { StepName } from '../step-name';
import { loadFont } from '../texts/font-glyph-service';
import type { PageText } from '../texts/page-text';
import { hasLost, printable } from '../texts/printable';
import { showsPlaceholder, stylesOf, textColours, textOptions } from '../texts/text-box';
import { rememberSize, sizeOf } from '../texts/text-layout';

export interface TypedTexts {
  recordOf(text: Textbox): Text;
  /** Stores the record that a text already shows, so that its lines aren't set again. */
  shows(text: Textbox, record: Text): void;
  /** Shows a text as its record says. */
  restore(text: Textbox): void;
}

/** The text in which the customer is typing. `range` contains the selected characters, if there are any. */
export interface TypingPlace {
  readonly elementId: string;
  readonly range?: CharacterRange;
}

/** Whether the cursor of a field is just behind a word. The next characters are another undo step. */
export const endsWord = ({ value, selectionEnd }: HTMLTextAreaElement): boolean =>
  /[\s.,!?;:]/.test(value[selectionEnd - 1] ?? '');

/** Typing on the page. Each keystroke changes the project at once, and each word is an undo step. */
export class Typing {
  private undoGroup = {};
  private readonly current = signal<TypingPlace | undefined>(undefined);
  readonly place = this.current.asReadonly();

  constructor(
    private readonly editor: Editor,
    private readonly texts: TypedTexts,
  ) {}

  begin(text: PageText): void {
    this.undoGroup = {};
    void loadFont(fontFace(this.texts.recordOf(text)));
    text.filter = (typed) => {
      const kept = printable(typed, this.texts.recordOf(text));
      if (hasLost(kept, typed)) this.editor.tellLeftOut();
      return kept;
    };
    this.chosen(text);
    if (showsPlaceholder(this.texts.recordOf(text))) hidePlaceholder(text);
  }

  /** Updates the typing place after the cursor moved. The canvas library reports that before it sets the position. */
  chosen(text: Textbox): void {
    queueMicrotask(() => {
      if (!text.isEditing) return;
      const { elementId } = this.texts.recordOf(text);
      const [from, to] = [text.selectionStart, text.selectionEnd];
      this.current.set({ elementId, range: from < to ? { from, to } : undefined });
    });
  }

  typed(text: Textbox): void {
    const before = this.texts.recordOf(text);
    const record = { ...before, text: text.text, styles: stylesOf(text) };
    const isEmptied = !text.text && !!before.styles;
    const anew = isEmptied ? emptied(record, before) : record;
    if (isEmptied) this.dress(text, anew);
    this.write(text, anew, 'text');
    if (endsWord(text.hiddenTextarea!)) this.undoGroup = {};
  }

  /** Changes the look of a text while the customer goes on typing in it. */
  restyle(text: Textbox, step: StepName, change: (record: Text) => Text): void {
    const before = this.texts.recordOf(text);
    const record = change(before);
    if (record === before) return;
    if (record.text !== before.text) {
      text.hiddenTextarea!.value = record.text;
      text.set({ text: record.text });
    }
    this.dress(text, record);
    this.undoGroup = {};
    this.write(text, record, step);
    this.undoGroup = {};
    text.hiddenTextarea!.focus();
    text.initDelayedCursor();
    text.canvas?.requestRenderAll();
  }

  /** Ends the current undo step, because the project is about to be read or changed. The customer can go on typing. */
  settle(): void {
    this.undoGroup = {};
  }

  /** Shows a changed record in the text being typed. Returns whether the customer can go on typing in it. */
  follow(text: PageText, record: Text): boolean {
    const before = this.texts.recordOf(text);
    const isAsFree = isLocked(record) === isLocked(before) && isContentLocked(record) === isContentLocked(before);
    const isPlaceholder = showsPlaceholder(record);
    // An undo has removed everything that the customer typed.
    if (!isAsFree || (isPlaceholder && !showsPlaceholder(before))) return false;
    applyRecord(text, record, before);
    if (isPlaceholder) {
      hidePlaceholder(text);
      return true;
    }
    const field = text.hiddenTextarea!;
    const caret = field.value === record.text ? undefined : endOfChange(field.value, record.text);
    if (caret !== undefined) field.value = record.text;
    const { selectionStart, selectionEnd } =
      caret === undefined ? text : text.fromStringToGraphemeSelection(caret, caret, record.text);
    text.setSelectionStart(selectionStart);
    text.setSelectionEnd(selectionEnd);
    return true;
  }

  /** Finishes a text after typing. */
  end(text: Textbox): void {
    this.current.set(undefined);
    this.texts.restore(text);
  }

  /** Ends typing without the events of the canvas library, which would create another undo step. */
  finish(text: Textbox): void {
    text.exitEditingImpl();
    this.end(text);
  }

  /** Applies the look of a record to a text, whose upper edge stays where it is. */
  private dress(text: Textbox, record: Text): void {
    const { text: _, ...look } = textOptions(record);
    const corner = text.getPositionByOrigin('left', 'top');
    text.set({ ...look, ...textColours(record) });
    text.initDimensions();
    text.setPositionByOrigin(corner, 'left', 'top');
    text.setCoords();
  }

  /** Writes a text to the project as it now stands on the page. */
  private write(text: Textbox, record: Text, step: StepName): void {
    const size = sizeOf(text);
    const middle = text.getCenterPoint();
    const written: Text = { ...record, ...size, left: middle.x - size.width / 2, top: middle.y - size.height / 2 };
    rememberSize(written, size);
    this.texts.shows(text, written);
    this.change(written, step);
  }

  private change(written: Text, step: StepName): void {
    this.editor.changeByHand(
      step,
      (project) => withObjects(project, [written.elementId], () => written),
      this.undoGroup,
    );
  }
}

/** Hides the placeholder of a text while the customer types in it. */
function hidePlaceholder(text: PageText): void {
  text.set({ text: '', opacity: text.opacity * 2 });
  text.hiddenTextarea!.value = '';
  text.selectionStart = text.selectionEnd = 0;
}

/** Returns where the changed part of a text ends, which is where the customer goes on typing. */
function endOfChange(before: string, after: string): number {
  const least = Math.min(before.length, after.length);
  let first = 0;
  while (first < least && before[first] === after[first]) first++;
  let last = 0;
  while (last < least - first && before.at(-1 - last) === after.at(-1 - last)) last++;
  return after.length - last;
}
