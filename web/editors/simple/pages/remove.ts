import { isShaped, withoutLook } from '#web/document/placement/looks';
import { isFilled, isLocked } from '#web/document/project';
import { deleteSelected } from '#web/editors/shared/objects/deleting';
import { mayUse, selectedObjects } from '#web/editors/shared/objects/rights';
import { takeOffPage } from '#web/editors/shared/pages/box-photos';
import { changeLooks } from '#web/editors/shared/photos/borders';
import { hasPhotoPrints } from '#web/editors/shared/prints/print-photos';
import type { ProjectSession } from '#web/editors/shared/project-session';

/**
 * A photo leaves its page as it does in the overview: the others are laid out anew. One with a mask or a frame loses only
 * that at first. A print goes with its photo.
 */
export function removeSelected(session: ProjectSession): Promise<void> | void {
  const [object] = selectedObjects(session);
  if (!object || hasPhotoPrints(session) || !isFilled(object) || isLocked(object) || !mayUse(session, object, 'delete'))
    return deleteSelected(session);
  if (isShaped(object)) return changeLooks(session, { step: 'border', next: withoutLook, reach: 'single' });
  return takeOffPage(session, object.elementId);
}
