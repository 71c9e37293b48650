import { withObjects } from '#web/document/changes';
import { isContentLocked, isLocked, type PageObject } from '#web/document/project';
import type { ProjectSession } from '../project-session';
import { mayUse, selectedObjects } from './rights';

/**
 * A locked object can't be moved. If the customer unlocks an object that was locked by a design, it can be locked and
 * unlocked freely from then on.
 */
export const locked = (object: PageObject): PageObject => ({ ...object, isLocked: true, isLockedByDesign: true });
export const unlocked = (object: PageObject): PageObject => ({
  ...object,
  isLocked: undefined,
  isLockedByDesign: undefined,
  mayBeUnlocked: undefined,
});

/** Whether the customer may lock and unlock an object; a design can forbid it. */
const isFree = (object: PageObject): boolean => !isContentLocked(object) && object.mayBeUnlocked !== false;

export const canLock = (session: ProjectSession, object: PageObject): boolean => mayUse(session, object, 'lock');

/** Locks or unlocks the selected objects. Shows a message if a design forbids it for all of them. */
export function setLocked(session: ProjectSession, lock: boolean): void {
  const { editor, toasts } = session;
  editor.settle();
  const wanted = selectedObjects(session).filter((each) => canLock(session, each) && isLocked(each) !== lock);
  const free = wanted.filter(isFree);
  if (!free.length && wanted.length) {
    const isContent = wanted.some(isContentLocked);
    toasts.info(isContent ? 'toaster.toast_object_content_locked' : 'toaster.toast_object_unlock_not_allowed');
    return;
  }
  const ids = free.map(({ elementId }) => elementId);
  editor.change('object_lock', (project) => withObjects(project, ids, lock ? locked : unlocked));
}

/** The objects that "lock all" applies to. Backgrounds are left out, because they are never in the way. */
const lockable = (session: ProjectSession): readonly PageObject[] =>
  (session.editor.page()?.objects ?? []).filter(
    (object) => object.elementType !== 'background' && canLock(session, object) && isFree(object),
  );

export function isAllLocked(session: ProjectSession): boolean {
  const objects = lockable(session);
  return objects.length > 0 && objects.every(isLocked);
}

export function lockAll(session: ProjectSession, lock: boolean): void {
  const { editor } = session;
  editor.settle();
  const ids = lockable(session)
    .filter((object) => isLocked(object) !== lock)
    .map(({ elementId }) => elementId);
  editor.change('object_lock', (project) => withObjects(project, ids, lock ? locked : unlocked));
}

/** Tells the customer why an object can't be moved, if unlocking it would help. */
export function explainLock(session: ProjectSession): void {
  const canHelp = selectedObjects(session).some(
    (object) => isLocked(object) && canLock(session, object) && isFree(object),
  );
  if (canHelp) session.toasts.info('toaster.need_to_unlock_it_first');
}
