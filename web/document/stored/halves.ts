import { boundsOf } from '../placement/bounds';
import type { Background, Box, Overlay, Page, PageObject } from '../project';
import { PIXEL, type Sheet } from './node';

/** An object that reaches no further over the fold than this doesn't count as lying on both halves. */
const AT_FOLD = 2 * PIXEL;
const BACKGROUND_AT_FOLD = 30 * PIXEL;

export type Halves = 'left' | 'right' | 'both';

/** The sheet of a single page or a cover. */
export const wholeSheet = (page: Page): Sheet => ({ page, left: 0, width: page.width });

/**
 * The sheets for the two printed pages of a spread. Each includes the bleed on both sides, so they overlap at the fold.
 * For the simple editor, they end at the fold.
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

/** Whether a background or overlay covers more than one half of a spread. */
export const spansPage = ({ isSpread }: Background | Overlay, { kind }: Pick<Page, 'kind'>): boolean =>
  isSpread || kind !== 'spread';

/** The id of a spread's other half. The document has an id for each half, the project one for the spread. */
export const otherHalf = (id: string): string => id.slice(0, -1) + (Number.parseInt(id.slice(-1), 16) ^ 1).toString(16);

/** The halves of a spread on which an object is printed. */
export function printedHalvesOf(object: PageObject, { width }: Page): Halves {
  const fold = width / 2;
  if (object.elementType === 'background' || object.elementType === 'overlay') {
    if (object.isSpread) return 'both';
    return object.left < fold - BACKGROUND_AT_FOLD ? 'left' : 'right';
  }
  const bounds = boundsOf(object);
  if (bounds.left >= fold - AT_FOLD) return 'right';
  return bounds.left + bounds.width > fold + AT_FOLD ? 'both' : 'left';
}

/** An object that was read from one half of a spread, with its depth there. */
export interface Found {
  readonly object: PageObject;
  readonly depth: number;
  /** Equal for both copies of an object that lies on both halves. */
  readonly key?: string;
}

/**
 * Joins the objects from both halves of a spread, the lowest first. An object on both halves appears once, as the left
 * half has it, unless only the right half is stored. Each half may count its own depths, so objects on the right stay
 * above or below the common ones as they were.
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
  return inLayerOrder(joined.map(({ object }, depth) => ({ object, depth })));
}

const byDepth = (one: Found, other: Found): number => one.depth - other.depth;

/** Backgrounds come first, those of whole spreads lowest, because a half's background covers its part of them. */
export function inLayerOrder(found: readonly Found[]): readonly PageObject[] {
  const layer = ({ object }: Found): number => (object.elementType !== 'background' ? 2 : object.isSpread ? 0 : 1);
  return found.toSorted((a, b) => layer(a) - layer(b) || a.depth - b.depth).map(({ object }) => object);
}
