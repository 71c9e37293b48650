import { mayOrderWithout } from '#web/editors/shared/photos/order-without';
import type { ProjectSession } from '#web/editors/shared/project-session';
import { missingPhotos, shortList } from '#web/projects/missing-photos';

/**
 * Asks whether to order without photos that are missing, which would be paid for but not printed. The question names
 * them.
 */
export async function confirmMissingPhotos(session: ProjectSession): Promise<boolean> {
  const { editor, photos } = session;
  const missing = missingPhotos(editor.project(), photos);
  if (!missing.length) return true;
  const canRetry = photos.photos().some(({ upload }) => upload === 'failed');
  const values = { value1: shortList(missing.map(({ name }) => name)) };
  return mayOrderWithout(session, { text: 'toaster.photos_missing', values, canRetry });
}
