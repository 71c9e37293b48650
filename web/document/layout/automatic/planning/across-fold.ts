import type { Box, Size } from '../../../project';
import type { Layout } from '../../layout-index';
import { isPortrait } from '../../search';
import { type PhotoPlace, shapeOf } from './layout-shapes';

/** A photo nearly fills both pages if its proportions differ from theirs by less than this factor. */
const NEARLY = 1.2;

/**
 * Layouts with an uncropped landscape photo across the fold: as high as the page, in the middle of the spread or at an
 * outer edge, or a panorama as wide as both pages. A photo that nearly fills both pages fills them completely.
 */
export function wholeAcross(photo: Size, { page }: Layout): readonly Layout[] {
  const both = { width: 2 * (page.w + page.b), height: page.h + 2 * page.b };
  const width = (both.height * photo.width) / photo.height;
  const free = both.width - width;
  if (Math.max(width / both.width, both.width / width) < NEARLY) return [onePhoto(page, { x: 0, y: 0, ...both }, true)];
  if (free > 0) return [free / 2, free, 0].map((x) => onePhoto(page, { x, y: 0, width, height: both.height }, true));
  const height = (both.width * photo.height) / photo.width;
  return [onePhoto(page, { x: 0, y: (both.height - height) / 2, width: both.width, height }, true)];
}

/** The position of the fold in a photo across it, relative to the photo's width. */
export function foldPosition(layout: Layout): number {
  const { x, width } = shapeOf(layout).places[0]!;
  return (layout.page.w + layout.page.b - x) / width;
}

/** The share of a photo on each side of the fold that is hard to see. */
const FOLD = 0.02;

/** Whether the fold goes through a head in a photo that lies across it. */
export function hidesHead(layout: Layout, faces: readonly Box[]): boolean {
  const fold = foldPosition(layout);
  return faces.some(({ left, width }) => left < fold + FOLD && left + width > fold - FOLD);
}

/**
 * A layout with an uncropped portrait photo at the outer edge, as high as the page. Undefined if the photo would fill
 * the page or be a narrow stripe.
 */
export function toOuterEdge(photo: Size, { page }: Layout, side: 'left' | 'right'): Layout | undefined {
  const height = page.h + 2 * page.b;
  const width = (height * photo.width) / photo.height;
  const x = side === 'left' ? 0 : page.w + 2 * page.b - width;
  return width < page.w * 0.85 && width > page.w * 0.7 ? onePhoto(page, { x, y: 0, width, height }, false) : undefined;
}

const onePhoto = (page: Layout['page'], { x, y, width, height }: PhotoPlace, isAcross: boolean): Layout => ({
  ID: '',
  layoutType: 'page',
  photoCount: 1,
  textCount: 0,
  isDefault: false,
  isUniversal: false,
  isAcross,
  page,
  ...(isPortrait({ width, height }) ? { lCounter: 0, pCounter: 1 } : { lCounter: 1, pCounter: 0 }),
  elements: [{ type: 'image', x, y, w: width, h: height, r: 0, zIndex: 1 }],
});
