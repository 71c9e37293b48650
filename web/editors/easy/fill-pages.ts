/*
 * Gets the customer's remaining photos onto pages and removes the empty holders beside them. An
 * empty project is designed as a whole; one that already has content keeps it and takes the photos
 * in among its pages, after its front cover has been given a photo if it needs one. Both fillPages
 * and closeGaps finish existing projects through withoutGaps, which works on project values and
 * leaves it to its callers to record the change in the editor.
 */
import { withPage } from '#web/document/changes';
import { addWithAutoLayout, layOutSide } from '#web/document/layout/add-photos';
import { chooseCover } from '#web/document/layout/automatic/choosing/choose-cover';
import { knownAbout } from '#web/document/layout/automatic/choosing/choose-photos';
import { frontOf } from '#web/document/layout/automatic/design-book';
import { addAmongPages } from '#web/document/layout/automatic/later/among-pages';
import type { Moving } from '#web/document/layout/move-photos';
import { contentOf, isFinished, type Place } from '#web/document/layout/page-side';
import { sidesOf } from '#web/document/layout/sides';
import type { PhotoRecord } from '#web/document/photo-record';
import { hasCover, pricedPages } from '#web/document/product-rules';
import { isSoldByPrint, productKind } from '#web/document/product-traits';
import type { Project } from '#web/document/project';
import { bookOf, calendarDesign, isProjectNotEmpty, layOutBook } from '#web/editors/shared/auto-design/auto-design';
import { fillImageBySequence } from '#web/editors/shared/auto-design/fill-in-order';
import { layoutOptions, reportNoRoom } from '#web/editors/shared/pages/box-photos';
import { addPrintPages } from '#web/editors/shared/photos/place-photo';
import { mayCostMore } from '#web/editors/shared/project-price';
import type { ProjectSession } from '#web/editors/shared/project-session';

/** Returns the photos of the project that aren't on any page yet, in the customer's order. */
export const unplacedPhotos = ({ editor, photos }: ProjectSession): readonly PhotoRecord[] =>
  photos.of(editor.project()).filter(({ Image }) => !photos.uses().has(Image));

/**
 * Places all remaining photos. Adds pages to a book only if the photos don't fit otherwise, and asks before they cost
 * more. Returns whether the customer agreed.
 */
export async function fillPages(session: ProjectSession): Promise<boolean> {
  const { editor, product } = session;
  // Taken before anything changes, because the number of placed photos is worked out from it at
  // the end.
  const left = unplacedPhotos(session);
  if (!left.length) return true;
  if (isSoldByPrint(product().preview)) return addPrintPages(session, left);
  if (!isProjectNotEmpty(session)) return design(session);
  const way = layoutOptions(session);
  // Sorting makes a copy, so `left` stays in the customer's order for the choice of the cover.
  const inTime = left.toSorted((a, b) => a.imageDate.localeCompare(b.imageDate));
  // The order matters: the front is filled first, then the photos join the pages, and gaps are
  // closed last because adding photos can leave holders empty. The cover photo is still in
  // `inTime`, so it gets a place inside as well.
  editor.change('add_image', (project) =>
    withoutGaps(addAmongPages(withFront(project, left, way), inTime, way, project.pages[0]!.id), way),
  );
  // Counts again after the change: with 12 photos before and 3 still unplaced, 9 are reported as
  // placed. The result is true even then, as the customer has refused nothing.
  const stillLeft = unplacedPhotos(session).length;
  if (stillLeft) reportNoRoom(session, left.length - stillLeft);
  return true;
}

/**
 * Designs a project without content by its kind of product. Only a book can return false, either
 * because there is no design or because the customer declines the price; both are settled before
 * layOutBook touches the project.
 */
async function design(session: ProjectSession): Promise<boolean> {
  const { preview } = session.product();
  if (productKind(preview) === 'BOOK') {
    const design = await bookOf(session, { pageCount: session.pageCount() });
    if (!design || !(await mayCostMore(session, pricedPages(design.pageCount, preview)))) return false;
    layOutBook(session, design, Math.random);
  } else if (productKind(preview) === 'CALENDAR') await calendarDesign(session);
  else await fillImageBySequence(session);
  return true;
}

/** Lays out again each side that has fewer photos than holders, because empty holders would be printed blank. */
export function closeGaps(session: ProjectSession): void {
  const { editor } = session;
  const closed = withoutGaps(editor.project(), layoutOptions(session));
  // withoutGaps returns the very same project if no side had a gap, so comparing identity avoids
  // recording an empty change.
  if (closed !== editor.project()) editor.change('layout_change', () => closed);
}

/**
 * Goes through the sides one after another, each starting from the result of the one before.
 */
function withoutGaps(project: Project, way: Moving): Project {
  const places = project.pages.flatMap((page) =>
    sidesOf(project, page, way.product).map((side) => ({ id: page.id, side })),
  );
  return places.reduce((next, { id, side }) => {
    // The page is looked up again by its id, because laying out the left side has already replaced
    // it when the right side follows. Using the old page would undo that.
    const page = next.pages.find((each) => each.id === id)!;
    const place: Place = { project: next, page, side, product: way.product };
    const { photos, emptyHolders } = contentOf(place);
    // Two photos in four holders are laid out again. A side with no photos at all keeps its
    // holders, and so does a full one.
    return photos.length && emptyHolders.length ? withPage(next, id, () => layOutSide(place, way)) : next;
  }, project);
}

/** Puts the best photo on a front cover that has none. The photo also stays on its page. */
function withFront(project: Project, photos: readonly PhotoRecord[], way: Moving): Project {
  const [front] = project.pages;
  if (!front || !hasCover(way.product.preview)) return project;
  // The last side of the cover page is taken as its front.
  const side = sidesOf(project, front, way.product).at(-1) ?? 'left';
  const place: Place = { project, page: front, side, product: way.product };
  // A front that has a photo or counts as finished is left as it is.
  if (contentOf(place).photos.length || isFinished(place)) return project;
  const cover = chooseCover(photos, photos, knownAbout(photos), frontOf(project, way.product));
  return cover ? withPage(project, front.id, () => addWithAutoLayout(place, [cover.photo], way)) : project;
}
