import { withObjects } from '#web/document/changes';
import { isLocked } from '#web/document/project';
import type { ProjectSession } from '../project-session';
import { mayUse, selectedObjects } from './rights';

/** Takes the selected objects off their page. Locked ones stay, and the customer learns why. */
export function deleteSelected(session: ProjectSession): void {
  const { editor, toasts } = session;
  editor.settle();
  const allowed = selectedObjects(session).filter((object) => mayUse(session, object, 'delete'));
  const free = allowed.filter((object) => !isLocked(object));
  if (free.length < allowed.length) toasts.info('toaster.toast_unlock_first_to_del');
  const ids = free.map(({ elementId }) => elementId);
  editor.change('object_delete', (project) => withObjects(project, ids, () => undefined));
}
