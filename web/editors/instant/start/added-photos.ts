import { withEmptyPages, withoutBlankPages } from '#web/document/layout/automatic/one-for-each';
import type { PhotoRecord } from '#web/document/photo-record';
import { productKind } from '#web/document/product-traits';
import { autoDesign, isProjectNotEmpty } from '#web/editors/shared/auto-design/auto-design';
import { autoFillImages, canFillEmpty } from '#web/editors/shared/auto-design/fill-in-order';
import { offerLaterPhotos } from '#web/editors/shared/auto-design/later-photos';
import type { Arrival } from '#web/editors/shared/editor-kind';
import { openPlace } from '#web/editors/shared/layouts/layout-tools';
import { addAmong, dropOnSide, layoutOptions } from '#web/editors/shared/pages/box-photos';
import type { ProjectSession } from '#web/editors/shared/project-session';
import { addPrintsOfEach, isRetro } from '../retro/prints-of-one';
import { mayPlaceNewPhotos } from './new-photos';
import { askForStart } from './start-dialog';

/** Fills the product with the first photos, or offers to add later ones. */
export async function onPhotosAdded(session: ProjectSession, { chosen }: Pick<Arrival, 'chosen'>): Promise<void> {
  if (isProjectNotEmpty(session)) return placeLaterPhotos(session, chosen);
  if (!isRetro(session)) return autoDesign(session);
  const { editor, context } = session;
  const photos = () => session.photos.of(editor.project());
  const start = photos().length && (await askForStart(session, 'retro', editor.project().photos));
  if (!start) return;
  const { isFilled, pageCount } = start;
  const step = {};
  // The dialog has named the price of these prints, so it isn't asked about again.
  if (pageCount)
    editor.change(
      'add_page',
      (project) => {
        const further = pageCount - project.pages.length;
        const longer = withEmptyPages(project, further, context(), layoutOptions(session));
        return withoutBlankPages(longer, context(), pageCount);
      },
      step,
    );
  if (isFilled) await addPrintsOfEach(session, photos(), step);
  session.view.mode.set('overview');
}

async function placeLaterPhotos(session: ProjectSession, chosen: readonly PhotoRecord[]): Promise<void> {
  if (productKind(session.product().preview) === 'INPAGE')
    return canFillEmpty(session) ? autoFillImages(session) : undefined;
  if (!isRetro(session)) return offerLaterPhotos(session, chosen);
  const uses = session.photos.uses();
  const photos = chosen.filter(({ Image }) => !uses.has(Image));
  if (photos.length && (await mayPlaceNewPhotos(session))) await addPrintsOfEach(session, photos);
}

/**
 * Adds the ticked photos. If all photos are ticked and the product is still empty, fills it as the first photos would.
 */
export function addTicked(session: ProjectSession, photos: readonly PhotoRecord[]): void | Promise<void> {
  const isAll = photos.length === session.editor.project().photos.length;
  if (isRetro(session)) return addPrintsOfEach(session, photos);
  return isAll && !isProjectNotEmpty(session) ? onPhotosAdded(session, { chosen: [] }) : placePhotos(session, photos);
}

/** Adds a single photo to the open page. Distributes several photos among the pages with the fewest photos. */
function placePhotos(session: ProjectSession, photos: readonly PhotoRecord[]): void {
  const { view } = session;
  const [photo, more] = photos;
  const open = view.mode() === 'page' && !more && openPlace(session);
  if (open)
    return void dropOnSide(session, { kind: 'image', id: photo!.Image }, { pageId: view.page(), side: open.side });
  addAmong(session, photos);
}
