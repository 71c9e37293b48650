import { withObjects } from '#web/document/changes';
import { withRoomOfTexts } from '#web/document/layout/text-room';
import { emptyHolder } from '#web/document/placement/placement';
import { isFilled, isLocked, type Project } from '#web/document/project';
import { layoutOptions } from '../pages/box-photos';
import type { ProjectSession } from '../project-session';
import { hasFixedDesign, mayUse, selectedObjects } from './rights';

/** Deletes the selected objects, except for locked ones. */
export function deleteSelected(session: ProjectSession): void {
  const { editor, toasts } = session;
  editor.settle();
  const allowed = selectedObjects(session).filter((object) => mayUse(session, object, 'delete'));
  const free = allowed.filter((object) => !isLocked(object));
  if (free.length < allowed.length) toasts.info('toaster.toast_unlock_first_to_del');
  const ids = free.map(({ elementId }) => elementId);
  editor.change('object_delete', (project) => withoutObjects(session, project, ids));
}

/**
 * Deletes objects of the open page. In a ready-made design, a deleted photo leaves an empty holder, because no other can
 * be added there. Deleting the empty holder removes it.
 */
export function withoutObjects(session: ProjectSession, project: Project, ids: readonly string[]): Project {
  const { editor, kind, product } = session;
  const leavesPlace = hasFixedDesign(session, editor.page());
  const left = withObjects(project, ids, (object) =>
    leavesPlace && isFilled(object) ? emptyHolder(object) : undefined,
  );
  return kind.alwaysLaysOut ? withRoomOfTexts(left, project, product(), layoutOptions(session)) : left;
}
