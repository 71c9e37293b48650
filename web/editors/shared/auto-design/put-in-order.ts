/*
 * Hands photos to a wizard dialog and waits for the design it returns. The session's wish changes
 * only after a confirmed result, and it keeps the order as `Image` names, while the caller gets
 * the records themselves.
 */
import type { BookDesign } from '#web/document/layout/automatic/design-book';
import type { PhotoRecord } from '#web/document/photo-record';
import type { ProjectSession } from '../project-session';
import type { DesignWizard } from './design-wizard';

/** Opens a dialog in which the customer can reorder, view, rotate and remove photos. */
export async function putInOrder(
  session: ProjectSession,
  photos: readonly PhotoRecord[],
): Promise<readonly PhotoRecord[] | undefined> {
  const { DesignWizard: Wizard } = await import('./design-wizard');
  const ordered = await session.dialog<BookDesign, DesignWizard>(Wizard, { size: 'xl', scrollable: true }, (dialog) =>
    dialog.beginOrdering(photos),
  );
  // Closing without a result keeps the earlier order.
  if (!ordered) return undefined;
  session.wish.update((wish) => ({ ...wish, order: ordered.photos.map(({ Image }) => Image) }));
  return ordered.photos;
}
