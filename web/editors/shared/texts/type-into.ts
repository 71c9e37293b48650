import { printable } from '#web/canvas/texts/printable';
import { oneLine } from '#web/canvas/texts/text-layout';
import { withObject } from '#web/document/changes';
import { SPINE_TEXT, type Text } from '#web/document/project';
import type { ProjectSession } from '../project-session';

/**
 * What was typed into a field becomes the words of a text; all changes of a `bout` are one step. `first`: the text as it was
 * when that began. What its typeface can't draw leaves the field, too. Answers what the field says.
 */
export function typeInto(
  { editor, toasts }: ProjectSession,
  first: Text,
  field: HTMLTextAreaElement,
  event: Event,
  bout: object | undefined,
): string | undefined {
  // An input method goes on with what it has written: it is looked at when it is done.
  if (event instanceof InputEvent && event.isComposing) return undefined;
  const text = (editor.selected().find(({ elementId }) => elementId === first.elementId) ?? first) as Text;
  const kept = printable(field.value, { ...text, upperCase: undefined });
  if (kept !== field.value) {
    toasts.info('web.missing_characters');
    const caret = printable(field.value.slice(0, field.selectionEnd), text).length;
    field.value = kept;
    field.setSelectionRange(caret, caret);
  }
  editor.change(
    'text',
    (project) => withObject<Text>(project, first.elementId, (each) => written(each, kept, first)),
    bout,
  );
  return kept;
}

/** A long text makes a spine's type smaller, and a shorter one gives it its size back. */
function written(text: Text, words: string, { fontSize }: Text): Text {
  const changed = { ...text, text: text.upperCase ? words.toUpperCase() : words, styles: undefined };
  return text.name === SPINE_TEXT ? oneLine({ ...changed, fontSize }) : changed;
}
