import { byOptionKind, type OptionKind, optionKinds, productOptions, type OptionsInProject } from '#web/api/options';
import { isAdventCalendar } from './advent';
import type { CoverInfo, ProductInfo, ProductOption } from './context';
import { hasCoil, isSoldByPrint, productKind, traitsOf } from './product-traits';
import type { Box, Page, Project, Size } from './project';

/** Whether the first page is a separate cover, which the document stores apart from the other pages. */
export const hasCover = (preview: string): boolean => productKind(preview) === 'BOOK' || hasCoil(preview);

/** Whether a page has two halves: a book's spread, or its unfolded cover. A calendar's front is a single page. */
export const hasHalves = ({ kind }: Pick<Page, 'kind'>, { preview }: Pick<ProductInfo, 'preview'>): boolean =>
  kind !== 'page' && productKind(preview) === 'BOOK';

/** The number of pages in a project, cover and spreads, for a book with `pageCount` printed pages. */
export const pagesForCount = (pageCount: number, printEndSheets: boolean): number =>
  pageCount / 2 + (printEndSheets ? 1 : 2);

/** The number of printed pages of a project. In `pages`, a book's cover and each spread count as one. */
export function getPageCount(pages: number, preview: string): number {
  if (productKind(preview) !== 'BOOK') return pages;
  return Math.max(0, 2 * (pages - (traitsOf(preview).printsInsides ? 1 : 2)));
}

/** The number of pages that customers see for a product. */
export const customerPageCount = (pageCount: number, preview: string): number =>
  pageCount + (traitsOf(preview).countsInsides ? 2 : 0);

/** The page count to show with an order. 0 hides it, for products with few pages or sold by the print. */
export function shownPages(pageCount: number, preview: string): number {
  const pages = customerPageCount(pageCount, preview);
  return isSoldByPrint(preview) || !(pages > 4) ? 0 : pages;
}

/** The number of pages that the price is based on. It doesn't include the front of a calendar. */
export const pricedPages = (pageCount: number, preview: string): number =>
  pageCount - (traitsOf(preview).hasPhotoPages ? 1 : 0);

/** The width of a book's spine, from the first row with a matching page count, or else from the first row. */
export function getCoverSpineWidth(table: CoverInfo['spineThickness'], pageCount: number): number {
  const row = table.find(({ minPage, maxPage }) => minPage <= pageCount && pageCount <= maxPage) ?? table[0];
  return row?.spineWidth ?? 0;
}

/** The chosen option, or the one that the product comes with. */
export const optionOf = <Option extends ProductOption>(offered: readonly Option[], code?: string): Option | undefined =>
  offered.find((option) => option.code === code) ?? offered.find(({ isDefault }) => isDefault) ?? offered[0];

/** The chosen cover, or the product's default one. */
export const coverOf = ({ covers }: Pick<ProductInfo, 'covers'>, code?: string): CoverInfo | undefined =>
  optionOf(covers, code);

/** The options of a kind that the customer can choose for a product. Only a separate cover can be chosen. */
export const offeredOptions = (product: ProductInfo, kind: OptionKind): readonly ProductOption[] =>
  kind === 'cover' && !hasCover(product.preview) ? [] : product[productOptions[kind].offered];

/** A project's option of a kind, or the one that the product comes with. */
export const chosenOption = (
  product: ProductInfo,
  project: OptionsInProject,
  kind: OptionKind,
): ProductOption | undefined => optionOf(offeredOptions(product, kind), project[kind]);

/** The kinds of options that are replaced, because the product no longer has what was chosen. */
export const replacedOptions = (product: ProductInfo, project: OptionsInProject): readonly OptionKind[] =>
  optionKinds.filter((kind) => {
    const option = chosenOption(product, project, kind);
    return option && project[kind] && project[kind] !== option.code;
  });

/** The wanted options as far as the product offers them, and otherwise those that it comes with. */
export const fittingOptions = (product: ProductInfo, wanted: OptionsInProject): OptionsInProject =>
  byOptionKind((kind) => chosenOption(product, wanted, kind)?.code);

/** The wanted option if the product offers it and it differs from the current one. */
export const changedOption = (offered: readonly ProductOption[], now = '', wanted = ''): string | undefined =>
  offered.some(({ code }) => code === wanted) && (now || optionOf(offered)?.code) !== wanted ? wanted : undefined;

/** The font sizes that a product offers, ascending. Empty if it allows any size. */
export function offeredFontSizes({ settings }: Pick<ProductInfo, 'settings'>): readonly number[] {
  const list = settings['fontSizeValues'];
  const sizes = typeof list === 'string' ? list.split(',').map(Number) : [];
  return sizes.filter((size) => size > 0);
}

/** The largest offered font size up to `wanted`, so that texts only have sizes that customers can choose. */
export function offeredFontSize(wanted: number, product: Pick<ProductInfo, 'settings'>): number {
  const sizes = offeredFontSizes(product);
  return sizes.findLast((size) => size <= wanted + 0.01) ?? sizes[0] ?? Math.max(1, Math.floor(wanted + 0.01));
}

/** How much is cut off on each side of a page. A book's cover has a bleed of its own. */
export function bleedOf(page: Page, project: Pick<Project, 'cover'>, product: ProductInfo): number {
  const isBookCover = page.kind === 'cover' && productKind(product.preview) === 'BOOK';
  return page.bleed ?? (isBookCover ? coverOf(product, project.cover)?.bleed : undefined) ?? product.bleed;
}

/** The part of a page that is seen from the front, because the bleed is cut off or folded around the product. */
export function frontOfPage(page: Page, project: Pick<Project, 'cover'>, product: ProductInfo): Box {
  const bleed = bleedOf(page, project, product);
  return { left: bleed, top: bleed, width: page.width - 2 * bleed, height: page.height - 2 * bleed };
}

/** In centimetres. A larger bleed isn't cut off, but folded around the product. */
const MOST_TRIMMED = 0.5;

/** Whether the bleed of a page is folded around the edges of its product, as on a canvas or a hard cover. */
export const isFolded = (page: Page, project: Pick<Project, 'cover'>, product: ProductInfo): boolean =>
  bleedOf(page, project, product) > MOST_TRIMMED;

/** Whether the project's orientation differs from that of the product as it is sold. */
export const isTurned = ({ orientation }: Pick<Project, 'orientation'>, { width, height }: ProductInfo): boolean =>
  orientation !== 'square' && (orientation === 'landscape') !== width > height;

/** In centimetres. */
const LARGEST_IN_HAND = 45;

/** Whether a product is for the wall, where words are read from further away. */
export const isForWall = ({ width, height }: Pick<ProductInfo, 'width' | 'height'>): boolean =>
  Math.max(width, height) > LARGEST_IN_HAND;

/** A single page with its bleed. */
export const pageSize = ({ width, height, bleed }: ProductInfo): Size => ({
  width: width + 2 * bleed,
  height: height + 2 * bleed,
});

/** Two facing pages of a book with the bleed around them. */
export const spreadSize = ({ width, height, bleed }: ProductInfo): Size => ({
  width: 2 * width + 2 * bleed,
  height: height + 2 * bleed,
});

/** The unfolded cover: back, spine and front with the bleed around them. */
export const coverSize = (cover: CoverInfo, pageCount: number): Size => ({
  width: 2 * cover.width + 2 * cover.bleed + getCoverSpineWidth(cover.spineThickness, pageCount),
  height: cover.height + 2 * cover.bleed,
});

export interface PageRangeState {
  readonly allowed: boolean;
  /** Pages to add or delete to reach the nearest count that can be ordered. 0 if there is none that way. */
  readonly toAdd: number;
  readonly toDelete: number;
  /** The nearest counts below and above. */
  readonly nearestValues: readonly [lower?: number, upper?: number];
}

/** Compares a page count with those that can be ordered. Products without such a list allow any count. */
export function pageRangeState(count: number, range: readonly number[]): PageRangeState {
  const lower = range.findLast((allowed) => allowed <= count);
  const upper = range.find((allowed) => allowed >= count);
  return {
    allowed: !range.length || lower === count,
    toAdd: (upper ?? count) - count,
    toDelete: count - (lower ?? count),
    nearestValues: [lower, upper],
  };
}

/**
 * The number of pages with which a project is stored, priced and ordered. Books get blank pages up to the next number
 * in which they are sold.
 */
export const soldPageCount = (count: number, { preview, pageRange }: ProductInfo): number =>
  productKind(preview) === 'BOOK' ? count + pageRangeState(count, pageRange).toAdd : count;

/** The number of pages of one card. Several different cards can be ordered together in one project. */
export const setSize = ({ pageRange, minPage }: ProductInfo): number => pageRange[0] ?? (minPage || 1);

/**
 * The range of pages that the customer may move. A book's cover and end sheets are fixed. So are all pages of an advent
 * calendar, because each has its own purpose.
 */
export function movablePages(pages: number, preview: string): readonly [first: number, last: number] {
  if (isAdventCalendar({ preview })) return [0, -1];
  if (productKind(preview) !== 'BOOK') return [hasCover(preview) ? 1 : 0, pages - 1];
  return traitsOf(preview).printsInsides ? [1, pages - 1] : [2, pages - 2];
}
