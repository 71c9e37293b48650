import { mayOrderWithout } from '#web/editors/shared/photos/order-without';
import type { ProjectSession } from '#web/editors/shared/project-session';
import { missingPhotos, shortList } from '#web/projects/missing-photos';

/** Whether to go on without photos that would be paid for and not printed. They are told by their names. */
export async function mayLackPhotos(session: ProjectSession): Promise<boolean> {
  const { editor, photos } = session;
  const missing = missingPhotos(editor.project(), photos);
  if (!missing.length) return true;
  const canRetry = photos.photos().some(({ upload }) => upload === 'failed');
  const values = { value1: shortList(missing.map(({ name }) => name)) };
  return mayOrderWithout(session, { text: 'toaster.photos_missing', values, canRetry });
}
