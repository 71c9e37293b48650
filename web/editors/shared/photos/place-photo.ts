import { withObject, withObjects, withPage } from '#web/document/changes';
import { oneForEach } from '#web/document/layout/automatic/one-for-each';
import type { PhotoRecord } from '#web/document/photo-record';
import { moveInto } from '#web/document/placement/bounds';
import { fillHolder } from '#web/document/placement/placement';
import { hasHalves } from '#web/document/product-rules';
import { productKind } from '#web/document/product-traits';
import { type Box, isContentLocked, type Page, type Photo, type Point, type Project } from '#web/document/project';
import { carryCaption } from '#web/document/texts/captions';
import { captionOf } from '#web/document/texts/text-roles';
import { addPhotosWithLayout } from '../layouts/layout-tools';
import { changeLength } from '../pages/asked-changes';
import { hasPhotoPrints, printPhotos } from '../prints/print-photos';
import type { ProjectSession } from '../project-session';
import { anywhere, getEmptyObject, halfAt, halfOf, newPhoto, printedArea, withPhotosExchanged } from './placing';

/** The holder on the open page for a new photo: the selected one, or else one that fits. */
export function holderFor({ editor, product }: ProjectSession, photo: PhotoRecord): Photo | undefined {
  const page = editor.page();
  const [chosen] = editor.selected();
  const isFree = chosen?.elementType === 'image' && !chosen.currentImageName && !isContentLocked(chosen);
  if (isFree && page?.objects.includes(chosen)) return chosen;
  return page && getEmptyObject(page, photo, productKind(product().preview));
}

/** Adds a photo to the open page: into an empty holder, or else as a new object on the open half. */
export function addPhoto(session: ProjectSession, photo: PhotoRecord, random: () => number = Math.random): void {
  const { editor } = session;
  const page = editor.page();
  if (!page) return;
  const holder = holderFor(session, photo);
  if (holder) return replacePhoto(session, holder, photo);
  if (session.autoLayout()) return addPhotosWithLayout(session, [photo], random);
  const area = printedArea(page, editor.project(), editor.context());
  addNew(
    session,
    photo,
    hasHalves(page, session.product()) ? halfOf(area, page, session.view.side()) : area,
    anywhere(random),
  );
}

/**
 * Adds a page for each photo, because prints have one photo each. Stops at the number of prints that can be ordered,
 * and asks before they cost more. Returns whether the customer agreed.
 */
export async function addPrintPages(session: ProjectSession, photos: readonly PhotoRecord[]): Promise<boolean> {
  const { layouts, context, toasts } = session;
  if (hasPhotoPrints(session)) printPhotos(session, photos);
  if (hasPhotoPrints(session) || !photos.length) return true;
  const way = { layouts: layouts(), random: Math.random };
  let left = photos;
  const printed = (project: Project) => {
    const prints = oneForEach(project, photos, context(), way);
    left = prints.left;
    return prints.project;
  };
  const isAdded = await changeLength(session, 'add_image', printed);
  if (isAdded && left.length) toasts.info('toaster.max_page_count_reached');
  return isAdded;
}

/**
 * Adds a photo as a new object where it was dropped on the open page, or gives that side a new layout with the photo.
 */
export function dropPhoto(session: ProjectSession, photo: PhotoRecord, point: Point): void {
  const { editor } = session;
  const page = editor.page();
  if (!page) return;
  if (session.autoLayout()) addPhotosWithLayout(session, [photo], Math.random, halfAt(page, point.x));
  else addNew(session, photo, printedArea(page, editor.project(), editor.context()), () => point);
}

function addNew({ editor }: ProjectSession, photo: PhotoRecord, area: Box, at: (room: Box) => Point): void {
  const page = editor.page()!;
  const added = newPhoto(page, photo, area, at);
  editor.change('add_image', (project) =>
    withPage(project, page.id, (each) => ({ ...each, objects: [...each.objects, added] })),
  );
  editor.selection.set([added.elementId]);
}

/** Puts a photo into a holder, which keeps its place, border and mask. */
export function replacePhoto({ editor }: ProjectSession, { elementId }: Photo, photo: PhotoRecord): void {
  editor.change('replace_photo', (project) =>
    withObject<Photo>(project, elementId, (holder) => fillHolder(holder, photo)),
  );
  editor.selection.set([elementId]);
}

/** Exchanges the photos of two holders. If one of them is empty, the other one becomes empty. */
export function exchangePhotos({ editor }: ProjectSession, one: Photo, other: Photo): void {
  const moves = [[one, other] as const, [other, one] as const];
  editor.change('photomove', (project) => withPhotosExchanged(project, moves, editor.context()));
  const isHere = editor.page()?.objects.some(({ elementId }) => elementId === other.elementId);
  editor.selection.set([isHere ? other.elementId : one.elementId]);
}

/** Moves a photo with its holder to another place, possibly on another page. Its caption moves along. */
export function movePhotoTo({ editor }: ProjectSession, photo: Photo, to: Page, { x, y }: Point): void {
  const { product } = editor.context();
  const moved = moveInto({ ...photo, left: x, top: y }, printedArea(to, editor.project(), editor.context()));
  const page = editor.page()!;
  const caption = captionOf(page, photo);
  editor.change('photomove', (project) => {
    if (to === page) return withObject<Photo>(project, photo.elementId, () => moved);
    const carried = caption ? [carryCaption(caption, photo, moved, { project, product, page })] : [];
    const ids = [photo, ...carried].map(({ elementId }) => elementId);
    const taken = withObjects(project, ids, () => undefined);
    return withPage(taken, to.id, (each) => ({ ...each, objects: [...each.objects, moved, ...carried] }));
  });
  editor.selection.set(to.id === editor.pageId() ? [photo.elementId] : []);
}
