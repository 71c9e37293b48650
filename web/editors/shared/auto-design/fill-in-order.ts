import { isAdventCalendar } from '#web/document/advent';
import { mapObjects, photoUses } from '#web/document/changes';
import { holdersOfDesign } from '#web/document/layout/add-photos';
import { chooseFew } from '#web/document/layout/automatic/choosing/choose-few';
import { matchPhotos, putInto } from '#web/document/layout/fill-slots';
import { contentOf } from '#web/document/layout/page-side';
import { sortImageObjects } from '#web/document/layout/reading-order';
import { photoSize } from '#web/document/photo-record';
import {
  isContentLocked,
  isEmptyHolder,
  isFilled,
  isLockedByCustomer,
  type PageObject,
  type Photo,
  type Project,
} from '#web/document/project';
import { occupy } from '../occupy';
import { reportNoRoom } from '../pages/box-photos';
import type { ProjectSession } from '../project-session';
import { layOutFewPages } from './design-few-pages';
import { DesignMemory } from './design-memory';
import { ensureAnalysed, photosToDesign } from './look-at';

/** Whether the holders are fixed by the product, a template, or a layout that the customer has chosen. */
export function hasOwnPlaces({ editor, product }: ProjectSession): boolean {
  const project = editor.project();
  return (
    isAdventCalendar(product()) ||
    project.pages.some((page) => {
      const place = { project, page, product: product(), side: 'left' } as const;
      return holdersOfDesign(place).length > 0 || contentOf(place).emptyHolders.length > 1;
    })
  );
}

/**
 * Designs a product of few pages with all its photos: in its own holders if they are fixed, or else in suitable
 * layouts.
 */
export const fillImageBySequence = (session: ProjectSession): Promise<void> =>
  hasOwnPlaces(session) ? fillPlaces(session) : layOutFewPages(session);

/**
 * Fills the holders with the project's photos, page by page and in reading order. Holders that the customer has filled
 * keep their photos, such as the front of an advent calendar. If there are more photos than holders, the program
 * chooses, unless the customer has ordered the photos.
 */
async function fillPlaces(session: ProjectSession): Promise<void> {
  const { editor, product, wish } = session;
  const memory = session.get(DesignMemory);
  const all = editor.project().pages.flatMap(({ objects }) => sortImageObjects(objects.filter(isPlace)));
  const isFree = ({ currentImageName: image }: Photo) => !image || memory.proposed.has(image);
  const holders = all.some(isFree) ? all.filter(isFree) : all;
  const taken = new Set(all.flatMap((holder) => (holders.includes(holder) ? [] : holder.currentImageName!)));
  const photos = photosToDesign(session).filter(({ Image }) => !taken.has(Image));
  const [first] = holders;
  // A first page with a single photo, such as the front of an advent calendar, represents all other photos.
  const places = editor.project().pages.map(({ objects }) => objects.filter(isPlace));
  const hasFront = places.length > 1 && places[0]!.length === 1 && places[0]![0] === first;
  const hasChoice = first && !wish().order && photos.length > (hasFront ? 1 : holders.length);
  const known = hasChoice ? await occupy(session, 'designing', () => ensureAnalysed(session, photos)) : new Map();
  if (!known) return;
  const left = [...(hasChoice ? chooseFew(photos, known, holders.length, first) : photos)];
  // If there are only as many photos as doors, the photo on the front is repeated behind the last door, which would
  // otherwise be empty.
  if (hasFront && isAdventCalendar(product()) && left.length === holders.length - 1) left.push(left[0]!);
  const filled = new Map(holders.slice(0, left.length).map(({ elementId }, index) => [elementId, left[index]!]));
  editor.change('auto_design', (project) =>
    mapObjects(project, (object) => {
      const photo = filled.get(object.elementId);
      return photo && isPlace(object) ? putInto(object, photo) : object;
    }),
  );
  memory.proposed = new Set([...filled.values()].map(({ Image }) => Image));
  if (photos.length > holders.length) reportNoRoom(session, holders.length);
}

/** Whether a holder can be filled. Photos that belong to a design or are locked stay. */
const isPlace = (object: PageObject): object is Photo =>
  object.elementType === 'image' && !isContentLocked(object) && !(isFilled(object) && isLockedByCustomer(object));
export const isOpen = (object: PageObject): object is Photo => isEmptyHolder(object) && !isContentLocked(object);

/** The project's photos that aren't on any page yet. */
const unused = (session: ProjectSession) => {
  const uses = photoUses(session.editor.project());
  return photosToDesign(session).filter(({ Image }) => !uses.has(Image));
};

/**
 * Fills the holders that `before` didn't have with photos that aren't on any page yet. Upright photos go into upright
 * holders.
 */
export function withNewPlacesFilled(project: Project, before: Project, session: ProjectSession): Project {
  const known = new Set(before.pages.flatMap(({ objects }) => objects.map(({ elementId }) => elementId)));
  const places = project.pages.flatMap(({ objects }) =>
    sortImageObjects(objects.filter(isOpen)).filter(({ elementId }) => !known.has(elementId)),
  );
  const uses = photoUses(project);
  const left = photosToDesign(session, project).filter(({ Image }) => !uses.has(Image));
  const chosen = matchPhotos(places, left.map(photoSize));
  const filled = new Map(places.map(({ elementId }, index) => [elementId, left[chosen[index] ?? -1]]));
  return mapObjects(project, (object) => {
    const photo = filled.get(object.elementId);
    return photo && isOpen(object) ? putInto(object, photo) : object;
  });
}

export const canFillEmpty = (session: ProjectSession): boolean =>
  unused(session).length > 0 && session.editor.project().pages.some(({ objects }) => objects.some(isOpen));

/** Fills the empty holders with unused photos. Everything else stays as it is. */
export async function autoFillImages(session: ProjectSession): Promise<void> {
  const { editor, ask } = session;
  const answer = await ask({
    title: 'project_auto_fill.images_title',
    buttons: [
      { answer: 'no', text: 'project_auto_fill.cancel_btn' },
      { answer: 'fill', text: 'project_auto_fill.yes_btn' },
    ],
  });
  if (answer !== 'fill') return;
  editor.settle();
  const left = unused(session);
  editor.change('auto_design', (project) =>
    mapObjects(project, (object) => (isOpen(object) && left.length ? putInto(object, left.shift()!) : object)),
  );
}
