import { withPage } from '../changes';
import type { CoverInfo, ProductInfo } from '../context';
import { spineFontSize } from '../pages/spine';
import { coverOf, coverSize, getPageCount } from '../product-rules';
import { productKind } from '../product-traits';
import { type PageObject, type Project, type Size, SPINE_TEXT } from '../project';
import { withSizeUpTo } from '../texts/adapted-look';
import { resizeHolder } from './placement';

/**
 * Resizes the cover for the number of pages and the chosen cover. Objects on the back stay in place, those on the front
 * move with their edge of the spine, those on the spine with its middle, and objects that reach an edge of the page or
 * the spine grow with it.
 */
export function fitCover(project: Project, product: ProductInfo, formerCover = project.cover): Project {
  // Only books have a cover of a different size. A calendar's front is as large as its other pages.
  if (productKind(product.preview) !== 'BOOK') return project;
  const page = project.pages.find(({ kind }) => kind === 'cover');
  const [cover, former] = [coverOf(product, project.cover), coverOf(product, formerCover)];
  if (!page || !cover || !former) return project;
  const size = coverSize(cover, getPageCount(project.pages.length, product.preview));
  if (same(size.width, page.width) && same(size.height, page.height)) return project;

  const before = spineEdges(page, former);
  const after = spineEdges(size, cover);
  const bleed = cover.bleed - former.bleed;
  const wide: Edges = [
    [0, 0],
    [before.left, after.left],
    [before.right, after.right],
    [page.width, size.width],
  ];
  const high: Edges = [
    [0, 0],
    [page.height, size.height],
  ];
  /** Objects are where their middle is. The left edge of a rotated one may be far away. */
  const wayOf = ({ left, width }: PageObject): number => {
    const middle = left + width / 2;
    if (middle < before.left) return bleed;
    return middle > before.right ? after.right - before.right : (size.width - page.width) / 2;
  };
  const place = (object: PageObject): PageObject => {
    if (object.elementType === 'background' || object.elementType === 'overlay') {
      const edge = (x: number) =>
        x < page.width / 2 - NEAR ? 0 : x > page.width / 2 + NEAR ? size.width : size.width / 2;
      const left = edge(object.left);
      return { ...resizeHolder(object, edge(object.left + object.width) - left, size.height), left, top: 0 };
    }
    if (object.name === SPINE_TEXT) return onSpine(object, size, spineFontSize(after.right - after.left, product));
    const across = wayOf(object);
    const moved = across || bleed ? { ...object, left: object.left + across, top: object.top + bleed } : object;
    if (object.elementType !== 'image' || object.angle) return moved;
    const [left, right] = atEdges([object.left, object.width], moved.left, wide);
    const [top, bottom] = atEdges([object.top, object.height], moved.top, high);
    const [width, height] = [right - left, bottom - top];
    const isAsLarge = same(width, object.width) && same(height, object.height);
    return isAsLarge ? moved : { ...resizeHolder(object, width, height), left, top };
  };
  return withPage(project, page.id, () => ({ ...page, ...size, objects: page.objects.map(place) }));
}

/** Tolerance, because backgrounds may slightly overlap the fold. */
const NEAR = 0.1;
const same = (a: number, b: number) => Math.abs(a - b) < 1e-6;

/** The edges of the cover in ascending order, each with its position before and after the change. */
type Edges = readonly (readonly [before: number, after: number])[];

/** Both ends of an object whose start moves to `moved`. An end at an edge of the cover follows that edge. */
function atEdges([start, length]: readonly [number, number], moved: number, edges: Edges): readonly [number, number] {
  const isAt = (end: number) => (edge: Edges[number]) => Math.abs(edge[0] - end) < NEAR;
  // The edges of a spine without width coincide: what begins there is on the front, what ends there on the back.
  return [edges.findLast(isAt(start))?.[1] ?? moved, edges.find(isAt(start + length))?.[1] ?? moved + length];
}

function spineEdges({ width }: Size, cover: CoverInfo) {
  const half = Math.max(0, width - 2 * cover.width - 2 * cover.bleed) / 2;
  return { left: width / 2 - half, right: width / 2 + half };
}

function onSpine(object: PageObject, cover: Size, largest: number): PageObject {
  const placed = {
    ...object,
    left: (cover.width - object.width) / 2,
    top: (cover.height - object.height) / 2,
  };
  return placed.elementType === 'text' ? withSizeUpTo(placed, largest) : placed;
}
