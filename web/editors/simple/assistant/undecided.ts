import type { PhotoRecord } from '#web/document/photo-record';
import type { ProjectSession } from '#web/editors/shared/project-session';
import { photosToCome, withoutGaps } from './draft';
import { Drafts } from './drafts';

/** What holds for a project as long as the customer hasn't decided on the book that the program has made of it. */

/** Whether the book may take the place of what the shop has. Who works on in it has kept it. */
export function mayTakePlace({ editor, get }: ProjectSession): boolean {
  const draft = get(Drafts).open();
  return !draft || editor.history.lastGroup() !== draft.step;
}

/** Whether a book has its photos: it waits for them, however it is saved. */
export function hasItsPhotos(session: ProjectSession, isQuiet: boolean): boolean {
  const { isFinishing, open } = session.get(Drafts);
  const { waiting, failed } = photosToCome(session);
  const isReady = !open() || !(waiting.length + failed.length);
  if (!isReady && !isQuiet) isFinishing.set(true);
  return isReady;
}

/** Designs the book for the other photos, where some won't come. */
export function closeGaps(session: ProjectSession, lost: readonly PhotoRecord[]): void {
  withoutGaps(session, lost);
  const draft = session.get(Drafts).open();
  if (draft) void import('./run').then(({ designWithoutGaps }) => designWithoutGaps(session, draft));
}
