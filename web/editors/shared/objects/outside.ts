import { withObjects } from '#web/document/changes';
import { boundsOf } from '#web/document/placement/bounds';
import type { Page, PageObject } from '#web/document/project';
import type { ProjectSession } from '../project-session';
import { withoutObjects } from './deleting';
import { OutsideDialog } from './outside-dialog';
import { mayUse, selectedObjects } from './rights';

/** Whether an object is completely outside its page. */
function isOutside(object: PageObject, { width, height }: Page): boolean {
  const box = boundsOf(object);
  return box.left >= width || box.top >= height || box.left + box.width <= 0 || box.top + box.height <= 0;
}

/**
 * Asks whether to delete an object that was just moved off its page. If not, or if it may not be deleted, moves it back,
 * because it would be out of reach. In all cases, the move and its result are one step.
 */
export async function askAboutOutside(session: ProjectSession): Promise<void> {
  const { editor } = session;
  const page = editor.page();
  const outside = selectedObjects(session).filter((object) => page && isOutside(object, page));
  if (!outside.length) return;
  const deleted = outside.filter((object) => mayUse(session, object, 'delete'));
  const answer = deleted.length > 0 && (session.removesOutside() || (await session.dialog<boolean>(OutsideDialog)));
  const moved = editor.project();
  editor.history.discardLastStep();
  if (!answer) return;
  const ids = (objects: readonly PageObject[]) => objects.map(({ elementId }) => elementId);
  const before = new Map(editor.page()?.objects.map((object) => [object.elementId, object]));
  // The other objects stay where they were dragged to.
  const returned = withObjects(moved, ids(outside), ({ elementId }) => before.get(elementId));
  editor.change('object_delete', () => withoutObjects(session, returned, ids(deleted)));
}
