import { textSize } from '#web/canvas/texts/text-layout';
import { withPage } from '#web/document/changes';
import { addWithAutoLayout, besideAcross } from '#web/document/layout/add-photos';
import { changeLayout, type Changed, freeTextSlots, inTextSlot } from '#web/document/layout/change-layout';
import { isLong, type Placeable, seenSize } from '#web/document/layout/fill-slots';
import type { Layout } from '#web/document/layout/layout-index';
import { contentOf, type Place } from '#web/document/layout/page-side';
import { forTexts, isPortrait, searchLayouts } from '#web/document/layout/search';
import { mostOnSide } from '#web/document/layout/side-room';
import { getLayoutType, layoutIdOf, type PageSide, sideFor } from '#web/document/layout/sides';
import { traitsOf } from '#web/document/product-traits';
import {
  isContentLocked,
  isFilled,
  type Photo,
  POINT,
  type Project,
  type Size,
  type Text,
} from '#web/document/project';
import { withScaledFontSize } from '#web/document/texts/text-styles';
import { mixPhotos, withPhotosExchanged } from '../photos/placing';
import type { ProjectSession } from '../project-session';
import { pageWithLayout, rememberLayout } from './former-layouts';

/** The side of the open page to which layouts apply: the chosen one, if it is printed. */
export function openPlace(
  { editor, product, view }: ProjectSession,
  wanted: PageSide = view.side(),
): Place | undefined {
  const [project, page] = [editor.project(), editor.page()];
  return page && { project, product: product(), page, side: sideFor(project, page, product(), wanted) };
}

/**
 * The largest number of holders that a side's layout may have. Editors that always lay out pages don't offer more than
 * the side can take.
 */
export const mostPlaces = ({ kind }: ProjectSession, place: Place): number =>
  kind.alwaysLaysOut ? Math.max(mostOnSide(place), contentOf(place).photos.length) : Infinity;

/** Which photos a layout shows uncropped: panoramas, except on single pages, which they fill. */
export const wholeIn = ({ page }: Place): ((photo: Size) => boolean) | undefined =>
  page.kind === 'page' ? undefined : isLong;

/**
 * Applies another layout to the open side. Its photos move into the new holders. Layouts with too few holders are
 * refused.
 */
export function applyLayout(session: ProjectSession, layout: Layout, wanted?: PageSide, group?: object): void {
  const { editor, kind, toasts } = session;
  editor.settle();
  const open = openPlace(session, layout.isAcross ? 'left' : wanted);
  if (!open) return toasts.info('toaster.select_canvas');
  // A photo across the fold would lie under a new layout of the right page.
  const way = { layouts: session.layouts(), random: Math.random, isExact: kind.laysOutExactly, measure: textSize };
  const place = besideAcross(open, way);
  const former = pageWithLayout(open, layout);
  const changed: Changed | undefined = former
    ? { page: former }
    : changeLayout(place, layout, { measure: textSize, showsWhole: wholeIn(place), keepsPhotoPlaces: true });
  if (!changed) return toasts.info('toaster.layout_not_changed_msg');
  editor.change('layout_change', (project) => withPage(project, place.page.id, () => changed.page), group);
  rememberLayout(editor.page()!, open.page);
  if (changed.warning) toasts.info(stayed[changed.warning]);
}

const stayed: Record<NonNullable<Changed['warning']>, string> = {
  TEXT_MORE_THEN_TWO_LINE: 'toaster.layout_text_more_then_two_line',
  MORE_THEN_ONE_TEXT: 'toaster.layout_more_then_two_text_msg',
};

/** Applies the next layout that suits the photos of a side. After the last one, starts again with the first. */
export function shufflePageLayout(session: ProjectSession, wanted?: PageSide, group?: object): void {
  const place = openPlace(session, wanted);
  const photos = place ? contentOf(place).photos.map(seenSize) : [];
  if (!place || !photos.length) return session.toasts.info('toaster.layout_not_changed_msg');
  const { project, page, side, product } = place;
  const portrait = photos.filter(isPortrait).length;
  const type = getLayoutType(project, page, side, product);
  const suitable = searchLayouts(session.layouts(), { type, portrait, landscape: photos.length - portrait });
  const worn = layoutIdOf(page, side, product);
  const fitting = forTexts(place, suitable);
  // With a title, there may be only one layout for photos of these formats. In that case, all layouts for this number
  // of photos are used.
  const found = fitting.length > 1 ? fitting : forTexts(place, session.layouts().withPhotos(type, photos.length));
  const next = found[(found.findIndex(({ ID }) => ID === worn) + 1) % found.length];
  if (!next || next.ID === worn) return session.toasts.info('toaster.layout_not_changed_msg');
  applyLayout(session, next, side, group);
}

/** Lays out the front of a cover with a window again, to fit the present window. */
export function inWindow({ layouts, product }: ProjectSession, project: Project): Project {
  const page = project.pages.find(({ kind }) => kind === 'cover');
  if (!page || !traitsOf(product().preview).hasWindow) return project;
  const place = { project, page, side: 'right', product: product() } as const;
  const photos = contentOf(place).photos.map(seenSize);
  const portrait = photos.filter(isPortrait).length;
  const type = getLayoutType(project, page, 'right', product());
  const [layout] = searchLayouts(layouts(), { type, portrait, landscape: photos.length - portrait });
  const laidOut = layout && photos.length && changeLayout(place, layout, { measure: textSize });
  return laidOut ? withPage(project, page.id, () => laidOut.page) : project;
}

/** The photos of a side that can be shuffled. */
export const mixablePhotos = (place: Place | undefined): readonly Photo[] =>
  place ? contentOf(place).photos.filter((photo) => !isContentLocked(photo)) : [];

/** Shuffles the photos of a side among their holders. The layout stays. */
export function mixPhotosOnSide(
  session: ProjectSession,
  wanted?: PageSide,
  group?: object,
  random: () => number = Math.random,
): void {
  const { editor } = session;
  editor.settle();
  const holders = mixablePhotos(openPlace(session, wanted));
  if (holders.length < 2) return;
  const moves = mixPhotos(holders, random);
  editor.change('photomove', (project) => withPhotosExchanged(project, moves, editor.context()), group);
}

/** Moves a book's title to the place for texts in the layout of the front. */
export function titleInLayout(
  { editor, product, layouts }: ProjectSession,
  title: Text,
  project: Project = editor.project(),
): Text {
  const page = project.pages.find(({ kind }) => kind === 'cover');
  if (!page) return title;
  const place = { project, page, side: 'right', product: product() } as const;
  const [slot] = freeTextSlots(place, layouts().byId(layoutIdOf(page, 'right', product())));
  return slot ? inTextSlot(title, slot, textSize) : inOneLine(title);
}

/** Reduces the font size of the title to fit it into one line, but at most by half. Longer titles get more lines. */
function inOneLine(title: Text): Text {
  const fits = (fontSize: number) => textSize(withScaledFontSize(title, fontSize)).height < 2 * fontSize * POINT;
  let { fontSize } = title;
  while (!fits(fontSize) && fontSize > title.fontSize / 2) fontSize--;
  return withScaledFontSize(title, fontSize);
}

/** Adds photos to the open or the `wanted` side, gives it a layout for all of its photos, and selects the last one. */
export function addPhotosWithLayout(
  session: ProjectSession,
  photos: readonly Placeable[],
  random: () => number = Math.random,
  wanted?: PageSide,
): void {
  const place = openPlace(session, wanted);
  if (!place) return;
  const recordOf = (image: string) => session.photos.photo(image);
  const automatic = { layouts: session.layouts(), random, measure: textSize, recordOf };
  const page = addWithAutoLayout(place, photos, automatic);
  session.editor.change('add_image', (project) => withPage(project, page.id, () => page));
  const last = photos.at(-1);
  const image = last && ('Image' in last ? last.Image : last.currentImageName);
  const added = page.objects.filter(isFilled).findLast(({ currentImageName }) => currentImageName === image);
  if (added) session.editor.selection.set([added.elementId]);
}
