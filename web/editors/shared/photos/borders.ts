import { mapObjects, withObjects } from '#web/document/changes';
import { type Border, lookOf, withBorder, withoutLook } from '#web/document/placement/looks';
import type { Photo, Project } from '#web/document/project';
import { isMeant, type Scope } from '../pages/page-selection';
import { isContentLocked, selectedObjects } from '../objects/rights';
import type { ProjectSession } from '../project-session';

export const selectedPhotos = (session: ProjectSession): readonly Photo[] =>
  selectedObjects(session).filter(
    (object): object is Photo => object.elementType === 'image' && !!object.currentImageName,
  );

/** Gives the selected photos a border, or those of the picked pages or all. Without a change the border goes. */
export function changeBorders(
  session: ProjectSession,
  change: Partial<Border> | undefined,
  scope: Scope,
  group?: object,
): void {
  const { editor, toasts } = session;
  const next = (photo: Photo): Photo => {
    if (isContentLocked(photo)) return photo;
    if (change) return withBorder(photo, change);
    return lookOf(photo) === 'border' ? withoutLook(photo) : photo;
  };
  const photos = selectedPhotos(session);
  if (scope === 'single' && !photos.length) return toasts.info('toaster.select_image_object');
  const meant = scope === 'single' ? undefined : isMeant(session, scope);
  if (scope !== 'single' && !meant) return toasts.info('toaster.toast_page_not_selected');
  const bordered = (project: Project): Project =>
    meant
      ? mapObjects(project, (object, page) =>
          object.elementType === 'image' && meant(object, page) ? next(object) : object,
        )
      : withObjects(
          project,
          photos.map(({ elementId }) => elementId),
          (object) => next(object as Photo),
        );
  editor.settle();
  editor.change('border', bordered, group);
}
