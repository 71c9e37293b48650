import type { ProductInfo } from '../context';
import { resizeHolder } from '../placement/placement';
import type { Page, PageObject, Photo } from '../project';
import { newBackground, newOverlay } from '../templates';
import type { PageSide } from './sides';

/** Moves an object from one page of a spread to the same place on the facing page. */
export function toFacingPage(object: PageObject, page: Page, to: PageSide, { bleed }: ProductInfo): PageObject {
  if (object.elementType === 'background' || object.elementType === 'overlay') {
    const { left, name } = object.elementType === 'overlay' ? newOverlay(page, to, '') : newBackground(page, to);
    return { ...object, left, name };
  }
  const way = (page.width / 2 - bleed) * (to === 'right' ? 1 : -1);
  const placed = { ...object, left: object.left + way, ...('pageSide' in object && { pageSide: bound(to) }) };
  if (object.angle) return placed;
  // An edge that lies at the fold on one side has to reach into the bleed on the other.
  const fold = page.width / 2;
  const [start, end] = to === 'left' ? [0, fold] : [fold, page.width];
  const [first, last] = to === 'left' ? [bleed, fold] : [fold, page.width - bleed];
  const edge = (x: number) => (x <= first + NEAR ? start : x >= last - NEAR ? end : x);
  const [left, width] = [edge(placed.left), edge(placed.left + placed.width) - edge(placed.left)];
  return { ...(Math.abs(width - placed.width) < 1e-6 ? placed : resizeHolder(placed, width, placed.height)), left };
}

const bound = (side: PageSide): Photo['pageSide'] => (side === 'left' ? 'L' : 'R');

/** Tolerance for holders of layouts that end just short of an edge. */
const NEAR = 0.05;
