import type { ProjectContext } from '#web/document/context';
import { withPrintedBorders } from '#web/document/placement/hidden-borders';
import { coverOf, frontOfPage } from '#web/document/product-rules';
import { type Box, isEmptyHolder, type Page, type PageObject, type Project } from '#web/document/project';
import { isPrinted } from '#web/document/texts/is-printed';
import type { Pictures } from '#web/photos/pictures/pictures';
import { drawPage, type PageDrawing } from './draw-page';

export interface FinishedDrawing extends Omit<PageDrawing, 'only'> {
  /** The part of the page to draw. Everything within the trim edges by default. */
  readonly part?: Box;
  /** Also draws empty holders, as places for photos. */
  readonly showsPlaces?: boolean;
}

/**
 * Draws a page as the finished product shows it: trimmed, and without empty holders and texts that won't be printed.
 * Returns the names of pictures that couldn't be loaded.
 */
export async function drawFinished(
  target: HTMLCanvasElement,
  page: Page,
  project: Project,
  context: ProjectContext,
  pictures: Pictures,
  {
    part = frontOfPage(page, project, context.product),
    width,
    isClear,
    isUnsigned,
    showsPlaces,
    signal,
  }: FinishedDrawing,
): Promise<string[]> {
  const zoom = width / part.width;
  const whole = document.createElement('canvas');
  const isThere = (object: PageObject) => isSeen(object, context) || (!!showsPlaces && isEmptyHolder(object));
  const only = (object: PageObject) => isThere(object) && !(isClear && isBlank(object));
  const size = { width: page.width * zoom, only, isClear, isUnsigned, signal };
  const printed = withPrintedBorders(page, { project, ...context });
  const failed = await drawPage(whole, printed, project, context, pictures, size);
  if (signal?.aborted) return failed;
  target.width = Math.round(width);
  target.height = Math.round(part.height * zoom);
  // Whole pixels, because everything would be blurred otherwise.
  target.getContext('2d')!.drawImage(whole, -Math.round(part.left * zoom), -Math.round(part.top * zoom));
  // Releases the pixels of the whole page at once. The browser would keep them until its next garbage collection.
  whole.width = whole.height = 0;
  return failed;
}

/** One side of a book's unfolded cover, without its spine. */
export function coverSide(page: Page, project: Project, context: ProjectContext, side: 'front' | 'back'): Box {
  const whole = frontOfPage(page, project, context.product);
  const width = coverOf(context.product, project.cover)?.width ?? whole.width / 2;
  return { ...whole, width, left: side === 'front' ? whole.left + whole.width - width : whole.left };
}

/** Whether an object is visible on the finished product. Empty holders and texts that won't be printed aren't. */
function isSeen(object: PageObject, context: ProjectContext): boolean {
  if (object.elementType === 'text') return isPrinted(object);
  return object.elementType !== 'image' || (!!object.currentImageName && !!context.photo(object.currentImageName));
}

const isBlank = (object: PageObject): boolean =>
  object.elementType === 'background' && !object.currentImageName && /^(#?fff(fff)?)?$/i.test(object.fill ?? '');
