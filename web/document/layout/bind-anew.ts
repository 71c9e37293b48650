import type { ProductInfo } from '../context';
import { onHalf } from '../designs/dress-alike';
import { newId } from '../new-id';
import { boundsOf } from '../placement/bounds';
import { traitsOf } from '../product-traits';
import type { Page, PageObject, Project } from '../project';
import { toFacingPage } from './facing-page';
import { liesAcross, type PageSide, panoramasOn, sidesOf } from './sides';

/** A printed page: one side of a spread, or both sides if an object lies across the fold. */
interface Leaf {
  readonly page: Page;
  readonly side: PageSide | 'both';
}

/**
 * Moves the printed pages of a book to the spreads of another binding, in their order. In some bindings the first page
 * faces a side that is glued to the cover, in others it faces another page. Two pages with an object or a panorama
 * across their fold stay together: if only one side is free before them, the next single page fills it.
 */
export function withBindingOf(project: Project, former: ProductInfo, product: ProductInfo): Project {
  const beginsAlone = !traitsOf(product.preview).printsInsides;
  if (beginsAlone === !traitsOf(former.preview).printsInsides) return project;
  const [cover, ...spreads] = project.pages;
  const waiting = spreads.flatMap((page) => leavesOf(project, page, former));
  // Left and right sides in turn. Undefined stands for a side that is glued to the cover or stays blank.
  const places: (Leaf | undefined)[] = beginsAlone ? [undefined] : [];
  while (waiting.length) {
    const next = places.length % 2 ? waiting.findIndex(({ side }) => side !== 'both') : 0;
    const [leaf] = next < 0 ? [] : waiting.splice(next, 1);
    places.push(...(leaf?.side === 'both' ? [leaf, leaf] : [leaf]));
  }
  if (beginsAlone && places.length % 2 === 0) places.push(undefined);
  const pages = spreads.length
    ? Array.from({ length: Math.ceil(places.length / 2) }, (_, index) =>
        spreadOf(places[2 * index], places[2 * index + 1], spreads[0]!, product),
      )
    : [];
  return { ...project, pages: [cover!, ...pages] };
}

function leavesOf(project: Project, page: Page, product: ProductInfo): readonly Leaf[] {
  const isAcross = (object: PageObject) => !isGround(object) && liesAcross(boundsOf(object), page);
  const isWhole = page.objects.some(isAcross) || panoramasOn(page).length > 0;
  return isWhole ? [{ page, side: 'both' }] : sidesOf(project, page, product).map((side) => ({ page, side }));
}

const isGround = ({ elementType }: PageObject): boolean => elementType === 'background' || elementType === 'overlay';

function spreadOf(left: Leaf | undefined, right: Leaf | undefined, like: Page, product: ProductInfo): Page {
  if (left?.side === 'both') return left.page;
  const sides = [onSide(left, 'left', product), onSide(right, 'right', product)];
  const objects = sides.flatMap((page) => page?.objects ?? []);
  return {
    id: newId(),
    kind: 'spread',
    width: like.width,
    height: like.height,
    idPageId: sides[0]?.idPageId ?? sides[1]?.idPageId,
    leftLayoutId: sides[0]?.leftLayoutId,
    rightLayoutId: sides[1]?.rightLayoutId,
    objects: [...objects.filter(isGround), ...objects.filter((object) => !isGround(object))],
  };
}

/** Returns the content of a printed page, moved to the given side. */
function onSide(leaf: Leaf | undefined, to: PageSide, product: ProductInfo): Page | undefined {
  if (!leaf || leaf.side === 'both') return undefined;
  const { page, side } = leaf;
  const layout = side === 'left' ? page.leftLayoutId : page.rightLayoutId;
  const there = page.objects.flatMap((object) => onHalf(object, page, side, product) ?? []);
  return {
    ...page,
    leftLayoutId: layout,
    rightLayoutId: layout,
    objects: side === to ? there : there.map((object) => toFacingPage(object, page, to, product)),
  };
}
