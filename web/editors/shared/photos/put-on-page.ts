import { mostOnSide, roomOn } from '#web/document/layout/side-room';
import { type PageSide, sideFor } from '#web/document/layout/sides';
import { hasNoPhoto } from '#web/document/pages/own-work';
import type { PhotoRecord } from '#web/document/photo-record';
import { photoOf } from '#web/document/prints/prints';
import { hasHalves } from '#web/document/product-rules';
import { traitsOf, isSoldByPrint } from '#web/document/product-traits';
import { isContentLocked, isLocked, type Page, type Photo, type Point } from '#web/document/project';
import { photoSource } from '#web/photos/pictures/addresses';
import { openPlace } from '../layouts/layout-tools';
import { explainLock } from '../objects/locking';
import { hasFixedDesign } from '../objects/rights';
import { addToSide, dropOnSide } from '../pages/box-photos';
import { addPrintOf, showPage } from '../pages/page-commands';
import { hasPhotoPrints, printPhotos } from '../prints/print-photos';
import type { ProjectSession } from '../project-session';
import { dragPicture } from './carry';
import { addPhoto, dropPhoto, exchangePhotos, holderFor, movePhotoTo, replacePhoto } from './place-photo';
import { halfAt, photoAt } from './placing';
import type { ProjectPhotos } from './project-photos';
import { placeUnder } from './screen-place';

/** Puts a photo on the open page, where it fits. */
export function putOnPage(session: ProjectSession, photo: PhotoRecord): void {
  const page = session.editor.page();
  if (!page) return session.toasts.info('toaster.select_canvas');
  if (page.takesNoPhotos) return session.toasts.info('toaster.design_page_locked');
  if (!holderFor(session, photo) && (isFixedDesign(session) || addPrint(session, photo))) return;
  addPhoto(session, photo);
}

/** Puts a photo where it was dropped on the open page: into the holder there, or as a new object. */
export async function dropOnPage(
  session: ProjectSession,
  photos: ProjectPhotos,
  image: string,
  point: Point,
): Promise<void> {
  const photo = photos.known(image);
  const page = session.editor.page();
  if (!photo || !page) return;
  if (page.takesNoPhotos) return session.toasts.info('toaster.design_page_locked');
  const isFixed = hasFixedDesign(session, page);
  // In a ready-made design, the photo goes into an empty holder even if it was dropped a little beside it.
  const holder = photoAt(page, point) ?? (isFixed ? holderFor(session, photo) : undefined);
  if (holder && isContentLocked(holder)) return session.toasts.info('toaster.toast_object_content_locked');
  const half = halfAt(page, point.x);
  const full = fullSide(session, page, half);
  // A ready-made design accepts no photos outside its holders, so there is nothing to choose.
  const asks = !isFixed && holder?.currentImageName;
  const choice = asks ? await session.kind.addOrReplace(session, full) : holder ? 'replace' : 'add';
  if (choice) photos.add([photo]);
  if (choice === 'replace') replacePhoto(session, holder!, photo);
  if (choice !== 'add' || isFixedDesign(session) || addPrint(session, photo)) return;
  const side = session.kind.alwaysLaysOut && openPlace(session, half)?.side;
  if (side && page.kind === 'cover' && half === 'left' && traitsOf(session.product().preview).hasWindow)
    return session.toasts.info('ie_toast_can_not_apply_on_back_cover');
  if (side) addToSide(session, [photo], { pageId: page.id, side });
  else dropPhoto(session, photo, point);
}

/** After a long press, lets the customer drag a photo to another place. */
export async function carryPhoto(session: ProjectSession, { photo, at }: { photo: Photo; at: Point }): Promise<void> {
  const record = photo.currentImageName && session.photos.photo(photo.currentImageName);
  if (!record || isContentLocked(photo)) return;
  const end = await dragPicture(session.pictures.address(photoSource(record), 200), at);
  const place = end && placeUnder(session, end);
  if (place) await bringPhoto(session, photo, place);
}

/**
 * Brings a photo to another holder, to the other side of the spread, or to another page. A locked holder stays where it
 * is, and can only exchange its photo.
 */
export async function bringPhoto(
  session: ProjectSession,
  photo: Photo,
  { page, point }: { readonly page: Page; readonly point: Point },
): Promise<void> {
  if (page.takesNoPhotos) return session.toasts.info('toaster.design_page_locked');
  const isElsewhere =
    page !== session.editor.page() ||
    (hasHalves(page, session.product()) && halfAt(page, point.x) !== halfAt(page, photo.left + photo.width / 2));
  const isPrint = isSoldByPrint(session.product().preview);
  // A print has one photo. This is the target wherever on the print another one is dropped.
  const target = photoAt(page, point) ?? (isPrint ? photoOf(page) : undefined);
  if (target?.elementId === photo.elementId || (target && isContentLocked(target))) return;
  if (isLocked(photo)) return target ? exchangePhotos(session, photo, target) : explainLock(session);
  const { kind, editor, product } = session;
  const half = halfAt(page, point.x);
  // In editors that always lay out pages, both sides get new layouts for the photos that they show afterwards.
  const isLaidOut = isElsewhere && kind.alwaysLaysOut;
  const taken = isLaidOut && !target?.currentImageName ? undefined : target;
  const asks = isElsewhere && !isPrint && !hasFixedDesign(session, page) && taken?.currentImageName;
  const choice = asks ? await kind.addOrReplace(session, fullSide(session, page, half)) : taken ? 'replace' : 'add';
  if (choice === 'replace') return exchangePhotos(session, photo, taken!);
  if (choice !== 'add' || !isElsewhere) return;
  if (!isLaidOut) return isFixedDesign(session, page) ? undefined : movePhotoTo(session, photo, page, point);
  const side = sideFor(editor.project(), page, product(), half);
  return dropOnSide(session, { kind: 'placed', id: photo.elementId }, { pageId: page.id, side });
}

/**
 * The number of photos on a side that is full. Undefined if there is room, or if the editor doesn't lay out all photos
 * of a side together.
 */
function fullSide({ editor, kind, product }: ProjectSession, page: Page, half: PageSide): number | undefined {
  if (!kind.alwaysLaysOut || isSoldByPrint(product().preview)) return undefined;
  const project = editor.project();
  const place = { project, page, product: product(), side: sideFor(project, page, product(), half) };
  return roomOn(place) ? undefined : mostOnSide(place);
}

/**
 * Brings a photo to a print that already has one. The customer decides whether the photo replaces it or becomes another
 * print.
 */
export async function bringToPrint(session: ProjectSession, photo: PhotoRecord, there: Photo): Promise<void> {
  const choice = await session.kind.addOrReplace(session);
  if (choice === 'replace') replacePhoto(session, there, photo);
  if (choice === 'add') addPrint(session, photo);
}

/**
 * Adds a photo as a print: in the next empty one, or as a new one after the open print. Returns false if the photo has
 * to be added to the open page instead.
 */
function addPrint(session: ProjectSession, photo: PhotoRecord): boolean {
  const { editor, kind, product } = session;
  if (!isSoldByPrint(product().preview)) return false;
  if (kind.photoTarget) kind.photoTarget.add(session, [photo]);
  else if (hasPhotoPrints(session)) printPhotos(session, [photo]);
  else {
    const { pages } = editor.project();
    const place = pages.findIndex(({ id }) => id === session.view.page());
    if (!pages[place] || hasNoPhoto(pages[place])) return false;
    const empty = [...pages.slice(place), ...pages].find(hasNoPhoto);
    if (!empty) addPrintOf(session, photo);
    else {
      showPage(session, empty.id);
      addPhoto(session, photo);
    }
  }
  return true;
}

function isFixedDesign(session: ProjectSession, page = session.editor.page()): boolean {
  const isFixed = hasFixedDesign(session, page);
  if (isFixed) session.toasts.info('toaster.toast_design_used_on_page');
  return isFixed;
}
