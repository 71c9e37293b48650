import { hasNoPhoto } from '#web/document/pages/own-work';
import type { PhotoRecord } from '#web/document/photo-record';
import type { ProjectSession } from '#web/editors/shared/project-session';
import { photosToCome, projectBefore, removeLostPhotos } from './draft';
import { Drafts } from './drafts';

/** Rules for a project while the customer hasn't accepted or discarded its automatically designed book. */

/**
 * Whether an automatic save may replace the stored project. It never replaces the customer's own book with a draft. If
 * there was none, a draft is saved as soon as the customer works on it.
 */
export function mayReplaceStored(session: ProjectSession): boolean {
  const draft = session.get(Drafts).open();
  if (!draft) return true;
  const isNew = projectBefore(session).pages.every(hasNoPhoto);
  return isNew && session.editor.history.lastGroup() !== draft.step;
}

/**
 * Whether a draft has all its photos and can be saved. If the customer asked for the save, it happens once the photos
 * have arrived.
 */
export function hasAllPhotosOfDraft(session: ProjectSession, isQuiet: boolean): boolean {
  const { isFinishing, open } = session.get(Drafts);
  const { waiting, failed } = photosToCome(session);
  const isReady = !open() || !(waiting.length + failed.length);
  if (!isReady && !isQuiet) isFinishing.set(true);
  return isReady;
}

/** Designs the draft again from the remaining photos when some are lost. */
export function closeGaps(session: ProjectSession, lost: readonly PhotoRecord[]): void {
  removeLostPhotos(session, lost);
  const draft = session.get(Drafts).open();
  if (draft) void import('./run').then(({ designWithoutGaps }) => designWithoutGaps(session, draft));
}
