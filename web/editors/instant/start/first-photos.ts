import { isProjectNotEmpty } from '#web/editors/shared/auto-design/auto-design';
import { openSelectDateModal } from '#web/editors/shared/calendar/calendar-dialog';
import type { ProjectPhotos } from '#web/editors/shared/photos/project-photos';
import type { ProjectSession } from '#web/editors/shared/project-session';

/** A new project begins with its photos, a calendar with its months before them. One that was designed shows its pages. */
export async function beginWithPhotos(session: ProjectSession, photos: ProjectPhotos): Promise<void> {
  await openSelectDateModal(session);
  if (isProjectNotEmpty(session)) return;
  if (!session.editor.project().photos.length) await photos.pick();
  else if (session.saves.isNew) await photos.begin();
}
