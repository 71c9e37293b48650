import { roomOn } from '#web/document/layout/side-room';
import type { PhotoRecord } from '#web/document/photo-record';
import { isSoldByPrint, productKind } from '#web/document/product-traits';
import { isMostlyFilled, offerLaterPhotos } from '#web/editors/shared/auto-design/later-photos';
import { openPlace } from '#web/editors/shared/layouts/layout-tools';
import { addAmong, addToSide } from '#web/editors/shared/pages/box-photos';
import { addPrintPages } from '#web/editors/shared/photos/place-photo';
import type { ProjectSession } from '#web/editors/shared/project-session';

/** Adds the photos ticked in the photos panel to the open side, or as prints. */

export function nameOfOpenSide(session: ProjectSession): string {
  if (isSoldByPrint(session.product().preview)) return session.product().shortName;
  const place = openPlace(session);
  const label = place && session.labels()[place.project.pages.indexOf(place.page)];
  return label?.[place!.side] ?? label?.short ?? '';
}

/**
 * Adds photos to the open side. If they don't all fit, distributes them among all pages, or offers more pages for new
 * photos if the book is mostly full.
 */
export function addToOpenSide(session: ProjectSession, photos: readonly PhotoRecord[]): unknown {
  const { preview } = session.product();
  if (isSoldByPrint(preview)) return addPrintPages(session, photos);
  const place = openPlace(session);
  if (!place) return;
  if (photos.length <= Math.max(1, roomOn(place)))
    return addToSide(session, photos, { pageId: place.page.id, side: place.side });
  const areNew = photos.every(({ Image }) => !session.photos.uses().has(Image));
  return areNew && productKind(preview) === 'BOOK' && isMostlyFilled(session)
    ? offerLaterPhotos(session, photos)
    : addAmong(session, photos);
}
