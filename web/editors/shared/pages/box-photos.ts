import { textSize } from '#web/canvas/texts/text-layout';
import { photoUses, withPage } from '#web/document/changes';
import { addWithAutoLayout } from '#web/document/layout/add-photos';
import { addAmongPages } from '#web/document/layout/automatic/later/among-pages';
import { type Moving, movePhoto, type SideOf, takeOff, whyRefused } from '#web/document/layout/move-photos';
import { contentOf } from '#web/document/layout/page-side';
import { mostOnSide, roomOn } from '#web/document/layout/side-room';
import type { PhotoRecord } from '#web/document/photo-record';
import { isSoldByPrint } from '#web/document/product-traits';
import type { Photo, Project } from '#web/document/project';
import type { Dragged } from '../photos/dragging';
import { exchangePhotos, replacePhoto } from '../photos/place-photo';
import type { ProjectSession } from '../project-session';
import { showChanged, showPage } from './page-commands';

/** Moving photos in the overview of all pages. Each side gets a new layout for the photos that it shows afterwards. */

export const layoutOptions = ({ kind, layouts, photos, product }: ProjectSession): Moving => ({
  product: product(),
  layouts: layouts(),
  isExact: kind.laysOutExactly,
  random: Math.random,
  measure: textSize,
  recordOf: (image) => photos.photo(image),
});

/** Drops a photo on a side, either from the panel or from another side. */
export async function dropOnSide(session: ProjectSession, { kind, id }: Dragged, to: SideOf): Promise<void> {
  const { editor, photos, product, toasts } = session;
  const project = editor.project();
  const placed =
    kind === 'placed' && project.pages.flatMap(({ objects }) => objects).find((each) => each.elementId === id);
  const target = project.pages.find(({ id: pageId }) => pageId === to.pageId);
  if (!target) return;
  const image = placed ? (placed.elementType === 'image' && placed.currentImageName) || '' : id;
  const photo = photos.photo(image);
  if (!photo) return;
  const refused = whyRefused(project, product(), to, image);
  if (refused) return toasts.info(`toaster.${refused}`);
  const [there] = contentOf({ page: target, side: to.side, product: product() }).photos;
  if (there && isSoldByPrint(product().preview)) {
    // A print has only one photo. Two placed photos are exchanged; otherwise the customer decides.
    if (placed) return exchangePhotos(session, placed as Photo, there);
    const choice = await session.kind.addOrReplace(session);
    if (choice === 'add') session.kind.photoTarget?.add(session, [photo]);
    if (choice === 'replace') replacePhoto(session, there, photo);
    return;
  }
  if (placed && !hasRoom(session, to)) return;
  if (placed) editor.change('photomove', (each) => movePhoto(each, id, to, layoutOptions(session)));
  else addToSide(session, [photo], to);
  showPage(session, to.pageId);
  session.view.side.set(to.side);
}

/** Adds photos to a side as long as there is room, and tells the customer if some didn't fit. */
export function addToSide(session: ProjectSession, photos: readonly PhotoRecord[], to: SideOf): void {
  const room = hasRoom(session, to);
  if (!room || !photos.length) return;
  const { pageId, side } = to;
  const taken = photos.slice(0, room);
  session.editor.change('add_image', (project) =>
    withPage(project, pageId, (page) =>
      addWithAutoLayout({ project, page, side, product: session.product() }, taken, layoutOptions(session)),
    ),
  );
  if (room < photos.length) reportNoRoom(session, room);
}

/** Adds photos to the pages that have the fewest, and shows one of these pages. */
export function addAmong(session: ProjectSession, photos: readonly PhotoRecord[]): void {
  const { editor, view } = session;
  const before = editor.project();
  editor.change('add_image', (project) => addAmongPages(project, photos, layoutOptions(session), view.page()));
  showChanged(session, before);
  const added = placements(editor.project()) - placements(before);
  if (added < photos.length) reportNoRoom(session, added);
}

const placements = (project: Project): number =>
  [...photoUses(project).values()].reduce((sum, count) => sum + count, 0);

/** Tells the customer that there was only room for this number of photos. */
export function reportNoRoom({ product, toasts }: ProjectSession, added: number): void {
  if (added) toasts.info('lite.editor_storyboard.msg_partial_add', { value1: added });
  else toasts.info('lite.editor_storyboard.msg_max_photos', { value1: product().maxPhotoCount });
}

/**
 * Lets the customer choose photos for a side, if it has room. Photos that the side already shows aren't added again.
 */
export async function pickForSide(
  session: ProjectSession,
  to: SideOf,
  pick: () => Promise<readonly PhotoRecord[]>,
): Promise<void> {
  const { editor, product, view } = session;
  if (!hasRoom(session, to)) return;
  const picked = await pick();
  addToSide(
    session,
    picked.filter(({ Image }) => !whyRefused(editor.project(), product(), to, Image)),
    to,
  );
  showPage(session, to.pageId);
  view.side.set(to.side);
}

/** How many more photos a side can take. Shows a message if it is full. */
function hasRoom({ editor, product, toasts }: ProjectSession, { pageId, side }: SideOf): number {
  const project = editor.project();
  const page = project.pages.find(({ id }) => id === pageId);
  const place = page && { project, page, side, product: product() };
  const room = place ? roomOn(place) : 0;
  if (page?.takesNoPhotos) toasts.info('toaster.design_page_locked');
  else if (place && !room) toasts.info('lite.editor_storyboard.msg_max_photos', { value1: mostOnSide(place) });
  return room;
}

/** Removes a photo from its page, if the customer confirms it. The photo stays in the project. */
export async function takeOffPage(session: ProjectSession, photoId: string): Promise<void> {
  const answer = await session.ask({
    title: 'lite.editor_delete_photo.title',
    text: 'lite.editor_delete_photo.message',
    buttons: [
      { answer: 'no', text: 'lite.editor_delete_photo.btn_cancel' },
      { answer: 'remove', text: 'lite.editor_delete_photo.btn_delete' },
    ],
  });
  if (answer !== 'remove') return;
  session.editor.change('object_delete', (project) => takeOff(project, photoId, layoutOptions(session)));
}
