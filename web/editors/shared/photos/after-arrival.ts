import { isAdventCalendar } from '#web/document/advent';
import type { PhotoRecord } from '#web/document/photo-record';
import { isSoldByPrint, productKind } from '#web/document/product-traits';
import { layOutFewPages } from '../auto-design/design-few-pages';
import { fillImageBySequence, hasOwnPlaces } from '../auto-design/fill-in-order';
import type { Arrival } from '../editor-kind';
import type { ProjectSession } from '../project-session';
import { addPrintPages } from './place-photo';

/** Begins prints with all photos that come, while others may still be on their way. */
export function beginPages(session: ProjectSession, photos: readonly PhotoRecord[]): void {
  const { kind, product } = session;
  if (!isSoldByPrint(product().preview) || !kind.printsAtOnce) return;
  const uses = session.photos.uses();
  addPrintPages(
    session,
    photos.filter(({ Image }) => !uses.has(Image)),
  );
}

/**
 * Goes on with photos that have come into the project, once all are there and nothing else is open. A product of few pages is
 * laid out for them, also for later ones.
 */
export async function followArrival(session: ProjectSession, arrival: Arrival): Promise<void> {
  // An advent calendar gets its front first, and then its doors.
  if (productKind(session.product().preview) === 'INPAGE' && !isAdventCalendar(session.product())) {
    if (!session.photos.uses().size) await fillImageBySequence(session);
    else if (!hasOwnPlaces(session)) await layOutFewPages(session, arrival.chosen);
  }
  await session.kind.photosCame(session, arrival);
}

/** Begins a new project with the photos that it was given before it was opened, as if they came now. */
export async function beginWithGiven(session: ProjectSession): Promise<void> {
  beginPages(session, session.photos.of(session.editor.project()));
  await followArrival(session, { chosen: [] });
}
