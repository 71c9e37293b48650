import { DestroyRef, effect, inject, untracked } from '@angular/core';
import { Autosave } from './autosave';
import { leaveToPhotos } from './leave-to-photos';
import type { ProjectSession } from './project-session';
import { reasonInTexts } from './refused-save';
import { type NotSaved, saveQuietly } from './saving';

/**
 * Saves the open project automatically if its editor does so, even while the project isn't shown. Tells the customer if
 * a save fails.
 */
export function autosaveProject(session: ProjectSession): void {
  const { editor, toasts } = session;
  const mayStart = () => session.kind.savesItself(session) && !session.busy() && session.state() === 'open';
  const autosave = new Autosave({
    mayStart: () => untracked(mayStart),
    async start() {
      const outcome = await saveQuietly(session);
      if (typeof outcome === 'object') toasts.error(reasonOf(session, outcome));
      return outcome === 'saved';
    },
  });
  effect(() => {
    const project = editor.project();
    const isUnsaved = session.unsaved();
    untracked(() => (isUnsaved ? autosave.changed() : autosave.stop()));
    // Customers who have undone everything may close the window at once, because they think that nothing has changed.
    if (isUnsaved && project === session.saves.replaced) untracked(() => void saveQuietly(session));
  });
  effect(() => {
    if (mayStart()) untracked(() => autosave.resume());
  });
  inject(DestroyRef).onDestroy(() => autosave.stop());
  saveWithPhotos(session);
}

/**
 * Saves a project again after its last photos have arrived. If there are unsaved changes, leaves that to the customer.
 */
function saveWithPhotos(session: ProjectSession): void {
  inject(DestroyRef).onDestroy(() => leaveToPhotos(session));
  effect(() => {
    if (!session.saves.awaitsPhotos() || session.isUploading() || session.busy() || session.unsaved()) return;
    untracked(() => {
      session.saves.awaitsPhotos.set(false);
      void saveQuietly(session);
    });
  });
}

function reasonOf({ texts }: ProjectSession, failure: NotSaved): string {
  if (failure.kind === 'newer') return 'modal.project_already_opened_message';
  const reason = failure.kind === 'refused' && (reasonInTexts(texts, failure.error)?.text || failure.message);
  if (!reason) return 'lite.editor_workspace.saved_later';
  return ['modal.project_save_error_title', reason].map((text) => String(texts.instant(text))).join(' ');
}
