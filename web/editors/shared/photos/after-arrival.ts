import { withoutDialogs } from '#web/core/without-dialogs';
import { isAdventCalendar } from '#web/document/advent';
import type { PhotoRecord } from '#web/document/photo-record';
import { isSoldByPrint, productKind } from '#web/document/product-traits';
import { layOutFewPages } from '../auto-design/design-few-pages';
import { fillImageBySequence, hasOwnPlaces } from '../auto-design/fill-in-order';
import type { Arrival } from '../editor-kind';
import { hasPhotoPrints } from '../prints/print-photos';
import type { ProjectSession } from '../project-session';
import { addPrintPages } from './place-photo';

/** Makes photo prints of new photos at once, while others may still be uploading. */
export function beginPages(session: ProjectSession, photos: readonly PhotoRecord[]): void {
  if (hasPhotoPrints(session)) void printUnused(session, photos);
}

async function printUnused(session: ProjectSession, photos: readonly PhotoRecord[]): Promise<void> {
  const { kind, product } = session;
  if (!isSoldByPrint(product().preview) || !kind.printsAtOnce) return;
  const uses = session.photos.uses();
  await addPrintPages(
    session,
    photos.filter(({ Image }) => !uses.has(Image)),
  );
}

/**
 * Continues after photos were added, once all of them are there and no dialog is open. Products of few pages are laid
 * out for the photos, also for those that are added later.
 */
export async function followArrival(session: ProjectSession, arrival: Arrival): Promise<void> {
  // Retro prints come in packs, so the customer is asked once for all photos.
  if (!hasPhotoPrints(session)) await printUnused(session, arrival.chosen);
  // Advent calendars aren't laid out here, because the customer first fills the front and then the doors.
  if (productKind(session.product().preview) === 'INPAGE' && !isAdventCalendar(session.product())) {
    if (!session.photos.uses().size) await fillImageBySequence(session);
    else if (!hasOwnPlaces(session)) await layOutFewPages(session, arrival.chosen);
  }
  // Further photos may arrive while the customer is being asked about the first ones.
  await withoutDialogs(session.modals);
  await session.kind.onPhotosAdded(session, arrival);
}

/** Starts a new project with the photos that it was given before it was opened, as if they had just been added. */
export async function beginWithGiven(session: ProjectSession): Promise<void> {
  await printUnused(session, session.photos.of(session.editor.project()));
  await followArrival(session, { chosen: [] });
}
