import type { ProductInfo } from '../context';
import { spineOf } from '../pages/spine';
import { bleedOf, hasHalves } from '../product-rules';
import {
  type Box,
  isEmptyHolder,
  isFilled,
  type Page,
  type PageObject,
  type Photo,
  type Project,
  SPINE_TEXT,
  type Text,
} from '../project';
import { isPrinted } from '../texts/is-printed';
import { textRoleOf } from '../texts/text-roles';
import { isOnSide, type PageSide } from './sides';

/** One side of a page in its project: all that a layout has to know. */
export interface Place {
  readonly project: Project;
  readonly product: ProductInfo;
  readonly page: Page;
  readonly side: PageSide;
}

/** What lies on a side, by what a new layout does with it. */
export interface SideContent {
  /** Holders with a photo, the lowest first. */
  readonly photos: readonly Photo[];
  readonly emptyHolders: readonly Photo[];
  /** Texts that the customer has written or a design has printed. */
  readonly texts: readonly Text[];
  /** Texts that still say what a new text says. */
  readonly blankTexts: readonly Text[];
  /** Texts, written or not, that take a photo's place in a layout. */
  readonly bodies: readonly Text[];
}

export function contentOf({ page, side, product }: Omit<Place, 'project'>): SideContent {
  const there = page.objects.filter((object) => isOnSide(object, page, side, product));
  const all = there.filter((object): object is Text => object.elementType === 'text' && object.name !== SPINE_TEXT);
  const texts = all.filter((text) => !textRoleOf(text));
  return {
    photos: there.filter(isFilled),
    emptyHolders: there.filter(isEmptyHolder),
    texts: texts.filter((text) => isPrinted(text)),
    blankTexts: texts.filter((text) => !isPrinted(text)),
    bodies: all.filter((text) => textRoleOf(text) === 'body'),
  };
}

/** What lies on both pages of a spread, for a layout that reaches over them. */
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

/** The trimmed area of a side, which on a cover ends at the spine. */
export function areaOf({ page, side, product, project }: Place): Box {
  const bleed = bleedOf(page, project, product);
  const height = page.height - 2 * bleed;
  if (!hasHalves(page, product)) return { left: bleed, top: bleed, width: page.width - 2 * bleed, height };
  const gap = page.kind === 'cover' ? spineOf(page, project, product).width / 2 : 0;
  const width = page.width / 2 - gap - bleed;
  return { left: side === 'left' ? bleed : page.width / 2 + gap, top: bleed, width, height };
}

/** Cliparts and texts of the side come to the front, the texts above the cliparts, so that new photos hide none. */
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
