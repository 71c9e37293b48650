import type { ProductInfo } from '../context';
import { bleedOf, coverOf, isFolded, isTurned, setSize } from '../product-rules';
import { productKind, traitsOf } from '../product-traits';
import { type Box, POINT, type Page, type Project } from '../project';
import { spineOf, spineTextOf } from './spine';

/** A part of the product that is drawn on a page. It can't be selected, and is neither saved nor printed. */
export interface Fixture extends Box {
  readonly name: string;
  /** A picture from the shop's folder of logos or previews, stretched over the box. */
  readonly picture?: { readonly folder: 'logos' | 'preview'; readonly file: string };
  /** The picture keeps its proportions. It is as high as the box and centred in it. */
  readonly isCentred?: boolean;
  readonly fill?: string;
  readonly stroke?: string;
  readonly lineWidth?: number;
  readonly dash?: readonly number[];
  readonly opacity?: number;
}

export interface Fixtures {
  /** Above the page's objects, but below the text on the spine. */
  readonly under: readonly Fixture[];
  /** Above everything, the lowest first. */
  readonly over: readonly Fixture[];
}

/** How far the mask of a single page reaches beyond it. */
const MASK_MARGIN = 2.5;
/** How far the pictures of printed products reach beyond a page, and beyond the visible part of a cover. */
const PAPER_MARGIN = 2.2;
const COVER_MARGIN = 2.5;

/** Logos, masks, spine, cut lines and rings of a page, in drawing order. Without a product there are none. */
export function fixtures(page: Page, project: Project, product: ProductInfo): Fixtures {
  if (!product.productCode) return { under: [], over: [] };
  const index = project.pages.findIndex(({ id }) => id === page.id);
  if (page.kind === 'cover' && productKind(product.preview) === 'BOOK') return ofBookCover(page, project, product);
  // Photo prints have a line instead of a picture, because each print has its own orientation.
  const cut: readonly Fixture[] =
    productKind(product.preview) === 'PRINT'
      ? cutLine(page, bleedOf(page, project, product))
      : [{ name: 'cut_area', ...whole(page), picture: cutPicture(index, project, product) }];
  const mask = pageMask(index, page, project, product);
  const isCutSeen = mask.length > 0 && traitsOf(product.preview).isShownAround;
  return {
    under: [],
    over: [...rings(page, product), ...(isCutSeen ? [] : cut), ...pageLogo(index, page, project, product), ...mask],
  };
}

/** The picture of the product around a page, if there is one. */
export function bodyAround(page: Page, project: Project, product: ProductInfo): Fixture | undefined {
  return traitsOf(product.preview).isShownAround
    ? fixtures(page, project, product).over.find(({ name }) => name === 'page_mask')
    : undefined;
}

/**
 * The fixtures of a page with masks in place of cut lines. Without a mask, the cut line stays if the bleed is folded
 * around the product, as on covers and canvases.
 */
export function withMasks(page: Page, project: Project, product: ProductInfo): Fixtures {
  const { under, over } = fixtures(page, project, product);
  const masks = product.settings['showMask'] === true ? printMasks(page, project, product) : [];
  const isLeft = ({ name }: Fixture) => name !== 'cut_area' || (!masks.length && isFolded(page, project, product));
  return { under, over: [...over.filter(isLeft), ...masks] };
}

/** Pictures of the printed product around and on the page. Only books and calendars have them. */
function printMasks(page: Page, project: Project, product: ProductInfo): readonly Fixture[] {
  const { preview, productCode } = product;
  const type = productKind(preview);
  if (type !== 'BOOK' && type !== 'CALENDAR') return [];
  const mask = (kind: string, box: Box): Fixture => ({
    name: 'page_mask',
    ...box,
    picture: inPreview(`${productCode}_preview_${kind}.svg`),
  });
  const index = project.pages.findIndex(({ id }) => id === page.id);
  if (page.kind !== 'cover' || type === 'CALENDAR') {
    const hasEnds = type === 'BOOK' && !traitsOf(preview).printsInsides;
    const end = index === 1 ? 'firstpage' : index === project.pages.length - 1 ? 'lastpage' : 'spread';
    return [mask(hasEnds ? end : 'spread', around(whole(page), PAPER_MARGIN))];
  }
  const margin = COVER_MARGIN - bleedOf(page, project, product);
  const spine = spineOf(page, project, product).width;
  const side = (page.width - spine) / 2;
  const strip = { top: -margin, height: page.height + 2 * margin };
  return [
    mask('backcover', { ...strip, left: -margin, width: side + margin }),
    mask('frontcover', { ...strip, left: side + spine, width: side + margin }),
    ...(spine ? [mask('spine', { ...strip, left: side, width: spine })] : []),
  ];
}

const around = ({ left, top, width, height }: Box, margin: number): Box => ({
  left: left - margin,
  top: top - margin,
  width: width + 2 * margin,
  height: height + 2 * margin,
});

const whole = ({ width, height }: Page): Box => ({ left: 0, top: 0, width, height });

const inPreview = (file: string): Fixture['picture'] => ({ folder: 'preview', file });

/** The cut line of a page, for products without a picture of it. */
function cutLine({ width, height }: Page, bleed: number): readonly Fixture[] {
  const box = { left: bleed, top: bleed, width: width - 2 * bleed, height: height - 2 * bleed };
  const dash = [3 * POINT, 3 * POINT];
  return bleed ? [{ name: 'cut_area', ...box, stroke: '#ED2E34', lineWidth: 0.4 * POINT, dash }] : [];
}

/** The cut lines. A book's first and last spread are cut on one half only, unless end sheets are printed. */
function cutPicture(index: number, project: Project, product: ProductInfo): Fixture['picture'] {
  const { productCode, preview } = product;
  const hasEnds = productKind(preview) === 'BOOK' && !traitsOf(preview).printsInsides;
  const end = !hasEnds ? '' : index === 1 ? '_front' : index === project.pages.length - 1 ? '_back' : '';
  const turned = end ? '' : turnedFile(project, product);
  return inPreview(`${productCode}${end}_bleedline${turned}.svg`);
}

/** Suffix of picture files if the project's orientation isn't the one in which the product is sold. */
const turnedFile = (project: Project, product: ProductInfo): string => (isTurned(project, product) ? '_rotated' : '');

const rings = (page: Page, { preview, productCode }: ProductInfo): readonly Fixture[] =>
  traitsOf(preview).isRingBound
    ? [{ name: 'ring_area', ...whole(page), picture: inPreview(`${productCode}_book_ring.png`), isCentred: true }]
    : [];

const logo = (kind: string, box: Box, { productCode }: ProductInfo): Fixture => ({
  name: kind,
  ...box,
  picture: { folder: 'logos', file: `${productCode}_${kind}.png` },
});

/** The maker's logo on a book's first and last printed page, a calendar's front and a card's last page. */
function pageLogo(index: number, page: Page, project: Project, product: ProductInfo): readonly Fixture[] {
  const { preview } = product;
  const bleed = bleedOf(page, project, product);
  const width = (page.width - 2 * bleed) / (page.kind === 'spread' ? 2 : 1);
  const left: Box = { left: bleed, top: bleed, width, height: page.height - 2 * bleed };
  const right: Box = { ...left, left: bleed + width };
  const isLast = index === project.pages.length - 1;
  switch (productKind(preview)) {
    case 'BOOK': {
      const isWhole = traitsOf(preview).printsInsides;
      if (index === 1) return [logo('frontpagelogo', isWhole ? left : right, product)];
      return isLast ? [logo('backpagelogo', isWhole ? right : left, product)] : [];
    }
    case 'CALENDAR':
      return index === 0 ? [logo('frontcoverlogo', left, product)] : [];
    case 'INPAGE':
      return isLast || (index + 1) % setSize(product) === 0 ? [logo('backpagelogo', left, product)] : [];
    default:
      return [];
  }
}

/** Hides what is cut away from a product that isn't rectangular. Each page of a card has its own mask. */
function pageMask(index: number, page: Page, project: Project, product: ProductInfo): readonly Fixture[] {
  const { preview, productCode, settings } = product;
  if (productKind(preview) !== 'INPAGE' || settings['showMask'] !== true) return [];
  return [
    {
      name: 'page_mask',
      ...around(whole(page), MASK_MARGIN),
      picture: inPreview(`${productCode}_mask_${(index % setSize(product)) + 1}${turnedFile(project, product)}.png`),
    },
  ];
}

function ofBookCover(page: Page, project: Project, product: ProductInfo): Fixtures {
  const { preview, productCode } = product;
  const cover = coverOf(product, project.cover);
  const bleed = bleedOf(page, project, product);
  const spine = spineOf(page, project, product);
  const colour = spineTextOf(page)?.boxFill || page.spineColor;
  const panel: Box = {
    left: bleed,
    top: bleed,
    width: (page.width - spine.width) / 2 - bleed,
    height: page.height - 2 * bleed,
  };
  const mask = inPreview(`${productCode}_${cover?.code}_maskoverlay.png`);
  const fold: Box = { left: page.width / 2, top: 0, width: 0, height: page.height };
  return {
    under: [
      ...(traitsOf(product.preview).hasWindow ? [{ name: 'page_mask', ...whole(page), picture: mask }] : []),
      ...(spine.strip ? [{ name: 'jointset-area', ...spine.strip, fill: colour }] : []),
      ...(spine.area
        ? [{ name: 'spine-area', ...spine.area, stroke: '#D1D1D1', lineWidth: POINT / 2, opacity: 0.5 }]
        : []),
    ],
    over: [
      ...rings(page, product),
      ...cutLine(page, bleed),
      ...(!spine.width && traitsOf(preview).showsFold
        ? [{ name: 'midLine', ...fold, stroke: '#b2b0b0', lineWidth: 0.4 * POINT }]
        : []),
      logo('backcoverlogo', panel, product),
      logo('frontcoverlogo', { ...panel, left: (page.width + spine.width) / 2 }, product),
    ],
  };
}
