import type { PhotoRecord } from '#web/document/photo-record';
import { isSoldByPrint } from '#web/document/product-traits';
import { openPlace } from '#web/editors/shared/layouts/layout-tools';
import { addToSide } from '#web/editors/shared/pages/box-photos';
import { addPrintPages } from '#web/editors/shared/photos/place-photo';
import type { ProjectSession } from '#web/editors/shared/project-session';
import { hasPhotoPrints, printPhotos } from './print-pages';

/** Where the photos go that are ticked: the half of the spread that is worked on, or the prints. */

export function nameOfOpenSide(session: ProjectSession): string {
  if (isSoldByPrint(session.product().preview)) return session.product().shortName;
  const place = openPlace(session);
  const label = place && session.labels()[place.project.pages.indexOf(place.page)];
  return label?.[place!.side] ?? label?.short ?? '';
}

export function addToOpenSide(session: ProjectSession, photos: readonly PhotoRecord[]): void {
  if (hasPhotoPrints(session)) return printPhotos(session, photos);
  if (isSoldByPrint(session.product().preview)) return addPrintPages(session, photos);
  const place = openPlace(session);
  if (place) addToSide(session, photos, { pageId: place.page.id, side: place.side });
}
