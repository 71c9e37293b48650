import { withObjects } from '#web/document/changes';
import { isLocked, type PageObject } from '#web/document/project';
import type { ProjectSession } from '../project-session';
import { askAboutOutside } from './outside';
import { selectedObjects } from './rights';

/** Distance in centimetres by which an arrow key moves an object. */
export const STEP = 0.1;

export const canNudge = (session: ProjectSession): boolean => {
  const selected = selectedObjects(session);
  return selected.length > 0 && selected.every((object) => !isLocked(object) && session.editor.handling(object).move);
};

/** Moves the selected objects a little. All moves while a key is held are one step. */
export function nudge(session: ProjectSession, across: number, down: number, press?: object): void {
  const { editor } = session;
  const ids = selectedObjects(session).map(({ elementId }) => elementId);
  const moved = (object: PageObject): PageObject => ({
    ...object,
    left: object.left + across * STEP,
    top: object.top + down * STEP,
  });
  editor.change('object_move', (project) => withObjects(project, ids, moved), press);
  void askAboutOutside(session);
}
