import { mapPages } from '../changes';
import type { ProductInfo } from '../context';
import { coverAnew } from '../placement/placement';
import { bleedOf, coverOf, coverSize, getPageCount, offeredFontSize, pageSize, spreadSize } from '../product-rules';
import { productKind } from '../product-traits';
import { orientationOf, type Page, type PageObject, type Project, type Size, type Text } from '../project';
import { textRoleOf } from '../texts/text-roles';
import { withTypeOf } from '../texts/text-styles';

/** A page with its bleed. */
export interface Sheet extends Size {
  readonly bleed: number;
}

/**
 * A project that was made for another product, or when its product had another size, in the size that pages have now.
 * Pages that were read know their own bleed; all others have that of the `former` product.
 */
export function fitToProduct(project: Project, product: ProductInfo, former = product): Project {
  const type = productKind(product.preview);
  // Prints are as large as each of them was ordered.
  if (type === 'RETRO' || type === 'PRINT') return project;
  return mapPages(project, (page) => {
    const size = sizeOf(page, project, product);
    const isTurned = page.kind === 'page' && (page.width - page.height) * (size.width - size.height) < 0;
    const wanted = isTurned ? { width: size.height, height: size.width } : size;
    // A spine that only became thicker moves nothing else.
    const slack = page.kind === 'cover' && type === 'BOOK' && former === product ? SPINES : ROUNDING;
    if (Math.abs(page.height - wanted.height) < ROUNDING && Math.abs(page.width - wanted.width) < slack) return page;
    const bleed = bleedOf({ ...page, bleed: undefined }, project, product);
    return convertPage(page, bleedOf(page, project, former), { ...wanted, bleed }, product);
  });
}

/** Products of a single page that may be ordered upright and across. */
export const canTurn = ({ minPage, settings }: ProductInfo): boolean =>
  minPage === 1 && settings['isOrientationAllowed'] === true;

/** The project with upright pages for wide ones, or the other way round. */
export function rotateProduct(project: Project, product: ProductInfo): Project {
  const turned = mapPages(project, (page) => {
    const bleed = bleedOf(page, project, product);
    return convertPage(page, bleed, { width: page.height, height: page.width, bleed }, product);
  });
  const [page] = turned.pages;
  return page ? { ...turned, orientation: orientationOf(page) } : project;
}

const ROUNDING = 0.05;
const SPINES = 4;

function sizeOf({ kind }: Page, { pages, cover }: Project, product: ProductInfo): Size {
  const { preview } = product;
  if (productKind(preview) !== 'BOOK') return pageSize(product);
  const info = coverOf(product, cover);
  return kind === 'cover' && info ? coverSize(info, getPageCount(pages.length, preview)) : spreadSize(product);
}

/**
 * A page drawn for another size. Backgrounds and overlays cover it again, photos and month grids stretch with it, while
 * cliparts and texts keep their shape and follow their middle. Words take as much of the page's width as they did.
 */
function convertPage(page: Page, bleed: number, to: Sheet, product: ProductInfo): Page {
  const across = (to.width - 2 * to.bleed) / (page.width - 2 * bleed);
  const down = (to.height - 2 * to.bleed) / (page.height - 2 * bleed);
  const x = edgeIn(page.width, bleed, to.width, to.bleed);
  const y = edgeIn(page.height, bleed, to.height, to.bleed);
  const convert = (object: PageObject): PageObject => {
    if (object.elementType === 'background' || object.elementType === 'overlay') {
      const share = to.width / page.width;
      return { ...coverAnew(object, object.width * share, to.height), left: object.left * share, top: 0 };
    }
    if (object.elementType === 'text' && page.kind === 'spread' && hasBand(object)) {
      const [left, right] = [x(object.left), x(object.left + object.width)];
      const lower = object.top > page.height / 2 ? to.height - page.height : 0;
      return { ...object, left, width: right - left, top: object.top + lower };
    }
    const stretches = object.elementType === 'image' || object.elementType === 'calendar-grid';
    if (stretches && !object.angle) {
      const [left, top] = [x(object.left), y(object.top)];
      const [width, height] = [x(object.left + object.width) - left, y(object.top + object.height) - top];
      if (object.elementType === 'image') return { ...coverAnew(object, width, height), left, top, isFitImage: false };
      return { ...object, left, top, width, height };
    }
    const size = object.elementType === 'text' ? sizeOfType(object, across, down, to) : down;
    const [width, height] =
      object.elementType === 'text' && !object.angle
        ? [object.width * across, object.height * size]
        : [object.width * (stretches ? across : size), object.height * size];
    const left = (object.left + object.width / 2 - bleed) * across + to.bleed - width / 2;
    const top = (object.top + object.height / 2 - bleed) * down + to.bleed - height / 2;
    if (object.elementType === 'image') return { ...coverAnew(object, width, height), left, top, isFitImage: false };
    if (object.elementType === 'clipart') return { ...coverAnew(object, width, height), left, top };
    const placed = { ...object, left, top, width, height };
    return placed.elementType === 'text'
      ? withTypeOf(placed, offeredFontSize(placed.fontSize * size, product))
      : placed;
  };
  const { bleed: _own, ...rest } = page;
  return { ...rest, width: to.width, height: to.height, objects: page.objects.map(convert) };
}

/** Headings and footers of a book stand at the edge of their page, in one size in all formats. */
const hasBand = (text: Text): boolean => ['heading', 'footer'].includes(textRoleOf(text) ?? '');

/**
 * How much larger or smaller words become, so that their lines stay as they are. On a page that is wider and lower, as a
 * turned one, they grow again where they leave the page most of its height.
 */
function sizeOfType({ height, angle }: Text, across: number, down: number, page: Size): number {
  if (angle || across <= down) return Math.min(across, down);
  return Math.min(across, Math.max(down, page.height / 4 / height));
}

/** Where an edge comes to lie. What reaches into the bleed does so afterwards, so that no white rim appears at the cut. */
const edgeIn = (size: number, bleed: number, newSize: number, newBleed: number) => (edge: number) => {
  const [outside, beyond] = [bleed - edge, edge - size + bleed];
  const share = bleed ? newBleed / bleed : 1;
  if (outside > 0) return newBleed - outside * share;
  if (beyond > 0) return newSize - newBleed + beyond * share;
  return newBleed - (outside * (newSize - 2 * newBleed)) / (size - 2 * bleed);
};
