import type { StepName } from '#web/canvas/step-name';
import type { Question } from '#web/core/ask';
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
import { changePages } from '../pages/asked-changes';
import { objectFilter, type Reach } from '../pages/page-selection';
import type { ProjectSession } from '../project-session';

/** The selected photos. In some editors, this includes the only photo of a page even if it isn't selected. */
export function selectedPhotos(session: ProjectSession): readonly Photo[] {
  const selected = selectedObjects(session).filter(isFilled);
  if (selected.length || !session.kind.meansOnlyPhoto) return selected;
  const there = session.editor.page()?.objects.filter(isFilled) ?? [];
  return there.length === 1 ? there : [];
}

/** The photos to which a change applies: the selected ones, or those on the chosen pages. */
export function photosIn(session: ProjectSession, reach: Reach): readonly Photo[] {
  if (reach === 'single') return selectedPhotos(session);
  const meant = objectFilter(session, reach);
  return session.editor
    .project()
    .pages.flatMap((page) => page.objects.filter((object) => isFilled(object) && !!meant?.(object, page))) as Photo[];
}

/** Changes the border of the selected photos, or of those on the chosen pages. Without a change, removes the border. */
export function changeBorders(
  session: ProjectSession,
  change: Partial<Border> | undefined,
  reach: Reach,
  consent: Pick<LookChange, 'group' | 'question'> = {},
): Promise<boolean> {
  const next = (photo: Photo): Photo => {
    if (change) return withBorder(photo, change);
    return photoLookOf(photo) === 'border' ? withoutLook(photo) : photo;
  };
  return changeLooks(session, { step: 'border', next, reach, ...consent });
}

export interface LookChange {
  readonly step: StepName;
  readonly next: (photo: Photo) => Photo;
  readonly reach: Reach;
  /** Changes of the same group are undone together. */
  readonly group?: object;
  /** Asked before the photos of other pages change, in place of the usual question. */
  readonly question?: Question<string>;
  /** The photos to change if `reach` is `single`. By default, these are the selected ones. */
  readonly photos?: readonly Photo[];
}

/**
 * Changes the look of photos as one step. Locked photos keep theirs. Asks before photos on other pages change. If a
 * single photo would lose a border, mask or frame, the editor may ask first. Returns whether the change was made.
 */
export async function changeLooks(
  session: ProjectSession,
  { step, next, reach, group, question, photos = selectedPhotos(session) }: LookChange,
): Promise<boolean> {
  const { editor, kind, product, toasts } = session;
  const reason = whyNone(session, reach, photos);
  if (reason) {
    toasts.info(reason);
    return false;
  }
  const anew = (photo: Photo): Photo => (isContentLocked(photo) || !photo.currentImageName ? photo : next(photo));
  if (reach !== 'single') {
    const meant = objectFilter(session, reach)!;
    const isBook = productKind(product().preview) === 'BOOK';
    const changed = (project: Project) =>
      mapObjects(project, (object, page) => {
        if (object.elementType !== 'image' || !meant(object, page)) return object;
        return isBook ? whole(object, anew(object), page) : anew(object);
      });
    return changePages(session, step, changed, { group, question });
  }
  const look = replacedBy(photos, anew);
  if (look && kind.mayReplaceLook && !(await kind.mayReplaceLook(session, look))) return false;
  const ids = photos.map(({ elementId }) => elementId);
  editor.change(step, (project) => withObjects(project, ids, (object) => anew(object as Photo)), group);
  return true;
}

/** Text key of the reason why there is no photo to change. */
function whyNone(session: ProjectSession, reach: Reach, photos: readonly Photo[]): string | undefined {
  if (reach === 'single' && !photos.length) return 'toaster.select_image_object';
  if (reach === 'single') return photos.every(isContentLocked) ? 'toaster.toast_object_content_locked' : undefined;
  if (!objectFilter(session, reach)) return 'toaster.toast_page_not_selected';
  return photosIn(session, reach).length ? undefined : 'my_photos.myphotos_by_date_no_images_found_text';
}

/**
 * Photos at the edge of a book's page don't get a new border with the others, because they are meant to run off the
 * page. The customer can still give one to a single photo.
 */
const whole = (before: Photo, after: Photo, page: Page): Photo =>
  photoLookOf(after) === 'border' && photoLookOf(before) !== 'border' && isCut(before, page) ? before : after;

/** The new kind of look, if it replaces another kind on one of the photos. */
export function replacedBy(photos: readonly Photo[], next: (photo: Photo) => Photo): PhotoLook | undefined {
  const looks = photos.map((photo) => [photoLookOf(photo), photoLookOf(next(photo))] as const);
  return looks.find(([worn, after]) => worn && after && after !== worn)?.[1];
}

/** Asks whether photos may lose their present look, so that nobody loses a mask or a border without knowing. */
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
