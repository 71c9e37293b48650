import { isProjectNotEmpty } from '#web/editors/shared/auto-design/auto-design';
import { openSelectDateModal } from '#web/editors/shared/calendar/calendar-dialog';
import type { ProjectPhotos } from '#web/editors/shared/photos/project-photos';
import type { SimpleSession } from '../tab/simple-session';

/** A new project begins with the months of a calendar, and with photos. */
export async function begin(session: SimpleSession, photos: ProjectPhotos): Promise<void> {
  await openSelectDateModal(session);
  if (!session.editor.project().photos.length && !isProjectNotEmpty(session)) await photos.pick();
}
