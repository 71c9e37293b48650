import { printable } from '#web/canvas/texts/printable';
import { mapObjects, withObjects } from '#web/document/changes';
import { isContentLocked, isLockedByCustomer, type PageObject, SPINE_TEXT, type Text } from '#web/document/project';
import { changePages } from '../../pages/asked-changes';
import type { ProjectSession } from '../../project-session';
import { selectedObjects } from '../rights';

/** Copying and pasting the words of texts without their style. */

const selectedText = (session: ProjectSession): Text | undefined => {
  const [object, more] = selectedObjects(session);
  return object?.elementType === 'text' && !more ? object : undefined;
};

export const hasWords = (session: ProjectSession): boolean => !!selectedText(session)?.text.trim();
export const canPasteWords = (session: ProjectSession): boolean => !!session.clipboard.text() && canWrite(session);

/** Whether the selected object is a text that the customer may change. */
function canWrite(session: ProjectSession): boolean {
  const text = selectedText(session);
  return !!text && !isContentLocked(text);
}

export function copyWords(session: ProjectSession): void {
  session.editor.settle();
  const text = selectedText(session);
  if (text) session.clipboard.copyWords(text.text);
}

const worded = (object: PageObject, text: string): PageObject =>
  object.elementType === 'text' && !isContentLocked(object)
    ? { ...object, text: printable(text, object), styles: undefined }
    : object;

export const pasteWords = (session: ProjectSession): boolean => writeWords(session, session.clipboard.text());

/** Replaces the words of the selected text. Returns whether there is a text that can be changed. */
export function writeWords(session: ProjectSession, words: string | undefined): boolean {
  const target = selectedText(session);
  if (!words || !target || !canWrite(session)) return false;
  session.editor.change('text', (project) =>
    withObjects(project, [target.elementId], (object) => worded(object, words)),
  );
  return true;
}

/** Writes the copied words into all texts of the project except locked ones and the one on the spine, the title. */
export async function pasteWordsEverywhere(session: ProjectSession): Promise<void> {
  const text = session.clipboard.text();
  if (!text) return;
  await changePages(session, 'text', (project) =>
    mapObjects(project, (object) =>
      object.name === SPINE_TEXT || isLockedByCustomer(object) ? object : worded(object, text),
    ),
  );
}
