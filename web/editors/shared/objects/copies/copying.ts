/*
 * Copies page objects by way of the clipboard, directly beside their originals, or onto other
 * pages. In each case `copyOf` makes the new objects, `takeCopies` decides what the page accepts,
 * and the result goes into the project as one change. `paste` and `duplicateSelected` share
 * `pasteCopies` and differ in how they count repeated pastes, which sets the offset of the copies.
 * Pages are compared by identity to tell whether anything was accepted.
 */
import { mapPages, withPage } from '#web/document/changes';
import { onHalf } from '#web/document/designs/dress-alike';
import { withKeptGrounds } from '#web/document/designs/grounds';
import { toFacingPage } from '#web/document/layout/facing-page';
import { isOnSide, liesAcross, type PageSide, sidesOf } from '#web/document/layout/sides';
import { boundsOf } from '#web/document/placement/bounds';
import { overlapOf } from '#web/document/placement/push-neighbours';
import { photoOf } from '#web/document/prints/prints';
import { isSoldByPrint } from '#web/document/product-traits';
import {
  isFilled,
  isLocked,
  type Page,
  type PageObject,
  type Point,
  POINT,
  type Project,
  SPINE_TEXT,
} from '#web/document/project';
import { textRoleOf } from '#web/document/texts/text-roles';
import { changePages } from '../../pages/asked-changes';
import { partsOf } from '../../pages/page-selection';
import { bringPhotos, photosOf } from '../../photos/bring-photos';
import { bringToPrint } from '../../photos/put-on-page';
import type { ProjectSession } from '../../project-session';
import { selectedObjects } from '../rights';
import type { Copied } from './clipboard';
import { copyOf } from './copy-of';
import { isDesign, type Taken, takeCopies } from './take-copies';

/**
 * `copyOf` gives each copy a new name, so a copied spine text would lose the name by which other
 * code recognises it.
 */
export const canCopy = ({ elementType, name }: PageObject): boolean =>
  elementType !== 'calendar-grid' && name !== SPINE_TEXT;

function copiedOf(session: ProjectSession): Copied | undefined {
  const { editor } = session;
  editor.settle();
  const page = editor.page();
  const chosen = new Set(selectedObjects(session).filter(canCopy));
  if (!page || !chosen.size) return undefined;
  // Filters the page's objects instead of using the selection, so that the copies keep the order
  // of the page and not the order in which they were selected. The match is by identity, which is
  // why the editor is settled before both are read.
  const objects = page.objects.filter((object) => chosen.has(object));
  return { objects, photos: photosOf(session, objects), pageId: page.id, times: 0 };
}

/**
 * If nothing in the selection can be copied, the clipboard keeps what it had.
 */
export function copySelected(session: ProjectSession): void {
  const copied = copiedOf(session);
  if (copied) session.clipboard.copy(copied);
}

/** Offset of a copy on the same page as its original. Each further copy is moved by this distance again. */
const ASIDE = 5 * POINT;

/**
 * `copyOf` ignores the offset for backgrounds and overlays, so a duplicate of one couldn't lie
 * beside its original.
 */
export const canDuplicate = (object: PageObject): boolean => canCopy(object) && !isDesign(object);

/** Puts copies of the selected objects beside them, without changing the clipboard. */
export async function duplicateSelected(session: ProjectSession): Promise<void> {
  const copied = copiedOf(session);
  // One step aside is enough here even when repeated, because `pasteCopies` selects the new copies
  // and the next call starts from those.
  if (copied) await pasteCopies(session, { ...copied, times: 1 });
}

/** Copies the selected objects to all other pages, or to those that the customer has picked, also of the open spread. */
export async function copyToPages(session: ProjectSession, which: 'all' | 'selected'): Promise<void> {
  const { editor, toasts } = session;
  editor.settle();
  const selected = selectedObjects(session);
  const objects = editor.page()!.objects.filter((object) => selected.includes(object) && canCopy(object));
  if (!objects.length) return;
  const parts = partsOf(session, which);
  let refusal: Taken['refusal'];
  const copied = (project: Project) =>
    mapPages(project, (each) => {
      const part = parts.find(({ pageId }) => pageId === each.id);
      const copies = part ? copiesFor(session, objects, each, part.side) : [];
      if (!copies.length) return each;
      const taken = takeCopies(session, each, copies);
      // Keeps the first refusal only, so that many refusing pages lead to a single message.
      refusal ??= taken.refusal;
      return withKeptGrounds(taken.page, { project, page: each, product: session.product() });
    });
  const before = editor.project();
  const isMade = await changePages(session, 'object_copied', copied);
  // The message appears only if no page took anything: the editor then still holds the very same
  // project object. If some pages took their copies, the refusals of others go unmentioned.
  if (isMade && refusal && editor.project() === before) toasts.info(refusal.text, refusal.values);
}

/**
 * The copies for a page, or for one side of a spread. If the objects lie on one side, each wanted side gets them in the
 * same place. If they lie on both, they keep their sides.
 */
function copiesFor(
  session: ProjectSession,
  objects: readonly PageObject[],
  page: Page,
  wanted?: PageSide,
): readonly PageObject[] {
  const { editor, product, view } = session;
  const isOpen = page.id === view.page();
  // A function, because every call creates new ids. Two sides of a spread must not share the same
  // copies.
  const copies = () => objects.map((object) => copyOf(session, object, page, { x: 0, y: 0 }));
  const there = copies();
  const isAcross = (object: PageObject) => liesAcross(boundsOf(object), page);
  // The side on which all copies lie, judged on the new page. It is undefined as soon as one
  // crosses the fold or two lie on different sides.
  const home = (['left', 'right'] as const).find((side) =>
    there.every((copy) => !isAcross(copy) && isOnSide(copy, page, side, product())),
  );
  if (page.kind === 'spread' && home) {
    const sides = wanted ? [wanted] : sidesOf(editor.project(), page, product());
    // Without a wanted side, both printed sides get a set. With objects on the left, another
    // spread gets them on the left and moved over to the right, while the open spread gets only
    // the right set, since the originals are already on its left.
    return sides
      .filter((side) => !isOpen || side !== home)
      .flatMap((side) => copies().map((copy) => (side === home ? copy : toFacingPage(copy, page, side, product()))));
  }
  // Objects that keep their places would land exactly on their originals here.
  if (isOpen) return [];
  if (!wanted) return there;
  // A photo or other object across the fold is kept whole even if one side is wanted. Everything
  // else is reduced to that side, and what has no part on it is dropped.
  return there.flatMap((copy) =>
    isAcross(copy) && !isDesign(copy) ? copy : (onHalf(copy, page, wanted, product()) ?? []),
  );
}

/**
 * Pastes the copied objects onto the open page, where the customer clicked or else at their original place. Returns
 * whether they were pasted.
 */
export async function paste(session: ProjectSession, at?: Point): Promise<boolean> {
  const { clipboard, view } = session;
  const copied = clipboard.copied();
  if (!copied) return false;
  // On the page of the originals, the first paste is moved by one step and the second by two. On
  // another page the count stays as it is, and `pasteCopies` uses no offset.
  const times = copied.pageId === view.page() ? copied.times + 1 : copied.times;
  const isPasted = await pasteCopies(session, { ...copied, times }, at);
  // A paste that failed or was partly refused isn't counted, so the next attempt uses the same
  // offset.
  if (isPasted) clipboard.copied.set({ ...copied, times });
  return isPasted;
}

async function pasteCopies(session: ProjectSession, copied: Copied, at?: Point): Promise<boolean> {
  const { editor, kind, product, toasts } = session;
  const page = editor.page();
  if (!page) return false;
  editor.settle();
  const aside = copied.pageId === page.id ? copied.times * ASIDE : 0;
  // The point of the whole group that goes to the click: its centre or its top left corner. For
  // objects from 2 to 6 and from 10 to 12, a click at 20 moves all by 20 - 7 = 13 around the
  // centre, or by 20 - 2 = 18 from the corner, so their arrangement is kept.
  const held = (start: 'left' | 'top', length: 'width' | 'height') => {
    const first = Math.min(...copied.objects.map((object) => object[start]));
    const last = Math.max(...copied.objects.map((object) => object[start] + object[length]));
    return kind.pastesAround ? (first + last) / 2 : first;
  };
  const way = at ? { x: at.x - held('left', 'width'), y: at.y - held('top', 'height') } : { x: aside, y: aside };
  const copies = copied.objects.map((object) => copyOf(session, object, page, way));
  // One such copy stops the whole paste, and only headings and footers are explained to the
  // customer.
  const hidden = copies.find((copy) => coversSameKind(session, copy, page));
  if (hidden) {
    const role = hidden.elementType === 'text' && textRoleOf(hidden);
    if (role === 'heading' || role === 'footer') toasts.info(`toaster.${role}_text_already_added`);
    return false;
  }
  const copiedPhoto = copies.find(isFilled);
  const photo = copied.photos.find(({ Image }) => Image === copiedPhoto?.currentImageName);
  const there = photoOf(page);
  // On a print that already shows a photo, the copied photo is handed to that holder and the
  // copies are discarded. The result is false, so `paste` doesn't count it. An empty print takes
  // the normal way below.
  if (photo && isSoldByPrint(product().preview) && there?.currentImageName) {
    bringPhotos(session, copied.photos);
    await bringToPrint(session, photo, there);
    return false;
  }
  const { page: taken, refusal } = takeCopies(session, page, copies);
  if (refusal) toasts.info(refusal.text, refusal.values);
  // The same page object means that nothing was accepted, so neither photos nor a change are added
  // to the project.
  if (taken === page) return false;
  bringPhotos(session, copied.photos);
  editor.change('object_copied', (project) => withPage(project, page.id, () => taken));
  const ids = new Set(copies.map(({ elementId }) => elementId));
  // Reads the ids back from the page, because a copy that wasn't taken over must not be selected.
  editor.selection.set(taken.objects.flatMap(({ elementId }) => (ids.has(elementId) ? elementId : [])));
  return !refusal;
}

/**
 * Whether a copied text would cover another one of its kind for good, because the editor doesn't let texts be moved.
 */
const coversSameKind = ({ editor }: ProjectSession, copy: PageObject, { objects }: Page): boolean =>
  copy.elementType === 'text' &&
  !isLocked(copy) &&
  !editor.handling(copy).move &&
  objects.some(
    (there) => there.elementType === 'text' && there.textType === copy.textType && !!overlapOf(copy, boundsOf(there)),
  );
