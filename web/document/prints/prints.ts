import { mapPages, printCount } from '../changes';
import type { ProductInfo, ProjectContext } from '../context';
import { type PhotoRecord, photoSize } from '../photo-record';
import { withHiddenBorders } from '../placement/hidden-borders';
import { coverHolder, fillHolder, fitHolder, panTo, resizeHolder, zoomOf, zoomTo } from '../placement/placement';
import { isTooLong, printSize } from '../placement/print-size';
import { getPageCount, pageRangeState, pricedPages } from '../product-rules';
import { isSoldByPrint, productKind } from '../product-traits';
import { type Page, type Photo, POINT, type Project, type Size } from '../project';
import { newHolder } from '../templates';

/** A print is a page with one photo and a format of its own. `Page.quantity` is the number of copies. */

/** The largest number of copies of one photo. */
export const MOST_COPIES = 99;

/** A print of a photo, on paper in the photo's orientation. */
function newPrint(photo: PhotoRecord, product: ProductInfo): Page {
  const size = sheetFor(photoSize(photo), product);
  const holder = fillHolder(newHolder({ left: 0, top: 0, ...size }), photo);
  const objects = [uncut(holder, photoSize(photo), product)];
  return { id: crypto.randomUUID(), kind: 'page', productCode: product.productCode, ...size, objects };
}

/**
 * Paper that follows the length of its photo promises the whole photo. On the longest paper, a panorama gets margins.
 */
const uncut = (holder: Photo, photo: Size, product: ProductInfo): Photo =>
  isTooLong(photo, product) && zoomOf(holder) < 1.001 ? fitHolder(holder) : holder;

/** Moves a print to the paper of another format. The centre and the zoom of the photo stay the same. */
export function onPaper(page: Page, product: ProductInfo): Page {
  const photo = photoOf(page);
  if (!photo?.imageWidth || !photo.imageHeight) return { ...page, productCode: product.productCode };
  const whole = { width: photo.imageWidth, height: photo.imageHeight };
  const size = sheetFor(whole, product);
  const [across, down] = [photo.cropX ?? 0, photo.cropY ?? 0];
  const middle = { x: (across + photo.width / 2) / whole.width, y: (down + photo.height / 2) / whole.height };
  const near = zoomTo({ ...size, ...coverHolder(whole, size) }, zoomOf(photo));
  const placed = panTo(
    near,
    middle.x * near.imageWidth - size.width / 2,
    middle.y * near.imageHeight - size.height / 2,
  );
  const objects = page.objects.map((object) => {
    if (object === photo) return uncut({ ...photo, left: 0, top: 0, ...placed, isFitImage: false }, whole, product);
    if (object.elementType !== 'background') return object;
    return { ...resizeHolder(object, size.width, size.height), left: 0, top: 0 };
  });
  return { ...page, productCode: product.productCode, ...size, bleed: undefined, objects };
}

/** Adds the bleed to a print. Some older prints were stored without it and would get white edges. */
export function withEdges(page: Page, product: ProductInfo): Page {
  const whole = onPaper(page, product);
  const edges = [whole.width - page.width, whole.height - page.height, whole.width - (photoOf(page)?.width ?? 0)];
  if (!edges.every((edge) => edge && Math.abs(edge - 2 * product.bleed) < 0.05)) return page;
  return withHiddenBorders(whole, { project: {}, product });
}

/** The size at which older programs showed a landscape print, in pixels. */
const OLDER_VIEW = { width: 200, height: 180 };

/**
 * Converts the border of an older print, which was stored in pixels of the program's view, with an equally enlarged
 * photo. That border lay on the paper; here it is twice as wide, because its outer half lies beyond the edge.
 */
export function withOlderBorder(page: Page): Page {
  const photo = photoOf(page);
  if (!photo?.borderWidth) return page;
  const [long, short] = [Math.max(page.width, page.height), Math.min(page.width, page.height)];
  const line = photo.borderWidth * Math.max(long / OLDER_VIEW.width, short / OLDER_VIEW.height);
  const bordered: Photo = {
    ...photo,
    borderWidth: (2 * line) / POINT,
    left: photo.left + line / 2,
    top: photo.top + line / 2,
    width: photo.width - line,
    height: photo.height - line,
    cropX: (photo.cropX ?? 0) - line / 2,
    cropY: (photo.cropY ?? 0) - line / 2,
  };
  return { ...page, objects: page.objects.map((object) => (object === photo ? bordered : object)) };
}

/** Gives a print paper in the photo's orientation, after the photo was replaced or rotated by a quarter turn. */
export function followPhoto(page: Page, former: Page | undefined, product: ProductInfo): Page {
  const [photo, before] = [photoOf(page), former && photoOf(former)];
  const isInFormat = (page.productCode ?? product.productCode) === product.productCode;
  if (!photo?.currentImageName || !before || !isInFormat) return page;
  const isTurned = ((photo.rotation ?? 0) - (before.rotation ?? 0)) % 180 !== 0 && page.width === former?.width;
  return isTurned || photo.currentImageName !== before.currentImageName ? onPaper(page, product) : page;
}

/** Rotates the paper of a print with its photo. `before` is the print before the change. */
export function turnedWithPhoto(page: Page, before: Page): Page {
  const [photo, former] = [photoOf(page), photoOf(before)];
  const isTurned = photo && photo.width !== photo.height && photo.width === former?.height;
  if (!isTurned) return page;
  const objects = page.objects.map((each) => (each === photo ? { ...photo, left: photo.top, top: photo.left } : each));
  return { ...page, width: page.height, height: page.width, objects };
}

/** The size of the paper including the bleed. */
export function sheetFor(photo: Size, product: ProductInfo): Size {
  const { width, height } = printSize(photo, product);
  return { width: width + 2 * product.bleed, height: height + 2 * product.bleed };
}

/** The prints of a format. If there is only one format, its pages may lack the product code. */
export const printsOf = ({ pages }: Pick<Project, 'pages'>, { productCode }: Pick<ProductInfo, 'productCode'>) =>
  pages.filter((page) => (page.productCode ?? productCode) === productCode);

export const photoOf = ({ objects }: Page): Photo | undefined =>
  objects.find((object): object is Photo => object.elementType === 'image');

/** Removes the prints of certain photos. */
export function withoutPrints(project: Project, isGone: (image: string) => boolean): Project {
  const pages = project.pages.filter((page) => !page.productCode || !isGone(photoOf(page)?.currentImageName ?? ''));
  return pages.length === project.pages.length ? project : { ...project, pages };
}

export interface Added {
  readonly project: Project;
  /** The photos for which the format has no room left. */
  readonly left: readonly PhotoRecord[];
}

/** Adds a print of each photo that the format doesn't have yet. */
export function addPrints(project: Project, photos: readonly PhotoRecord[], product: ProductInfo): Added {
  const there = printsOf(project, product);
  const known = new Set(there.map((page) => photoOf(page)?.currentImageName));
  const unprinted = photos.filter(({ Image }) => !known.has(Image));
  const room = Math.max(0, mostPrints(product) - printCount({ pages: there }));
  const added = unprinted.slice(0, room).map((photo) => newPrint(photo, product));
  return {
    project: added.length ? { ...project, pages: [...project.pages, ...added] } : project,
    left: unprinted.slice(room),
  };
}

/** Changes the copies of some prints. `undefined` if the format can't be ordered with so many prints. */
export function withCopies(
  project: Project,
  pageIds: readonly string[],
  copies: number,
  product: ProductInfo,
): Project | undefined {
  const quantity = Math.min(Math.max(Math.trunc(copies) || 1, 1), MOST_COPIES);
  const meant = new Set(pageIds);
  const changed = mapPages(project, (page) =>
    !meant.has(page.id) || (page.quantity ?? 1) === quantity ? page : { ...page, quantity },
  );
  const [before, after] = [project, changed].map((each) => printCount({ pages: printsOf(each, product) }));
  // A smaller number is always allowed, even if there are still too many.
  return after! > mostPrints(product) && after! > before! ? undefined : changed;
}

export const mostPrints = ({ maxPage, pageRange }: ProductInfo): number => maxPage || (pageRange.at(-1) ?? Infinity);

export interface PackageState {
  /** The number of prints that are missing before the format can be ordered. */
  readonly lacking: number;
  /** The number of additional prints that cost nothing, because the package isn't full. */
  readonly free: number;
  /** The number of prints that the customer pays for. */
  readonly paid: number;
}

/** The number of pages that the customer pays for. Each print counts as one page. */
export const paidPages = (project: Project, product: Pick<ProductInfo, 'preview'>): number =>
  isSoldByPrint(product.preview)
    ? printCount(project)
    : pricedPages(getPageCount(project.pages.length, product.preview), product.preview);

type Album = { readonly project: Project; readonly context: Pick<ProjectContext, 'product'> };

/** Compares an album's prints with what can be ordered. `undefined` for products not sold by the print. */
export function printsIn({ project, context: { product } }: Album): (PackageState & { count: number }) | undefined {
  if (!isSoldByPrint(product.preview)) return undefined;
  // A page that waits for the first photo doesn't count as a print.
  const isPrint = (page: Page) => productKind(product.preview) === 'RETRO' || photoOf(page)?.currentImageName;
  const count = printCount({ pages: project.pages.filter(isPrint) });
  return { count, ...packageState(count, product) };
}

/** The first album with too few prints for an order, and a text that says so. */
export function lackOfPrints(albums: readonly Album[]) {
  const album = albums.find((each) => printsIn(each)?.lacking);
  if (!album) return undefined;
  const { productCode, shortName, minPage } = album.context.product;
  return printsIn(album)?.count
    ? { productCode, text: 'se.toaster.print_notification_min_photos_required', values: { value1: minPage } }
    : { productCode, text: 'se.prints.empty_format', values: { value1: shortName } };
}

/** Compares a number of prints with the packages in which a format is sold. A range of 1 means any number. */
export function packageState(count: number, { minPage, pageRange }: ProductInfo): PackageState {
  const sizes = pageRange.length === 1 && pageRange[0] === 1 ? [] : pageRange;
  const free = count ? pageRangeState(count, sizes).toAdd : 0;
  return { lacking: Math.max(0, Math.max(minPage, 1) - count), free, paid: count + free };
}
