import { isShaped, withoutLook } from '#web/document/placement/looks';
import { isFilled, isLocked } from '#web/document/project';
import { deleteSelected } from '#web/editors/shared/objects/deleting';
import { mayUse, selectedObjects } from '#web/editors/shared/objects/rights';
import { takeOffPage } from '#web/editors/shared/pages/box-photos';
import { changeLooks } from '#web/editors/shared/photos/borders';
import { hasPhotoPrints } from '#web/editors/shared/prints/print-photos';
import type { ProjectSession } from '#web/editors/shared/project-session';

/**
 * Deletes the selected object. Removing a photo lays out the remaining photos again, but a photo with a mask or frame
 * first loses only that. Photo prints are deleted together with their photo.
 */
export async function removeSelected(session: ProjectSession): Promise<void> {
  const [object] = selectedObjects(session);
  if (!object || hasPhotoPrints(session) || !isFilled(object) || isLocked(object) || !mayUse(session, object, 'delete'))
    return deleteSelected(session);
  if (isShaped(object)) await changeLooks(session, { step: 'border', next: withoutLook, reach: 'single' });
  else await takeOffPage(session, object.elementId);
}
