import { canTurn } from '#web/document/layout/fit-to-product';
import type { PhotoRecord } from '#web/document/photo-record';
import { productKind } from '#web/document/product-traits';
import { isFilled } from '#web/document/project';
import { fillImageBySequence, isOpen } from '../auto-design/fill-in-order';
import type { Arrival } from '../editor-kind';
import type { ProjectSession } from '../project-session';
import { addPhoto, addPrintPages, beginPicture } from './place-photo';

/** Begins a wall picture or a card with the first photo that comes, and retro prints with all that come. */
export function beginPages(session: ProjectSession, photos: readonly PhotoRecord[]): void {
  const { editor, kind, product } = session;
  if (productKind(product().preview) === 'RETRO') {
    if (!kind.printsAtOnce) return;
    const uses = session.photos.uses();
    return addPrintPages(
      session,
      photos.filter(({ Image }) => !uses.has(Image)),
    );
  }
  const [photo] = photos;
  const [page, more] = editor.project().pages;
  if (!photo || !page || more || productKind(product().preview) !== 'INPAGE') return;
  if (page.objects.some(isFilled) || hasPlaces(session)) return;
  // A ready-made design keeps its places for photos.
  if (canTurn(product()) && !page.idPageId) beginPicture(session, photo);
  else addPhoto(session, photo);
}

/** Whether a product of one page, such as a mug, has places for several photos, which are all still empty. */
function hasPlaces({ editor, product }: ProjectSession): boolean {
  const [page, more] = editor.project().pages;
  if (!page || more || productKind(product().preview) !== 'INPAGE' || page.objects.some(isFilled)) return false;
  return page.objects.filter(isOpen).length > 1;
}

/** Goes on with photos that have come into the project, once all are there and nothing else is open. */
export async function followArrival(session: ProjectSession, arrival: Arrival): Promise<void> {
  if (hasPlaces(session)) await fillImageBySequence(session);
  await session.kind.photosCame(session, arrival);
}

/** Begins a new project with the photos that it was given before it was opened, as if they came now. */
export async function beginWithGiven(session: ProjectSession): Promise<void> {
  beginPages(session, session.photos.of(session.editor.project()));
  await followArrival(session, { chosen: [] });
}
