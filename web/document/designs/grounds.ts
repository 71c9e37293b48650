import { photoOn } from '../changes';
import { groundPhoto, type Place } from '../layout/page-side';
import { type PageSide, sidesOf } from '../layout/sides';
import { coverHolder } from '../placement/placement';
import { type Background, isLockedByCustomer, type Overlay, type Page, type PageObject } from '../project';
import { spansPage } from '../stored/halves';
import { newBackground, newOverlay, type Side } from '../templates';

/** The backgrounds of a page and the overlays above them, which lie under the photos. */
export type PageGround = Background | Overlay;

const otherSide = (side: PageSide): PageSide => (side === 'left' ? 'right' : 'left');

/** The part of a background or overlay that lies on one half of a spread. */
export function halfOfGround<T extends PageGround>(ground: T, page: Page, side: PageSide): T {
  const { elementId, name, left, width, isSpread } =
    ground.elementType === 'overlay' ? newOverlay(page, side, '') : newBackground(page, side);
  const half = { ...ground, elementId, name, left, width, isSpread };
  if (!ground.imageWidth) return half;
  const hidden = ground.flipX ? page.width - left - width : left;
  return { ...half, cropX: (ground.cropX ?? 0) + hidden };
}

/**
 * Removes what another background or overlay replaces. If the previous one spanned the spread and the other one
 * doesn't, its other half stays.
 */
export function withoutGround(page: Page, ground: PageGround): Page {
  const side: PageSide = ground.left > page.width / 4 ? 'right' : 'left';
  const objects = page.objects.flatMap((object) => {
    if (object.elementType !== ground.elementType) return [object];
    if (spansPage(ground, page) || object.name === ground.name) return [];
    return [spansPage(object, page) ? halfOfGround(object, page, otherSide(side)) : object];
  });
  // A half may have had a ground of its own above the one for the spread.
  const isCovered = ({ elementType, name }: PageObject, index: number) =>
    elementType === ground.elementType && objects.some((object, above) => above > index && object.name === name);
  return { ...page, objects: objects.filter((object, index) => !isCovered(object, index)) };
}

/** Replaces a background or overlay of a page. If the previous one spanned the spread, its other half stays. */
export function layGround(page: Page, ground: PageGround): Page {
  const others = withoutGround(page, ground).objects;
  const above = others.findLastIndex(({ elementType }) => elementType === 'background') + 1;
  return { ...page, objects: others.toSpliced(ground.elementType === 'overlay' ? above : 0, 0, ground) };
}

/**
 * Puts back the backgrounds and overlays of `former` that the customer has locked, and the photos that filled it as its
 * background, because they are content.
 */
export function withKeptGrounds(page: Page, { project, page: former, product }: Omit<Place, 'side'>): Page {
  const filling = sidesOf(project, former, product).map((side) =>
    groundPhoto({ project, page: former, side, product }),
  );
  const isContent = (ground: PageGround) =>
    ground.elementType === 'background' && !!photoOn(ground) && filling.includes(photoOn(ground));
  const replaced = former.objects.filter(
    (object): object is PageGround =>
      (object.elementType === 'background' || object.elementType === 'overlay') &&
      !page.objects.includes(object) &&
      (isLockedByCustomer(object) || isContent(object)),
  );
  const restored = replaced.reduce<Page>(layGround, page);
  const isSame = restored.objects.every((object) => former.objects.includes(object));
  return isSame && restored.objects.length === former.objects.length ? former : restored;
}

/** Gives a page another page's background picture, cropped to its shape. One for a half goes on all printed halves. */
export function withSameGround(page: Page, ground: Background, printed: readonly PageSide[]): Page {
  const isHalf = page.kind === 'spread' && !ground.isSpread;
  const [side] = page.kind === 'spread' && printed.length === 1 ? printed : [];
  const sides: readonly Side[] = isHalf ? printed : ['spread'];
  const picture = { width: ground.imageWidth ?? 0, height: ground.imageHeight ?? 0 };
  return sides.reduce((next, each) => {
    const { fill: _white, owner: _shop, ...place } = newBackground(page, each);
    if (page.objects.includes(ground) && place.name === ground.name) return next;
    const laid = { ...ground, ...place, ...coverHolder(picture, place) };
    return layGround(next, side && !isHalf ? halfOfGround(laid, page, side) : laid);
  }, page);
}
