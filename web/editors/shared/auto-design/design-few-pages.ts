import { photoOn, photoUses } from '#web/document/changes';
import { chooseCover } from '#web/document/layout/automatic/choosing/choose-cover';
import { chooseFew } from '#web/document/layout/automatic/choosing/choose-few';
import { designFewPages, roomOnPages } from '#web/document/layout/automatic/few-pages';
import { hasNoPhoto, isOwnWork } from '#web/document/pages/own-work';
import type { PhotoRecord } from '#web/document/photo-record';
import { isForWall } from '#web/document/product-rules';
import { isEmptyHolder, isFilled, type Page } from '#web/document/project';
import { isPrinted } from '#web/document/texts/is-printed';
import { occupy } from '../occupy';
import { reportNoRoom } from '../pages/box-photos';
import type { ProjectSession } from '../project-session';
import { DesignMemory } from './design-memory';
import { ensureAnalysed, photosToDesign } from './look-at';

/** Whether a page still awaits photos, or is as the program designed it. */
function isUntouched(session: ProjectSession, page: Page): boolean {
  const { objects } = page;
  if (hasNoPhoto(page))
    return (
      objects.some(isEmptyHolder) || objects.every((each) => each.elementType === 'background' || !isOwnWork(each))
    );
  const { placed } = session.get(DesignMemory);
  const isWritten = objects.some((object) => object.elementType === 'text' && isPrinted(object));
  return !isWritten && objects.every((object) => !photoOn(object) || placed.has(object));
}

/**
 * Lays out the pages of a card, a mug or a wall picture with the project's photos, or with `newPhotos` and the photos
 * that are already on the pages. Pages that the customer has changed stay as they are, unless all of them are changed.
 * New photos then wait in the panel.
 */
export async function layOutFewPages(session: ProjectSession, newPhotos?: readonly PhotoRecord[]): Promise<void> {
  const { editor, layouts, product, wish } = session;
  const project = editor.project();
  const untouched = project.pages.filter((page) => isUntouched(session, page));
  const { uses } = session.photos;
  if (newPhotos && (untouched.every(hasNoPhoto) || newPhotos.every(({ Image }) => uses().has(Image)))) return;
  const changed = project.pages.filter(({ objects }) => objects.some(isFilled));
  const pages = [untouched, changed, project.pages].find(({ length }) => length)!;
  const ids = new Set(pages.map(({ id }) => id));
  const elsewhere = photoUses({ pages: project.pages.filter(({ id }) => !ids.has(id)) });
  const wanted = newPhotos && new Set([...photoUses({ pages }).keys(), ...newPhotos.map(({ Image }) => Image)]);
  const photos = photosToDesign(session).filter(({ Image }) => !elsewhere.has(Image) && (!wanted || wanted.has(Image)));
  const room = roomOnPages(ids, project, product());
  if (!photos.length || !room) return;
  const hasChoice = photos.length > 1 && !wish().order;
  // Photos for wall pictures are always analysed, because the check before ordering warns of blurred ones.
  const isLookedAt = hasChoice || isForWall(product());
  const known = isLookedAt ? await occupy(session, 'designing', () => ensureAnalysed(session, photos)) : new Map();
  if (!known) return;
  const [front] = pages;
  const few =
    photos.length > room ? (hasChoice ? chooseFew(photos, known, room, front!) : photos.slice(0, room)) : photos;
  // The front of a card shows the photo that represents the others best.
  const cover = hasChoice && pages.length > 1 ? chooseCover(few, photos, known, front!)?.photo : undefined;
  const chosen = cover ? [cover, ...few.filter((photo) => photo !== cover)] : few;
  editor.change('auto_design', (before) =>
    designFewPages(before, ids, chosen, product(), layouts(), wish().keepsOrientation),
  );
  const { placed } = session.get(DesignMemory);
  for (const { id, objects } of editor.project().pages)
    if (ids.has(id)) for (const object of objects) placed.add(object);
  if (chosen.length < photos.length) reportNoRoom(session, chosen.length);
}
