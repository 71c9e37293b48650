import { boundsOf } from '../placement/bounds';
import type { Background, Box, Overlay, Page, PageObject } from '../project';
import { PIXEL, type Sheet } from './node';

/** An object this near the fold doesn't count as reaching over it. */
const AT_FOLD = 2 * PIXEL;
const BACKGROUND_AT_FOLD = 30 * PIXEL;

export type Halves = 'left' | 'right' | 'both';

/** The sheet of a single page or a cover. */
export const wholeSheet = (page: Page): Sheet => ({ page, left: 0, width: page.width });

/**
 * The two printed pages of a spread. Each has the bleed on both its sides, so at the fold they overlap; but for the simple
 * editor they end there.
 */
export function halfSheets(
  page: Page,
  bleed: number,
  isSimple: boolean,
): { readonly left: Sheet; readonly right: Sheet } {
  const width = page.width / 2 + (isSimple ? 0 : bleed);
  return {
    left: { page, side: 'left', left: 0, width },
    right: { page, side: 'right', left: page.width - width, width },
  };
}

/** The part of the page that a background or an overlay fills: one half of a spread, or else the whole page. */
export function filledBox({ page, side }: Pick<Sheet, 'page' | 'side'>, isSpread = false): Box {
  const isHalf = page.kind === 'spread' && !isSpread;
  const width = isHalf ? page.width / 2 : page.width;
  return { left: isHalf && side === 'right' ? width : 0, top: 0, width, height: page.height };
}

/** Whether a background or an overlay is more than one half of a spread. */
export const spansPage = ({ isSpread }: Background | Overlay, { kind }: Pick<Page, 'kind'>): boolean =>
  isSpread || kind !== 'spread';

/** The id of a spread's other half: in the document each half has its own, while a spread has one. */
export const otherHalf = (id: string): string => id.slice(0, -1) + (Number.parseInt(id.slice(-1), 16) ^ 1).toString(16);

/** The halves of a spread that an object is printed on. */
export function halvesOf(object: PageObject, { width }: Page): Halves {
  const fold = width / 2;
  if (object.elementType === 'background' || object.elementType === 'overlay') {
    if (object.isSpread) return 'both';
    return object.left < fold - BACKGROUND_AT_FOLD ? 'left' : 'right';
  }
  const bounds = boundsOf(object);
  if (bounds.left >= fold - AT_FOLD) return 'right';
  return bounds.left + bounds.width > fold + AT_FOLD ? 'both' : 'left';
}

/** An object as it was found on one half of a spread, with its depth there. */
export interface Found {
  readonly object: PageObject;
  readonly depth: number;
  /** Equal for both copies of an object that lies on both halves. */
  readonly key?: string;
}

/**
 * The objects of a spread from its two halves, the lowest first. What lies on both comes once, as the left half has it;
 * if that half isn't printed there is no copy to drop. Each half may count its own depths: what lies above or below a common
 * object on the right stays there.
 */
export function joinHalves(left: readonly Found[], right: readonly Found[]): readonly PageObject[] {
  const seen = new Set(left.map(({ key }) => key));
  const isCommon = ({ key }: Found): boolean => !!key && seen.has(key);
  const rest = right.toSorted(byDepth);
  const joined: Found[] = [];
  let between: Found[] = [];
  const take = (others: readonly Found[]) => {
    joined.push(...[...between, ...others.filter((each) => !isCommon(each))].toSorted(byDepth));
    between = [];
  };
  for (const found of left.toSorted(byDepth)) {
    const copy = isCommon(found) ? rest.findIndex(({ key }) => key === found.key) : -1;
    if (copy >= 0) {
      take(rest.splice(0, copy + 1));
      joined.push(found);
    } else between.push(found);
  }
  take(rest);
  return inOrder(joined.map(({ object }, depth) => ({ object, depth })));
}

const byDepth = (one: Found, other: Found): number => one.depth - other.depth;

/** Backgrounds first, and of them those of whole spreads: a half's own background covers its part of these. */
export function inOrder(found: readonly Found[]): readonly PageObject[] {
  const layer = ({ object }: Found): number => (object.elementType !== 'background' ? 2 : object.isSpread ? 0 : 1);
  return found.toSorted((a, b) => layer(a) - layer(b) || a.depth - b.depth).map(({ object }) => object);
}
