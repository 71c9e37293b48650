import { hasLost, printable } from '#web/canvas/texts/printable';
import { withObject } from '#web/document/changes';
import type { Text } from '#web/document/project';
import type { ProjectSession } from '../project-session';

/**
 * Copies the words from a field to a text, and returns them. Characters that the font lacks are removed, also from the
 * field. All changes of an `undoGroup` are one step, and `first` is the text as it was before.
 */
export function typeInto(
  { editor }: ProjectSession,
  first: Text,
  field: HTMLTextAreaElement,
  event: Event,
  undoGroup: object | undefined,
): string | undefined {
  // An input method is still composing a character. The text is updated when it is done.
  if (event instanceof InputEvent && event.isComposing) return undefined;
  const text = (editor.selected().find(({ elementId }) => elementId === first.elementId) ?? first) as Text;
  const kept = printable(field.value, { ...text, upperCase: undefined });
  if (kept !== field.value) {
    if (hasLost(kept, field.value)) editor.tellLeftOut();
    const caret = printable(field.value.slice(0, field.selectionEnd), text).length;
    field.value = kept;
    field.setSelectionRange(caret, caret);
  }
  editor.change(
    'text',
    (project) =>
      withObject<Text>(project, first.elementId, (each) => ({
        ...each,
        text: each.upperCase ? kept.toUpperCase() : kept,
        styles: undefined,
      })),
    undoGroup,
  );
  return kept;
}
