import type { ProductInfo } from '../context';
import { isForPhotos } from '../months';
import { boundsOf } from '../placement/bounds';
import { coverOf, hasHalves } from '../product-rules';
import { traitsOf } from '../product-traits';
import { type Box, isFilled, type Page, type PageObject, type Photo, type Project } from '../project';

/** One half of a spread or cover, which has its own layout. A single page has only a left side. */
export type PageSide = 'left' | 'right';

/**
 * The sides of a page that can have a layout, left before right. Sides that are glued to the cover can't have one, and
 * neither can the back of a cover with a window.
 */
export function sidesOf(project: Project, page: Page, product: ProductInfo): readonly PageSide[] {
  if (!hasHalves(page, product)) return ['left'];
  if (page.kind === 'cover' && traitsOf(product.preview).hasWindow) return ['right'];
  if (page.kind === 'spread' && !traitsOf(product.preview).printsInsides) {
    const index = project.pages.findIndex(({ id }) => id === page.id);
    if (index === 1) return ['right'];
    if (index === project.pages.length - 1) return ['left'];
  }
  return ['left', 'right'];
}

/** Returns the wanted side if the page has it, otherwise the side that it has. */
export function sideFor(project: Project, page: Page, product: ProductInfo, wanted: PageSide): PageSide {
  const sides = sidesOf(project, page, product);
  return sides.includes(wanted) ? wanted : sides[0]!;
}

/** Whether the middle of an object lies on that side. */
export function isOnSide(object: PageObject, page: Page, side: PageSide, product: ProductInfo): boolean {
  if (!hasHalves(page, product)) return true;
  const { left, width } = boundsOf(object);
  return left + width / 2 > page.width / 2 === (side === 'right');
}

/** Whether a photo or its place lies across the fold of a spread, so that it takes up both pages. */
export function liesAcross({ left, width }: Box, page: Page): boolean {
  const [fold, least] = [page.width / 2, page.width * LEAST_ACROSS];
  return page.kind === 'spread' && left < fold - least && left + width > fold + least;
}

const LEAST_ACROSS = 0.05;

/** Two photos of one file that meet at the fold of a spread and look like one photo across it. */
export type Panorama = readonly [left: Photo, right: Photo];

export function panoramasOn({ kind, width, objects }: Page): readonly Panorama[] {
  if (kind !== 'spread') return [];
  const photos = objects.filter(isFilled).filter(({ angle }) => !angle);
  const isAtFold = (edge: number) => Math.abs(edge - width / 2) < AT_FOLD;
  const isContinuedBy = (left: Photo, right: Photo) =>
    left.currentImageName === right.currentImageName &&
    [
      [left.top, right.top],
      [left.height, right.height],
      [left.imageWidth, right.imageWidth],
      [(left.cropX ?? 0) + left.width, right.cropX],
    ].every(([one = 0, other = 0]) => Math.abs(one - other) < AT_FOLD);
  return photos
    .filter((left) => isAtFold(left.left + left.width))
    .flatMap((left) => {
      const right = photos.find((each) => isAtFold(each.left) && isContinuedBy(left, each));
      return right ? [[left, right] as const] : [];
    });
}

/** In centimetres. */
const AT_FOLD = 0.1;

/** Whether an object covers nearly all of its side. */
export function fillsSide(object: PageObject, page: Page, product: ProductInfo): boolean {
  const { width, height } = boundsOf(object);
  const side = hasHalves(page, product) ? page.width / 2 : page.width;
  return width > side * NEARLY_ALL && height > page.height * NEARLY_ALL;
}

const NEARLY_ALL = 0.95;

/** Whether a spread shows one photo across its fold, as a single object or in two halves. */
export const hasPhotoAcross = (page: Page): boolean =>
  page.objects.some((object) => isFilled(object) && liesAcross(boundsOf(object), page)) || panoramasOn(page).length > 0;

/**
 * The type of layout for a side. "softcover-front" isn't only for books: calendars use it for their front and for pages
 * without a month, too.
 */
export function getLayoutType(project: Project, page: Page, side: PageSide, product: ProductInfo): string {
  if (page.kind !== 'cover') return isForPhotos(project, page) ? 'softcover-front' : 'page';
  if (!hasHalves(page, product)) return 'softcover-front';
  return `${coverOf(product, project.cover)?.coverType ?? ''}-${side === 'right' ? 'front' : 'back'}`;
}

const layoutField = (page: Page, side: PageSide, product: ProductInfo) => {
  if (!hasHalves(page, product)) return 'layoutId';
  return side === 'right' ? 'rightLayoutId' : 'leftLayoutId';
};

export const layoutIdOf = (page: Page, side: PageSide, product: ProductInfo): string | undefined =>
  page[layoutField(page, side, product)];

export const withLayoutId = (page: Page, side: PageSide, product: ProductInfo, id: string): Page => ({
  ...page,
  [layoutField(page, side, product)]: id,
});
