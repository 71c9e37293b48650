import { Textbox } from 'fabric';
import { withObjects } from '#web/document/changes';
import { SPINE_TEXT, Text } from '#web/document/project';
import { Editor } from '../editor';
import { showsPlaceholder, stylesOf } from '../texts/text-box';
import { oneLine, rememberSize, sizeOf } from '../texts/text-layout';

export interface TypedTexts {
  recordOf(text: Textbox): Text;
  /** Notes the record that a text shows already, so that it isn't set twice. */
  shows(text: Textbox, record: Text): void;
  /** Sets a text again as its record says. */
  restore(text: Textbox): void;
}

/** Typing on the page: every key is in the project at once, and a bout of it is one step. */
export class Typing {
  private bout = {};

  constructor(
    private readonly editor: Editor,
    private readonly texts: TypedTexts,
  ) {}

  begin(text: Textbox): void {
    this.bout = {};
    if (!showsPlaceholder(this.texts.recordOf(text))) return;
    text.set({ text: '', opacity: text.opacity * 2 });
    text.hiddenTextarea!.value = '';
    text.selectionStart = text.selectionEnd = 0;
  }

  typed(text: Textbox): void {
    const record = this.texts.recordOf(text);
    const size = sizeOf(text);
    const middle = text.getCenterPoint();
    const typed: Text = {
      ...record,
      ...size,
      text: text.text,
      styles: stylesOf(text),
      left: middle.x - size.width / 2,
      top: middle.y - size.height / 2,
    };
    rememberSize(typed, size);
    this.texts.shows(text, typed);
    this.change(typed);
  }

  /** What a text needs when nobody types in it any more. */
  end(text: Textbox): void {
    const record = this.texts.recordOf(text);
    if (record.name === SPINE_TEXT) this.change(oneLine(record));
    this.texts.restore(text);
  }

  /** Ends typing without the events that would make another step of it. */
  finish(text: Textbox): void {
    text.exitEditingImpl();
    this.end(text);
  }

  private change(typed: Text): void {
    this.editor.change('text', (project) => withObjects(project, [typed.elementId], () => typed), this.bout);
  }
}
