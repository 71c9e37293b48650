import { effect, untracked } from '@angular/core';
import { isHandheld } from '#web/core/platform';
import type { ProjectSession } from '#web/editors/shared/project-session';
import { openTextDialog } from '#web/editors/shared/texts/text-dialog';
import { selectedTexts } from '#web/editors/shared/texts/text-tools';

/**
 * A keyboard on the screen covers the page: whoever begins to type there goes on in a dialog. For as long as the calling
 * screen lives.
 */
export function typeInDialog(session: ProjectSession): void {
  effect(() => {
    if (session.stage()?.typingPlace() && isHandheld()) untracked(() => void goOnInDialog(session));
  });
}

async function goOnInDialog(session: ProjectSession): Promise<void> {
  const { editor } = session;
  editor.settle();
  const [text] = selectedTexts(session);
  if (text) await openTextDialog(session, text);
  // A new text in which nothing was written.
  if (editor.history.lastStep() === 'objectadd') editor.history.undo();
}
