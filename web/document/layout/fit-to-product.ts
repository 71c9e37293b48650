import { mapPages } from '../changes';
import type { ProductInfo, ProjectContext } from '../context';
import { boundsOf } from '../placement/bounds';
import { fitCover } from '../placement/fit-cover';
import { isCut } from '../placement/looks';
import { about, refitPicture } from '../placement/placement';
import { onPaper } from '../prints/prints';
import {
  bleedOf,
  coverOf,
  coverSize,
  getPageCount,
  hasHalves,
  offeredFontSize,
  pageSize,
  spreadSize,
} from '../product-rules';
import { productKind } from '../product-traits';
import {
  type Box,
  orientationOf,
  type Page,
  type PageObject,
  type Photo,
  type Project,
  type Size,
  type Text,
} from '../project';
import { chosenSize, fullSizeOf, withAdaptedSize } from '../texts/adapted-look';
import { bandsOf, isBand } from '../texts/text-roles';
import { isOnSide, liesAcross, panoramasOn } from './sides';
import { along, type Marks } from './slots';

/** The size of a page, including its bleed. */
export interface Sheet extends Size {
  readonly bleed: number;
}

/**
 * Resizes the pages of a project that was made for the `former` product, or before the product changed its size. Pages
 * that were read from storage know their own bleed, all others have that of the `former` product.
 */
export function fitToProduct(project: Project, product: ProductInfo, former = product): Project {
  const type = productKind(product.preview);
  const isResized = formatOf(former) !== formatOf(product);
  // Each print keeps the size in which it was ordered, unless the format changes. Paper that is as long as its photo is a
  // format of its own.
  if (type === 'PRINT' && (isResized || former.previewType !== product.previewType))
    return mapPages(project, (page) => onPaper(page, product));
  if (type === 'RETRO' || type === 'PRINT') return project;
  const resized = mapPages(project, (page) => {
    const size = sizeOf(page, project, product);
    const isTurned = canTurn(product) && (page.width - page.height) * (size.width - size.height) < 0;
    const wanted = isTurned ? { width: size.height, height: size.width } : size;
    // If only the spine became thicker, back and front of the cover stay as they are.
    const slack = page.kind === 'cover' && type === 'BOOK' && !isResized ? SPINES : ROUNDING;
    if (Math.abs(page.height - wanted.height) < ROUNDING && Math.abs(page.width - wanted.width) < slack) return page;
    const bleed = bleedOf({ ...page, bleed: undefined }, project, product);
    return convertPage(page, bleedOf(page, project, former), { ...wanted, bleed }, product);
  });
  return fitCover(resized, product);
}

/** Whether a project was stored for the product that it belongs to, in its present size. */
export function isMadeFor(
  { project, madeFor }: { readonly project: Project; readonly madeFor: ProductInfo },
  { albumCode, product }: Pick<ProjectContext, 'albumCode' | 'product'>,
): boolean {
  // Prints know their own format.
  const format = project.packageIds?.find(({ projectId }) => projectId === albumCode);
  if (format?.productCode === product.productCode) return true;
  return madeFor.preview === product.preview && fitToProduct(project, product, madeFor) === project;
}

/** The documents of turned projects name the size of the turned product, so the orientation doesn't count. */
const formatOf = ({ width, height, bleed }: ProductInfo): string =>
  [Math.min(width, height), Math.max(width, height), bleed].join();

/** Whether a product has a single page that can be ordered in portrait and in landscape format. */
export const canTurn = ({ minPage, settings }: ProductInfo): boolean =>
  minPage === 1 && settings['isOrientationAllowed'] === true;

/** Turns the pages of a project from portrait to landscape format, or back. */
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
 * Converts a page to another size. Backgrounds and overlays cover the page again, and photos and months stretch with it.
 * Texts keep their share of the page's width. Cliparts and tilted photos keep their shape.
 */
function convertPage(page: Page, bleed: number, to: Sheet, product: ProductInfo): Page {
  const across = (to.width - 2 * to.bleed) / (page.width - 2 * bleed);
  const down = (to.height - 2 * to.bleed) / (page.height - 2 * bleed);
  const wide: Resized = [
    [page.width, bleed, bleed],
    [to.width, to.bleed, to.bleed],
  ];
  const x = edgeIn(...wide);
  /** Headings and footers keep their height, so photos keep their distance from them. Cliparts may lie on them. */
  const highBeside = (object: PageObject): Resized => {
    const sides = (['left', 'right'] as const).filter(
      (side) =>
        page.kind === 'spread' &&
        object.elementType !== 'clipart' &&
        (liesAcross(object, page) || isOnSide(object, page, side, product)),
    );
    const bands = sides.map((side) => bandsOf(page, side, product, bleed));
    const [above, below] = [0, 1].map((end) => Math.max(0, ...bands.map((each) => each[end]!)));
    return [
      [page.height, above || bleed, below || bleed],
      [to.height, above || to.bleed, below || to.bleed],
    ];
  };
  /** The new size of a tilted photo that reaches beyond its page. It covers as much of the page as before. */
  const sizeOfTilted = (photo: PageObject): Size => {
    const parts = hasHalves(page, product) && boundsOf(photo).width < page.width * 0.75 ? 2 : 1;
    const [before, after] = [page, to].map(({ width, height }) =>
      boundsOf({ left: 0, top: 0, width: width / parts, height, angle: photo.angle }),
    ) as [Box, Box];
    return {
      width: (photo.width * after.width) / before.width,
      height: (photo.height * after.height) / before.height,
    };
  };
  const convert = (object: PageObject): PageObject => {
    if (object.elementType === 'background' || object.elementType === 'overlay') {
      const share = to.width / page.width;
      return { ...refitPicture(object, object.width * share, to.height), left: object.left * share, top: 0 };
    }
    if (object.elementType === 'text' && page.kind === 'spread' && isBand(object, page)) {
      const [left, right] = [x(object.left), x(object.left + object.width)];
      const lower = object.top > page.height / 2 ? to.height - page.height : 0;
      return { ...object, left, width: right - left, top: object.top + lower };
    }
    const high = highBeside(object);
    // Photos that are tilted on their page are like cliparts. Those that reach its edges still have to.
    const isTilted = object.elementType !== 'text' && object.angle % 90 !== 0 && !isCut(boundsOf(object), page);
    if (object.elementType === 'clipart' || isTilted) {
      const fold: Marks = hasHalves(page, product) ? [[page.width / 2, to.width / 2]] : [];
      // Unlike the ratio of one side, this one is reversed when the former format returns.
      return resizeWhole(object, Math.sqrt(across * down), linesOf(wide, fold), linesOf(high));
    }
    const y = edgeIn(...high);
    if (object.elementType !== 'text') {
      // A photo that was turned by its handle gets the same place as others.
      const box = runsUp(object) ? onItsSide(object) : object;
      const [left, top] = [x(box.left), y(box.top)];
      const place = { left, top, width: x(box.left + box.width) - left, height: y(box.top + box.height) - top };
      const edges = runsUp(object) ? onItsSide(place) : place;
      const { width, height, ...corner } = object.angle % 90 ? about(edges, sizeOfTilted(object)) : edges;
      if (object.elementType === 'image')
        return { ...refitPicture(object, width, height), ...corner, isFitImage: false };
      return { ...object, ...corner, width, height };
    }
    const resized = resizeText(object, [page.width - 2 * bleed, page.height - 2 * bleed], [across, down], product);
    const { width, height } = resized;
    const begin = object.angle ? 0.5 : BEGIN[object.textAlign ?? 'left'];
    const left = x(object.left + object.width * begin) - width * begin;
    const top = y(object.top + object.height / 2) - height / 2;
    return { ...resized, left, top };
  };
  // The two parts of a panorama are converted as one photo, so that nothing between them is missing or shown twice.
  const parts = new Map<PageObject, PageObject>(
    panoramasOn(page).flatMap(([left, right]) => {
      const whole = convert({ ...left, width: left.width + right.width }) as Photo;
      const { top, height, imageWidth, imageHeight, cropX = 0, cropY } = whole;
      const width = to.width / 2 - whole.left;
      const rest = { left: to.width / 2, width: whole.width - width, cropX: cropX + width };
      return [
        [left, { ...whole, width }],
        [right, { ...right, top, height, imageWidth, imageHeight, cropY, ...rest }],
      ];
    }),
  );
  const { bleed: _own, ...rest } = page;
  const objects = page.objects.map((object) => parts.get(object) ?? convert(object));
  return { ...rest, width: to.width, height: to.height, objects };
}

/**
 * Scales an object without changing its shape. An object beside a line, such as a trim edge or the fold, stays on that
 * side of it, and one across a line keeps its share on both sides.
 */
function resizeWhole<T extends PageObject>(object: T, scale: number, across: Marks, down: Marks): T {
  const bounds = boundsOf(object);
  const centre = (start: number, length: number, lines: Marks): number => {
    /** The places of the centre where the object touches a line. */
    const touching = (known: Marks): Marks =>
      known.flatMap(([from, to]) =>
        [-0.5, 0.5].map((way) => [from + way * length, to + way * length * scale] as const),
      );
    // An object that is too large for one side of the fold may lie across it.
    const known = [lines, [lines[0]!, lines.at(-1)!]].map(touching).find(isAscending);
    return along(start + length / 2, known ?? lines, 0);
  };
  const [x, y] = [centre(bounds.left, bounds.width, across), centre(bounds.top, bounds.height, down)];
  const [width, height] = [object.width * scale, object.height * scale];
  const fitted = object.elementType === 'image' ? { isFitImage: false } : {};
  return { ...refitPicture(object, width, height), ...fitted, left: x - width / 2, top: y - height / 2 };
}

const isAscending = (marks: Marks): boolean =>
  marks.every(([from, to], index) => !index || (from >= marks[index - 1]![0] && to >= marks[index - 1]![1]));

/** Whether an object is turned by about a quarter. One that is only tilted is resized like others. */
const runsUp = ({ angle }: PageObject): boolean => Math.abs(Math.sin((angle * Math.PI) / 180)) > Math.SQRT1_2;

/** A box turned by a quarter about its centre. */
const onItsSide = ({ left, top, width, height }: Box): Box => ({
  left: left + (width - height) / 2,
  top: top + (height - width) / 2,
  width: height,
  height: width,
});

/**
 * Resizes a text so that it keeps its line breaks and its share of the page's width, or the larger share of width and
 * height if it runs up or down. On a page that gets wider and lower, for example by turning it, a text may only grow as
 * long as it leaves most of the page's height free. The size always follows from the customer's choice, so that it
 * returns with the former format.
 */
function resizeText(
  text: Text,
  [pageWidth, pageHeight]: readonly [number, number],
  [across, down]: readonly [number, number],
  product: ProductInfo,
): Text {
  const bounds = boundsOf(text);
  const [wide, high] = [bounds.width / pageWidth, bounds.height / pageHeight];
  const isUpright = runsUp(text);
  const scale = isUpright ? Math.max(wide, high) / Math.max(wide / across, high / down) : across;
  const isLimited = !isUpright && across > down;
  const most = isLimited ? fullSizeOf(text) * Math.max(down, (pageHeight * down) / 4 / text.height) : Infinity;
  const chosen = chosenSize(text) * scale;
  const fontSize = offeredFontSize(Math.min(chosen, most), product);
  const share = fontSize / fullSizeOf(text);
  const width = text.width * (text.boxFill === undefined ? share : scale);
  return { ...withAdaptedSize(text, fontSize, chosen), width, height: text.height * share };
}

/** Where the lines of a text begin, as a share of its width. */
const BEGIN = { left: 0, justify: 0, center: 0.5, right: 1 };

/** The length of a page, and the margins before and after the part of it that is converted in proportion. */
type Extent = readonly [length: number, before: number, after: number];

/** A page's length in its former and its new size. */
type Resized = readonly [from: Extent, to: Extent];

/** The lines where the margins of a page end, and those between them. */
const linesOf = ([[size, before, after], [newSize, newBefore, newAfter]]: Resized, between: Marks = []): Marks => [
  [before, newBefore],
  ...between,
  [size - after, newSize - newAfter],
];

/** Converts the position of an edge. Edges in the bleed stay there, so that no white rim appears at the trim edge. */
const edgeIn =
  ([size, before, after]: Extent, [newSize, newBefore, newAfter]: Extent) =>
  (edge: number) => {
    const [outside, beyond] = [before - edge, edge - size + after];
    if (outside > 0) return newBefore - outside * (before ? newBefore / before : 1);
    if (beyond > 0) return newSize - newAfter + beyond * (after ? newAfter / after : 1);
    return newBefore - (outside * (newSize - newBefore - newAfter)) / (size - before - after);
  };
