/*
 * Takes one step of removal per call for a selected photo: a retro print first loses its mask,
 * then its photo, and other products lose the photo and then the holder.
 */
import { withObject } from '#web/document/changes';
import { photoLookOf, withoutLook } from '#web/document/placement/looks';
import { emptyHolder } from '#web/document/placement/placement';
import { productKind } from '#web/document/product-traits';
import { isLocked, type Photo } from '#web/document/project';
import { deleteSelected } from '#web/editors/shared/objects/deleting';
import { selectedObjects } from '#web/editors/shared/objects/rights';
import { offerFewerPrints } from '#web/editors/shared/prints/leave-out-prints';
import type { ProjectSession } from '#web/editors/shared/project-session';

/** Deleting a photo leaves an empty holder, which can then be deleted as well. Other objects are deleted at once. */
export async function removeSelected(session: ProjectSession): Promise<void> {
  const [object] = selectedObjects(session);
  const isRetro = productKind(session.product().preview) === 'RETRO';
  // No selection, other objects, locked photos and empty holders take the shared way. An empty
  // holder of a retro print goes on, so that the user is still offered fewer prints.
  if (object?.elementType !== 'image' || isLocked(object) || !(object.currentImageName || isRetro))
    return deleteSelected(session);
  const isMasked = isRetro && photoLookOf(object) === 'mask';
  const next = isMasked ? withoutLook : emptyHolder;
  session.editor.change('replace_photo', (project) => withObject<Photo>(project, object.elementId, next));
  // After a mask is removed the photo is still there, so the number of prints isn't questioned.
  if (isRetro && !isMasked) await offerFewerPrints(session);
}
