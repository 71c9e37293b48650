import type { StepName } from '#web/canvas/step-name';
import { mapObjects, withObjects } from '#web/document/changes';
import {
  type Border,
  isCut,
  type PhotoLook,
  photoLookOf,
  withBorder,
  withoutLook,
} from '#web/document/placement/looks';
import { productKind } from '#web/document/product-traits';
import { isContentLocked, isFilled, type Page, type Photo, type Project } from '#web/document/project';
import { selectedObjects } from '../objects/rights';
import { isMeant, type Reach } from '../pages/page-selection';
import type { ProjectSession } from '../project-session';

/** The photos that are selected, and in some editors the only one of the page. */
export function selectedPhotos(session: ProjectSession): readonly Photo[] {
  const selected = selectedObjects(session).filter(isFilled);
  if (selected.length || !session.kind.meansOnlyPhoto) return selected;
  const there = session.editor.page()?.objects.filter(isFilled) ?? [];
  return there.length === 1 ? there : [];
}

/** The photos that a change is meant for: the selected ones, or those of the meant pages. */
export function photosIn(session: ProjectSession, reach: Reach): readonly Photo[] {
  if (reach === 'single') return selectedPhotos(session);
  const meant = isMeant(session, reach);
  return session.editor
    .project()
    .pages.flatMap((page) => page.objects.filter((object) => isFilled(object) && !!meant?.(object, page))) as Photo[];
}

/** Gives the selected photos a border, or those of the meant pages. Without a change the border goes. */
export function changeBorders(
  session: ProjectSession,
  change: Partial<Border> | undefined,
  reach: Reach,
  group?: object,
): void {
  const next = (photo: Photo): Photo => {
    if (change) return withBorder(photo, change);
    return photoLookOf(photo) === 'border' ? withoutLook(photo) : photo;
  };
  changeLooks(session, { step: 'border', next, reach, group });
}

interface LookChange {
  readonly step: StepName;
  readonly next: (photo: Photo) => Photo;
  readonly reach: Reach;
  /** Changes of the same group are undone together. */
  readonly group?: object;
  /** Where only single photos are meant: which. The selected ones where missing. */
  readonly photos?: readonly Photo[];
}

/**
 * Gives photos another look as one step; those that are fixed keep theirs. Where one photo would lose a border, mask or frame
 * for it, the editor may ask first.
 */
export function changeLooks(
  session: ProjectSession,
  { step, next, reach, group, photos = selectedPhotos(session) }: LookChange,
): void {
  const { editor, toasts } = session;
  if (reach === 'single' && !photos.length) return toasts.info('toaster.select_image_object');
  if (reach === 'single' && photos.every(isContentLocked)) return toasts.info('toaster.toast_object_content_locked');
  const meant = reach === 'single' ? undefined : isMeant(session, reach);
  if (reach !== 'single' && !meant) return toasts.info('toaster.toast_page_not_selected');
  const isWorn = (page: Page) => page.objects.some((object) => isFilled(object) && meant!(object, page));
  if (meant && !editor.project().pages.some(isWorn))
    return toasts.info('my_photos.myphotos_by_date_no_images_found_text');
  const anew = (photo: Photo): Photo => (isContentLocked(photo) || !photo.currentImageName ? photo : next(photo));
  const isBook = productKind(session.product().preview) === 'BOOK';
  const changed = (project: Project): Project =>
    meant
      ? mapObjects(project, (object, page) => {
          if (object.elementType !== 'image' || !meant(object, page)) return object;
          return isBook ? whole(object, anew(object), page) : anew(object);
        })
      : withObjects(
          project,
          photos.map(({ elementId }) => elementId),
          (object) => anew(object as Photo),
        );
  const apply = () => editor.change(step, changed, group);
  const look = meant ? undefined : replacedBy(photos, anew);
  if (look && session.kind.mayWear) void session.kind.mayWear(session, look).then((may) => may && apply());
  else apply();
}

/** At the edge of a book's page only a stripe of a new border would be left: who wants that gives it to the photo alone. */
const whole = (before: Photo, after: Photo, page: Page): Photo =>
  photoLookOf(after) === 'border' && photoLookOf(before) !== 'border' && isCut(before, page) ? before : after;

/** What takes the place of something else that one of the photos wears. */
export function replacedBy(photos: readonly Photo[], next: (photo: Photo) => Photo): PhotoLook | undefined {
  const looks = photos.map((photo) => [photoLookOf(photo), photoLookOf(next(photo))] as const);
  return looks.find(([worn, after]) => worn && after && after !== worn)?.[1];
}

/** Whether photos may lose what they wear: nobody loses a mask or a border without knowing. */
export async function mayReplace({ ask }: Pick<ProjectSession, 'ask'>, look: PhotoLook): Promise<boolean> {
  if (look === 'frame') return true;
  const question = `se.modal.update_${look}_confirmation`;
  const answer = await ask({
    title: `${question}_title`,
    text: `${question}_description`,
    buttons: [
      { answer: 'no', text: `${question}_cancel_cta` },
      { answer: 'replace', text: `${question}_ok_cta` },
    ],
  });
  return answer === 'replace';
}
