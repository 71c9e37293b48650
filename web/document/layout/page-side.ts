import { photoOn } from '../changes';
import type { ProductInfo } from '../context';
import { spineOf } from '../pages/spine';
import { bleedOf, hasHalves } from '../product-rules';
import {
  type Background,
  type Box,
  isEmptyHolder,
  isFilled,
  isLockedByCustomer,
  type Page,
  type PageObject,
  type Photo,
  type Project,
  SPINE_TEXT,
  type Text,
} from '../project';
import { spansPage } from '../stored/halves';
import { isPrinted } from '../texts/is-printed';
import { textRoleOf } from '../texts/text-roles';
import { sortImageObjects } from './reading-order';
import { isOnSide, type PageSide } from './sides';

/** One side of a page, with everything that a layout depends on. */
export interface Place {
  readonly project: Project;
  readonly product: ProductInfo;
  readonly page: Page;
  readonly side: PageSide;
}

/** The photos and texts that a new layout may move on a side, grouped by how it treats them. */
export interface SideContent {
  /** Holders with a photo, in reading order. */
  readonly photos: readonly Photo[];
  readonly emptyHolders: readonly Photo[];
  /** Texts that were written by the customer or that a design prints. */
  readonly texts: readonly Text[];
  /** Texts that still show only their placeholder. */
  readonly blankTexts: readonly Text[];
  /** Body texts, written or not. In a layout, each takes the place of a photo. */
  readonly bodies: readonly Text[];
}

export function contentOf({ page, side, product }: Omit<Place, 'project'>): SideContent {
  const there = page.objects.filter((object) => !isLockedByCustomer(object) && isOnSide(object, page, side, product));
  const all = there.filter((object): object is Text => object.elementType === 'text' && object.name !== SPINE_TEXT);
  const texts = all.filter((text) => !textRoleOf(text));
  return {
    photos: sortImageObjects(there.filter(isFilled)),
    emptyHolders: there.filter(isEmptyHolder),
    texts: texts.filter((text) => isPrinted(text)),
    blankTexts: texts.filter((text) => !isPrinted(text)),
    bodies: all.filter((text) => textRoleOf(text) === 'body'),
  };
}

/**
 * The photo that fills a side as its background, as its `Image`. Undefined if there are other photos on the side, or on
 * both sides if the background lies across the fold. A photo behind several pages is decoration.
 */
export function groundPhoto({ project, page, side, product }: Place): string | undefined {
  const ground = page.objects.find(
    (object): object is Background =>
      object.elementType === 'background' &&
      !!photoOn(object) &&
      (spansPage(object, page) || isOnSide(object, page, side, product)),
  );
  if (!ground) return undefined;
  const image = photoOn(ground);
  const isThere = (object: PageObject) => object.elementType === 'background' && photoOn(object) === image;
  if (project.pages.some(({ id, objects }) => id !== page.id && objects.some(isThere))) return undefined;
  const sides = page.kind === 'spread' && ground.isSpread ? (['left', 'right'] as const) : [side];
  const isSeen = sides.some((each) => !contentOf({ page, side: each, product }).photos.length);
  return isSeen ? image : undefined;
}

/** Whether a side gets no photos automatically: its own are all locked, or one fills it as its background. */
export function isFinished(place: Place): boolean {
  const { photos, emptyHolders } = contentOf(place);
  return !!groundPhoto(place) || (!photos.length && !emptyHolders.length && hasLockedPhoto(place));
}

export const hasLockedPhoto = ({ page, side, product }: Omit<Place, 'project'>): boolean =>
  page.objects.some(
    (object) => isFilled(object) && isLockedByCustomer(object) && isOnSide(object, page, side, product),
  );

/** The photos and texts on both pages of a spread, for a layout that reaches across the fold. */
export function contentOfSpread(place: Omit<Place, 'project'>): SideContent {
  const [left, right] = (['left', 'right'] as const).map((side) => contentOf({ ...place, side }));
  const both = <Field extends keyof SideContent>(field: Field) =>
    [...left![field], ...right![field]] as unknown as SideContent[Field];
  return {
    photos: both('photos'),
    emptyHolders: both('emptyHolders'),
    texts: both('texts'),
    blankTexts: both('blankTexts'),
    bodies: both('bodies'),
  };
}

/** The area of a side within the trim edges. On a cover, it ends at the spine. */
export function areaOf({ page, side, product, project }: Place): Box {
  const bleed = bleedOf(page, project, product);
  const height = page.height - 2 * bleed;
  if (!hasHalves(page, product)) return { left: bleed, top: bleed, width: page.width - 2 * bleed, height };
  const gap = page.kind === 'cover' ? spineOf(page, project, product).width / 2 : 0;
  const width = page.width / 2 - gap - bleed;
  return { left: side === 'left' ? bleed : page.width / 2 + gap, top: bleed, width, height };
}

/**
 * Replaces the objects in `gone` with holders. The side's cliparts and texts come to the front, with texts on top, so
 * that the new photos don't hide them.
 */
export function withHolders(
  { page, side, product }: Omit<Place, 'project'>,
  holders: readonly Photo[],
  gone: ReadonlySet<PageObject>,
  isAcross = false,
): readonly PageObject[] {
  const kept = page.objects.filter((object) => !gone.has(object));
  const front = (type: PageObject['elementType']) =>
    kept.filter(
      (object) =>
        object.elementType === type &&
        object.name !== SPINE_TEXT &&
        (isAcross || isOnSide(object, page, side, product)),
    );
  const over = [...front('clipart'), ...front('text')];
  return [...kept.filter((object) => !over.includes(object)), ...holders, ...over];
}
