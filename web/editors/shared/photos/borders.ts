import { mapObjects, withObjects } from '#web/document/changes';
import { type Border, type Look, lookOf, withBorder, withoutLook } from '#web/document/placement/looks';
import { isFilled, type Photo, type Project } from '#web/document/project';
import { isMeant, type Reach } from '../pages/page-selection';
import { isContentLocked, selectedObjects } from '../objects/rights';
import type { ProjectSession } from '../project-session';

export const selectedPhotos = (session: ProjectSession): readonly Photo[] => selectedObjects(session).filter(isFilled);

/** Gives the selected photos a border, or those of the meant pages. Without a change the border goes. */
export function changeBorders(
  session: ProjectSession,
  change: Partial<Border> | undefined,
  reach: Reach,
  group?: object,
): void {
  const next = (photo: Photo): Photo => {
    if (change) return withBorder(photo, change);
    return lookOf(photo) === 'border' ? withoutLook(photo) : photo;
  };
  changeLooks(session, 'border', next, reach, group);
}

/**
 * Gives photos another look as one step; those that are fixed keep theirs. Where one photo would lose a border, mask or frame
 * for it, the editor may ask first.
 */
export function changeLooks(
  session: ProjectSession,
  step: string,
  next: (photo: Photo) => Photo,
  reach: Reach,
  group?: object,
): void {
  const { editor, toasts } = session;
  const photos = selectedPhotos(session);
  if (reach === 'single' && !photos.length) return toasts.info('toaster.select_image_object');
  const meant = reach === 'single' ? undefined : isMeant(session, reach);
  if (reach !== 'single' && !meant) return toasts.info('toaster.toast_page_not_selected');
  const anew = (photo: Photo): Photo => (isContentLocked(photo) || !photo.currentImageName ? photo : next(photo));
  const changed = (project: Project): Project =>
    meant
      ? mapObjects(project, (object, page) =>
          object.elementType === 'image' && meant(object, page) ? anew(object) : object,
        )
      : withObjects(
          project,
          photos.map(({ elementId }) => elementId),
          (object) => anew(object as Photo),
        );
  const apply = () => editor.change(step, changed, group);
  const look = meant ? undefined : photos.map((photo) => replacing(photo, anew(photo))).find(Boolean);
  if (look && session.mayWear) void session.mayWear(look).then((may) => may && apply());
  else apply();
}

/** What takes the place of something that the photo wears. */
function replacing(before: Photo, after: Photo): Look | undefined {
  const [worn, next] = [lookOf(before), lookOf(after)];
  return worn && next !== worn ? next : undefined;
}
