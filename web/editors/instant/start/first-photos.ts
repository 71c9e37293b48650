import { isProjectNotEmpty } from '#web/editors/shared/auto-design/auto-design';
import { openSelectDateModal } from '#web/editors/shared/calendar/calendar-dialog';
import { beginWithGiven } from '#web/editors/shared/photos/after-arrival';
import { ProjectLibrary } from '#web/editors/shared/photos/project-library';
import type { ProjectSession } from '#web/editors/shared/project-session';

/** A new project begins with its photos, a calendar with its months before them. One that was designed shows its pages. */
export async function beginWithPhotos(session: ProjectSession): Promise<void> {
  await openSelectDateModal(session);
  if (isProjectNotEmpty(session)) return;
  if (!session.editor.project().photos.length) await session.get(ProjectLibrary).pick();
  else if (session.saves.isNew) await beginWithGiven(session);
}
