import { withObjects } from '#web/document/changes';
import { emptyHolder } from '#web/document/placement/placement';
import { isFilled, isLocked } from '#web/document/project';
import type { ProjectSession } from '../project-session';
import { hasFixedDesign, mayUse, selectedObjects } from './rights';

/**
 * Takes the selected objects off their page. Locked ones stay, and the customer learns why. In a finished design a photo leaves
 * its place for another one, which has no other there; the place goes when it is deleted itself.
 */
export function deleteSelected(session: ProjectSession): void {
  const { editor, toasts } = session;
  editor.settle();
  const allowed = selectedObjects(session).filter((object) => mayUse(session, object, 'delete'));
  const free = allowed.filter((object) => !isLocked(object));
  if (free.length < allowed.length) toasts.info('toaster.toast_unlock_first_to_del');
  const ids = free.map(({ elementId }) => elementId);
  const leavesPlace = hasFixedDesign(session, editor.page());
  editor.change('object_delete', (project) =>
    withObjects(project, ids, (object) => (leavesPlace && isFilled(object) ? emptyHolder(object) : undefined)),
  );
}
