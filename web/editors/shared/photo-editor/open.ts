import { mapPages, withObjects } from '#web/document/changes';
import { photoOf, turnedWithPhoto } from '#web/document/prints/prints';
import { productKind } from '#web/document/product-traits';
import { isContentLocked, type PageObject } from '#web/document/project';
import { mayUse } from '../objects/rights';
import type { ProjectSession } from '../project-session';
import { canEdit, type Edited, editable, editedFields } from './edited-picture';

/** All photos of a product with photo prints, whose paper turns with the photo. Undefined for other products. */
function photoPrints({ editor, product }: ProjectSession): readonly PageObject[] | undefined {
  const isPrint = productKind(product().preview) === 'PRINT';
  return isPrint ? editor.project().pages.flatMap((page) => photoOf(page) ?? []) : undefined;
}

/**
 * Opens a photo, a background or an overlay of the open page in the photo editor, to crop, turn or mirror it or to
 * change its colours. The project only changes when the customer applies the result, and then as one step.
 */
export async function openPhotoEditor(
  session: ProjectSession,
  object: PageObject,
  prints = photoPrints(session),
): Promise<void> {
  const { editor, toasts } = session;
  if (!canEdit(object)) return;
  if (isContentLocked(object)) return toasts.info('toaster.toast_object_content_locked');
  if (!mayUse(session, object, 'edit')) return;
  editor.settle();
  const { PhotoEditor } = await import('./photo-editor');
  const options = { size: 'xl', keyboard: false, windowClass: 'filter-effect-modal' };
  const changed = await session.dialog<ReadonlyMap<string, Edited>, InstanceType<typeof PhotoEditor>>(
    PhotoEditor,
    options,
    (dialog) => dialog.begin(object, prints),
  );
  if (!changed) return;
  editor.change('photo_edit', (project) => {
    const edited = withObjects(project, [...changed.keys()], (each) => {
      const fields = editedFields(changed.get(each.elementId)!);
      const isSame = JSON.stringify(fields) === JSON.stringify(editedFields(editable(each as Edited)));
      return isSame ? each : { ...each, ...fields };
    });
    return prints ? mapPages(edited, (page, index) => turnedWithPhoto(page, project.pages[index]!)) : edited;
  });
}
