import { effect, untracked } from '@angular/core';
import { isHandheld } from '#web/core/platform';
import type { ProjectSession } from '#web/editors/shared/project-session';
import { openTextDialog } from '#web/editors/shared/texts/text-dialog';
import { selectedTexts } from '#web/editors/shared/texts/text-tools';

/**
 * Moves typing into a dialog on handheld devices, where the on-screen keyboard would cover the page. Stays active for
 * as long as the calling component lives.
 */
export function typeInDialog(session: ProjectSession): void {
  effect(() => {
    if (session.view.stage()?.typingPlace() && isHandheld()) untracked(() => void continueInDialog(session));
  });
}

async function continueInDialog(session: ProjectSession): Promise<void> {
  const { editor } = session;
  editor.settle();
  const [text] = selectedTexts(session);
  if (text) await openTextDialog(session, text);
  // Removes a new text that was left empty.
  if (editor.history.lastStep() === 'objectadd') editor.history.undo();
}
