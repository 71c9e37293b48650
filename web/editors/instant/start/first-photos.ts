import { isProjectNotEmpty } from '#web/editors/shared/auto-design/auto-design';
import { openSelectDateModal } from '#web/editors/shared/calendar/calendar-dialog';
import { beginWithGiven } from '#web/editors/shared/photos/after-arrival';
import { ProjectLibrary } from '#web/editors/shared/photos/project-library';
import type { ProjectSession } from '#web/editors/shared/project-session';

/** Asks for photos if the project is empty, and first for the months if it is a calendar. */
export async function beginWithPhotos(session: ProjectSession): Promise<void> {
  await openSelectDateModal(session);
  if (isProjectNotEmpty(session)) return;
  if (!session.editor.project().photos.length) await session.get(ProjectLibrary).pick();
  else if (session.saves.isNew) await beginWithGiven(session);
}
