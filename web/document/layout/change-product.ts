import { applyRules } from '../after-change';
import { lastMonths } from '../calendar/range-choices';
import { mapObjects, mapPages } from '../changes';
import type { ProductInfo, ProjectContext } from '../context';
import { isSameMonth } from '../months';
import { isBlankPage, isOwnWork } from '../pages/own-work';
import { withOrderableLength } from '../pages/page-changes';
import { boundsOf, isOver } from '../placement/bounds';
import { fitSize, refitPicture } from '../placement/placement';
import { fittingOptions, getPageCount, hasHalves, pageRangeState } from '../product-rules';
import { productKind, traitsOf } from '../product-traits';
import { type Box, isFilled, orientationOf, type Page, type Photo, type Project, type Size } from '../project';
import { isPrinted } from '../texts/is-printed';
import { type Automatic, besideAcross, holdersOfDesign, layOutSide, layOutSpread } from './add-photos';
import { withMonthsOf } from './automatic/calendars/calendar-pages';
import { hidesHead, wholeAcross } from './automatic/planning/across-fold';
import { MOST_CUT, fillsPage } from './automatic/planning/layout-shapes';
import { withBindingOf } from './bind-anew';
import { changeLayout } from './change-layout';
import { seenSize } from './fill-slots';
import { fitToProduct } from './fit-to-product';
import { contentOf, type Place } from './page-side';
import { fillsSide, isOnSide, panoramasOn, sidesOf } from './sides';

/**
 * Converts a project to the product of `context`. This is the only way in which a project becomes another product:
 * by "Product" in an editor, as a copy, and when a document is opened that was made for the `former` product. Pages get
 * the new size and binding and a number that can be ordered. Photos that would lose too much get a new layout, and a
 * calendar has its months where the new product has them.
 */
export function convertToProduct(
  project: Project,
  former: ProductInfo,
  context: ProjectContext,
  automatic: Automatic,
): Project {
  const sized = resizedFor(project, former, context);
  const known = new Map(project.pages.flatMap(({ objects }) => objects.map((object) => [object.elementId, object])));
  const formerOf = ({ elementId }: Photo) => known.get(elementId) as Photo;
  const isCut = (photo: Photo) => lossIn(photo) - lossIn(formerOf(photo)) > MOST_LOST;
  const isNewlyRingBound = isRingBound(context.product) && !isRingBound(former);
  const flat = isNewlyRingBound ? withoutPhotosAcross(sized, context.product, automatic) : sized;
  const backed = mapObjects(flat, (object, page) =>
    isFilled(object) && isCut(object) && isSmallOnBack(object, page, context.product)
      ? inShapeOf(object, formerOf(object))
      : object,
  );
  const whole = withPhotosWhole(backed, isCut, context, automatic);
  const isReshaped = whole.pages.some(({ kind, objects }) => kind === 'page' && objects.filter(isFilled).some(isCut));
  return applyRules(withMonthsOf(whole, context, automatic, isReshaped), project, context);
}

/**
 * The project with the pages that it would have as another product, before they get new layouts. Undefined if the
 * product isn't sold with so many pages or months.
 */
export function orderableAs(project: Project, former: ProductInfo, context: ProjectContext): Project | undefined {
  const { preview, pageRange } = context.product;
  const taken = resizedFor(project, former, context);
  const { calendar, pages } = taken;
  const isSold = calendar
    ? lastMonths(calendar.first, context.product).some((last) => isSameMonth(last, calendar.last))
    : productKind(preview) !== 'BOOK' || pageRangeState(getPageCount(pages.length, preview), pageRange).allowed;
  return isSold ? taken : undefined;
}

/** Gives the pages their new size and binding. The project keeps the options that both products have. */
function resizedFor(project: Project, former: ProductInfo, context: ProjectContext): Project {
  const { albumCode, product } = context;
  const bound = withBindingOf(fitToProduct(project, product, former), former, product);
  const [page] = bound.pages;
  const isPrint = productKind(product.preview) === 'PRINT';
  const resized: Project = {
    ...bound,
    ...fittingOptions(product, project),
    orientation: orientationOf(page && !hasHalves(page, product) ? page : product),
    // Prints in another format are a copy, which doesn't belong to the other formats of its original.
    packageIds: isPrint ? [{ projectId: albumCode, productCode: product.productCode }] : undefined,
  };
  const isShortest = getPageCount(project.pages.length, former.preview) === fewestPages(former);
  return withOrderableLength(isShortest ? withoutBlankEnd(resized, product) : resized, context);
}

/** Holders of layouts may slightly overlap the fold. */
const ROUNDING = 0.1;
const isLeftOf = ({ left, width }: Box, edge: number): boolean => left + width < edge;

const fewestPages = ({ pageRange, minPage }: ProductInfo): number => pageRange[0] ?? minPage;

/**
 * Removes the blank pages at the end of a book that had to have so many pages as its former product. Customers pay for
 * each page.
 */
function withoutBlankEnd(project: Project, product: ProductInfo): Project {
  const { pages } = project;
  const { preview } = product;
  if (productKind(preview) !== 'BOOK') return project;
  // In some bindings, the last right side is glued to the cover.
  const canBeLast = ({ width, objects }: Page) =>
    traitsOf(preview).printsInsides ||
    objects.every((object) => !isOwnWork(object) || isLeftOf(boundsOf(object), width / 2 + ROUNDING));
  let { length } = pages;
  while (
    getPageCount(length, preview) > fewestPages(product) &&
    isBlankPage(pages[length - 1]!) &&
    canBeLast(pages[length - 2]!)
  )
    length--;
  return length < pages.length ? { ...project, pages: pages.slice(0, length) } : project;
}

const isRingBound = ({ preview }: ProductInfo): boolean => traitsOf(preview).isRingBound;

/** Moves photos that lie across the fold to one page, because the coil would go through them. */
const withoutPhotosAcross = (project: Project, product: ProductInfo, automatic: Automatic): Project =>
  mapPages(project, (page) => besideAcross({ project, product, page, side: 'right' }, automatic).page);

/** How much more of a photo may be cut off on a page of another shape, as a share of the photo. */
const MOST_LOST = 0.1;

const lossIn = ({ width, height, imageWidth = width, imageHeight = height }: Photo): number =>
  1 - (width * height) / (imageWidth * imageHeight);

/** Whether a photo leaves room around it on the back of a book. In a new layout, it might fill the back. */
const isSmallOnBack = (photo: Photo, page: Page, product: ProductInfo): boolean =>
  page.kind === 'cover' &&
  hasHalves(page, product) &&
  isOnSide(photo, page, 'left', product) &&
  !fillsSide(photo, page, product);

/** Gives a photo the shape of another one, in the middle of its place. */
function inShapeOf(photo: Photo, shape: Size): Photo {
  const { width, height } = fitSize(shape, photo);
  const [left, top] = [photo.left + (photo.width - width) / 2, photo.top + (photo.height - height) / 2];
  return { ...refitPicture(photo, width, height), left, top };
}

/** Gives a new layout to the sides of a book whose photos would lose too much in the new size. */
function withPhotosWhole(
  project: Project,
  isCut: (photo: Photo) => boolean,
  context: ProjectContext,
  automatic: Automatic,
): Project {
  const { product } = context;
  const isAcross = ({ left, width }: Photo, page: Page) =>
    hasHalves(page, product) && left < page.width / 2 - 1 && left + width > page.width / 2 + 1;
  return mapPages(project, (page) => {
    if (page.kind === 'page' || panoramasOn(page).length) return page;
    const photos = page.objects.filter(isFilled);
    if (photos.some((photo) => isAcross(photo, page)))
      return photos.some((photo) => isCut(photo) && lossIn(photo) > MOST_CUT)
        ? (uncutAcross({ project, product, page, side: 'left' }, context, automatic) ?? page)
        : page;
    const sides = sidesOf(project, page, product).filter((side) => {
      const place = { project, product, page, side };
      return contentOf(place).photos.every(({ angle }) => !angle) && !holdersOfDesign(place).length;
    });
    const cut = sides.filter((side) => contentOf({ product, page, side }).photos.some(isCut));
    const isWhole = cut.length > 0 && sides.length === 2 && page.kind === 'spread' && page !== project.pages.at(-1);
    const spread = isWhole ? layOutSpread({ project, product, page }, automatic) : undefined;
    if (spread && wordsOnPhotos(spread) <= wordsOnPhotos(page)) return spread;
    return cut.reduce((next, side) => {
      const laidOut = layOutSide({ project, product, page: next, side }, automatic);
      return wordsOnPhotos(laidOut) <= wordsOnPhotos(next) ? laidOut : next;
    }, page);
  });
}

/** The number of texts that lie on a photo. A layout that has no place for the words of a page would add some. */
function wordsOnPhotos({ objects }: Page): number {
  const photos = objects.filter(isFilled);
  const texts = objects.filter((object) => object.elementType === 'text' && isPrinted(object));
  return texts.filter((text) => photos.some((photo) => isOver(text, photo))).length;
}

/** Shows the only photo of a spread across the fold, as large as possible without cutting anything off. */
function uncutAcross(place: Place, context: ProjectContext, { layouts }: Automatic): Page | undefined {
  const { objects } = place.page;
  const [photo, other] = objects.filter(({ elementType }) => elementType === 'image' || elementType === 'text');
  const whole = layouts.withPhotos('page', 1).find(fillsPage);
  if (!photo || !isFilled(photo) || photo.angle || other || !whole) return undefined;
  const faces = context.photo(photo.currentImageName!)?.analysis?.faces ?? [];
  const layout = wholeAcross(seenSize(photo), whole).find((each) => !hidesHead(each, faces));
  return layout && changeLayout(place, layout)?.page;
}
