import { roomOn } from '#web/document/layout/side-room';
import type { PhotoRecord } from '#web/document/photo-record';
import { isSoldByPrint, productKind } from '#web/document/product-traits';
import { isMostlyFilled, offerLaterPhotos } from '#web/editors/shared/auto-design/later-photos';
import { openPlace } from '#web/editors/shared/layouts/layout-tools';
import { addAmong, addToSide } from '#web/editors/shared/pages/box-photos';
import { addPrintPages } from '#web/editors/shared/photos/place-photo';
import type { ProjectSession } from '#web/editors/shared/project-session';

/** Where the photos go that are ticked: the half of the spread that is worked on, or the prints. */

export function nameOfOpenSide(session: ProjectSession): string {
  if (isSoldByPrint(session.product().preview)) return session.product().shortName;
  const place = openPlace(session);
  const label = place && session.labels()[place.project.pages.indexOf(place.page)];
  return label?.[place!.side] ?? label?.short ?? '';
}

/** What is more than the open side takes is meant for all pages: a full book gets further ones, as for new photos. */
export function addToOpenSide(session: ProjectSession, photos: readonly PhotoRecord[]): void | Promise<void> {
  const { preview } = session.product();
  if (isSoldByPrint(preview)) return addPrintPages(session, photos);
  const place = openPlace(session);
  if (!place) return;
  if (photos.length <= Math.max(1, roomOn(place)))
    return addToSide(session, photos, { pageId: place.page.id, side: place.side });
  return productKind(preview) === 'BOOK' && isMostlyFilled(session)
    ? offerLaterPhotos(session, photos)
    : addAmong(session, photos);
}
