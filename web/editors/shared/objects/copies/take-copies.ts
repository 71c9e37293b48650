import { onHalf } from '#web/document/designs/dress-alike';
import { layGround, type PageGround } from '#web/document/designs/grounds';
import { addWithAutoLayout, chooseHolder } from '#web/document/layout/add-photos';
import { putInto } from '#web/document/layout/fill-slots';
import { mostOnSide, roomOn } from '#web/document/layout/side-room';
import { sideFor, sidesOf } from '#web/document/layout/sides';
import { isSoldByPrint } from '#web/document/product-traits';
import {
  isContentLocked,
  isEmptyHolder,
  isFilled,
  type Page,
  type PageObject,
  type Photo,
} from '#web/document/project';
import { layoutOptions } from '../../pages/box-photos';
import { halfAt } from '../../photos/placing';
import type { ProjectSession } from '../../project-session';
import { hasFixedDesign, mayAdd } from '../rights';

/** The page with the copies that it accepts, and the reason why it refuses the others. */
export interface Taken {
  readonly page: Page;
  readonly refusal?: { readonly text: string; readonly values?: { readonly value1: number } };
}

export const isDesign = (object: PageObject): object is PageGround =>
  object.elementType === 'background' || object.elementType === 'overlay';

/** Puts copies on a page. The page only accepts what could also be added in any other way. */
export function takeCopies(session: ProjectSession, page: Page, copies: readonly PageObject[]): Taken {
  const allowed = copies.filter(({ elementType }) => mayAdd(session, elementType));
  const photos = allowed.filter(isFilled);
  const others = allowed.filter((object) => !isFilled(object));
  if (hasFixedDesign(session, page)) {
    const filled = photos.reduce(fillPlace, page);
    return { page: filled, refusal: filled === page ? { text: 'toaster.toast_design_used_on_page' } : undefined };
  }
  if (!photos.length) return { page: layCopies(session, page, others) };
  if (page.takesNoPhotos)
    return { page: layCopies(session, page, others), refusal: { text: 'toaster.design_page_locked' } };
  const { editor, kind } = session;
  const [project, product] = [editor.project(), session.product()];
  // Only where all photos get their places from layouts, copies of photos are laid out together with the others.
  if (!kind.alwaysLaysOut && !isSoldByPrint(product.preview)) return { page: layCopies(session, page, allowed) };
  let refusal: Taken['refusal'];
  const laidOut = photos.reduce((each, photo) => {
    const half = halfAt(each, photo.left + photo.width / 2);
    const place = { project, product, page: each, side: sideFor(project, each, product, half) };
    if (roomOn(place)) return addWithAutoLayout(place, [photo], layoutOptions(session));
    refusal = { text: 'lite.editor_storyboard.msg_max_photos', values: { value1: mostOnSide(place) } };
    return each;
  }, page);
  return { page: layCopies(session, laidOut, others), refusal };
}

/** A ready-made design only accepts photos in its empty holders. */
function fillPlace(page: Page, photo: Photo): Page {
  const empty = page.objects.filter((object) => isEmptyHolder(object) && !isContentLocked(object)) as Photo[];
  const place = chooseHolder(empty, photo, true);
  if (!place) return page;
  return { ...page, objects: page.objects.map((object) => (object === place ? putInto(place, photo) : object)) };
}

/**
 * Puts copies on a page exactly as they are. A pasted background or overlay replaces the one in the same place, and is
 * left out on a side that isn't printed.
 */
export function layCopies({ editor, product }: ProjectSession, page: Page, copies: readonly PageObject[]): Page {
  if (!copies.length) return page;
  const sides = page.kind === 'spread' ? sidesOf(editor.project(), page, product()) : [];
  const [side] = sides.length === 1 ? sides : [];
  const printed = copies.flatMap((copy) =>
    side && isDesign(copy) ? (onHalf(copy, page, side, product()) ?? []) : copy,
  );
  const laid = printed.filter(isDesign).reduce(layGround, page);
  return { ...laid, objects: [...laid.objects, ...printed.filter((copy) => !isDesign(copy))] };
}
