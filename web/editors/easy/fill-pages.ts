import { withPage } from '#web/document/changes';
import { addWithAutoLayout, layOutSide } from '#web/document/layout/add-photos';
import { chooseCover } from '#web/document/layout/automatic/choosing/choose-cover';
import { knownAbout } from '#web/document/layout/automatic/choosing/choose-photos';
import { frontOf } from '#web/document/layout/automatic/design-book';
import { addAmongPages } from '#web/document/layout/automatic/later/among-pages';
import type { Moving } from '#web/document/layout/move-photos';
import { contentOf, type Place } from '#web/document/layout/page-side';
import { sidesOf } from '#web/document/layout/sides';
import type { PhotoRecord } from '#web/document/photo-record';
import { hasCover } from '#web/document/product-rules';
import { isSoldByPrint, productKind } from '#web/document/product-traits';
import type { Project } from '#web/document/project';
import { bookOf, calendarDesign, isProjectNotEmpty, layOutBook } from '#web/editors/shared/auto-design/auto-design';
import { fillImageBySequence } from '#web/editors/shared/auto-design/fill-in-order';
import { layoutOptions, reportNoRoom } from '#web/editors/shared/pages/box-photos';
import { addPrintPages } from '#web/editors/shared/photos/place-photo';
import { priceWithPages } from '#web/editors/shared/project-price';
import type { ProjectSession } from '#web/editors/shared/project-session';

/** Returns the photos of the project that aren't on any page yet, in the customer's order. */
export const unplacedPhotos = ({ editor, photos }: ProjectSession): readonly PhotoRecord[] =>
  photos.of(editor.project()).filter(({ Image }) => !photos.uses().has(Image));

/**
 * Places all remaining photos without asking. Adds pages to a book only if the photos don't fit otherwise, and tells
 * the customer the new price.
 */
export async function fillPages(session: ProjectSession): Promise<void> {
  const { pageCount, prices, toasts } = session;
  const before = pageCount();
  const left = unplacedPhotos(session);
  const isBegun = isProjectNotEmpty(session);
  await placeAll(session, left);
  const stillLeft = unplacedPhotos(session).length;
  if (isBegun && stillLeft) reportNoRoom(session, left.length - stillLeft);
  const count = pageCount();
  if (count <= before) return;
  void priceWithPages(session, count).then((price) => {
    if (price !== undefined)
      toasts.info('easy.grown', { value1: session.toldPages(), value2: prices.formatPrice(price) });
  });
}

async function placeAll(session: ProjectSession, left: readonly PhotoRecord[]): Promise<void> {
  const { editor, product } = session;
  if (!left.length) return;
  editor.settle();
  if (isSoldByPrint(product().preview)) await addPrintPages(session, left);
  else if (isProjectNotEmpty(session))
    editor.change('add_image', (project) => {
      const way = layoutOptions(session);
      const inTime = left.toSorted((a, b) => a.imageDate.localeCompare(b.imageDate));
      return withoutGaps(addAmongPages(withFront(project, left, way), inTime, way, project.pages[0]!.id), way);
    });
  else if (productKind(product().preview) === 'BOOK') {
    // Keeps the page count, because more pages would cost more than the customer expects.
    const design = await bookOf(session, { pageCount: session.pageCount() });
    if (design) layOutBook(session, design, Math.random);
  } else if (productKind(product().preview) === 'CALENDAR') await calendarDesign(session);
  else await fillImageBySequence(session);
}

/** Lays out again each side that has fewer photos than holders, because empty holders would be printed blank. */
export function closeGaps(session: ProjectSession): void {
  const { editor } = session;
  const closed = withoutGaps(editor.project(), layoutOptions(session));
  if (closed !== editor.project()) editor.change('layout_change', () => closed);
}

function withoutGaps(project: Project, way: Moving): Project {
  const places = project.pages.flatMap((page) =>
    sidesOf(project, page, way.product).map((side) => ({ id: page.id, side })),
  );
  return places.reduce((next, { id, side }) => {
    const page = next.pages.find((each) => each.id === id)!;
    const place: Place = { project: next, page, side, product: way.product };
    const { photos, emptyHolders } = contentOf(place);
    return photos.length && emptyHolders.length ? withPage(next, id, () => layOutSide(place, way)) : next;
  }, project);
}

/** Puts the best photo on a front cover that has none. The photo also stays on its page. */
function withFront(project: Project, photos: readonly PhotoRecord[], way: Moving): Project {
  const [front] = project.pages;
  if (!front || !hasCover(way.product.preview)) return project;
  const side = sidesOf(project, front, way.product).at(-1) ?? 'left';
  const place: Place = { project, page: front, side, product: way.product };
  if (contentOf(place).photos.length) return project;
  const cover = chooseCover(photos, photos, knownAbout(photos), frontOf(project, way.product));
  return cover ? withPage(project, front.id, () => addWithAutoLayout(place, [cover.photo], way)) : project;
}
