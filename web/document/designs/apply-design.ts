import { withTitleInDesign } from '../calendar/title';
import { mapPages } from '../changes';
import type { ProductInfo } from '../context';
import { isTaken } from '../layout/free-room';
import { withWordsFree } from '../layout/keep-finished';
import { isOnSide } from '../layout/sides';
import { withSpineLikeTitle } from '../pages/cover-title';
import { boundsOf } from '../placement/bounds';
import { isShaped, withoutDesignLook, withoutLook } from '../placement/looks';
import { overlapOf } from '../placement/push-neighbours';
import { hasHalves } from '../product-rules';
import { productKind } from '../product-traits';
import {
  canBeGrouped,
  isEmptyHolder,
  isFilled,
  isLockedByCustomer,
  type Page,
  type PageObject,
  type Photo,
  type Project,
  SPINE_TEXT,
} from '../project';
import { isSticker } from '../templates';
import { isWritten } from '../texts/is-printed';
import { textRoleOf } from '../texts/text-roles';
import { wordsAreaAround } from '../texts/words-area';
import { intoHolders, intoTexts, likePhoto, likeText, withoutDesignFace, withWordsApart } from './keep-content';
import { placeElement } from './place-element';
import type { Design, DesignSheet } from './read-design';

/**
 * Applies a theme's designs to all pages: the cover's to the cover, and the others in turn to the following pages,
 * which stay as they are if there are no others. Cards and wall pictures get the first design on all pages.
 */
export function applyTheme(
  project: Project,
  themeId: string,
  designs: readonly Design[],
  product: ProductInfo,
): Project {
  const forCover = designs.find(({ isForCover }) => isForCover);
  const others = designs.filter(({ isForCover }) => !isForCover);
  const forAll = productKind(product.preview) === 'INPAGE' ? others[0] : undefined;
  let next = 0;
  const designed = forAll
    ? applyToAll(project, forAll, product)
    : mapPages(project, (page) => {
        const design = page.kind === 'cover' ? forCover : others[next++ % others.length];
        if (design) return applyDesign({ project, page, product }, design);
        return forCover && !others.length ? page : withoutDesign(page);
      });
  return withTitleInDesign({ ...designed, design: { ...project.design, packCode: undefined, themeId } });
}

/** Applies a design to all pages, each with its own sheet. Photos on pages without holders move to one with some. */
export function applyToAll(project: Project, design: Design, product: ProductInfo): Project {
  const { pages } = project;
  const hasPlaces = (index: number) => sheetFor(design, index).elements.some(({ type }) => type === 'image');
  const homes = pages.flatMap((_, index) => (design.hasHolders && hasPlaces(index) ? index : []));
  const photos = pages.map((): Photo[] => []);
  pages.forEach((page, index) => {
    const home = homes.find((each) => each >= index) ?? homes.at(-1);
    photos[home ?? index]!.push(...photosOn(page));
  });
  return mapPages(project, (page, index) =>
    applyDesign({ project, page, product, ...(homes.length && { photos: photos[index]! }) }, design),
  );
}

const sheetFor = ({ sheets }: Design, index: number): DesignSheet => sheets[Math.min(index, sheets.length - 1)]!;
/** The customer's photos on a page that a design may move. */
const photosOn = (page: Page) =>
  page.objects
    .filter(isFilled)
    .flatMap((photo) => (isOfDesign(photo, page) || isLockedByCustomer(photo) ? [] : withoutDesignLook(photo)));

/** Whether an object is a photo that belongs to the page's design, and is removed with it. */
const isOfDesign = (object: PageObject, { idPageId }: Page): boolean =>
  !!idPageId && !!object.isContentLockedByDesign && isFilled(object);

export interface DesignPlace {
  readonly project: Project;
  readonly page: Page;
  readonly product: ProductInfo;
  /** Photos for the holders of the design. The photos of the page by default. */
  readonly photos?: readonly Photo[];
}

/** Whether a design has the project's orientation. Books and calendars only have designs of one shape. */
export const suitsProject = (
  { pagePosition }: { readonly pagePosition: string },
  { orientation }: Pick<Project, 'orientation'>,
  { preview }: Pick<ProductInfo, 'preview'>,
): boolean => productKind(preview) !== 'INPAGE' || pagePosition === (orientation === 'portrait' ? 'P' : 'L');

/** Whether a design is for this kind of page: a cover, a spread or a single page. */
export const suitsPage = ({ isForCover, isSpread }: Design, { kind }: Page): boolean =>
  isForCover === (kind === 'cover') && isSpread === (kind === 'spread');

/**
 * Applies a design to a page, whose size may differ from the design's. The page keeps its photo holders unless the
 * design has its own; the photos then move into those. All photos and texts of the customer stay on the page.
 */
export function applyDesign(place: DesignPlace, design: Design): Page {
  const { project, page, product, photos = photosOn(page) } = place;
  const { id, isSpread, hasHolders, sheets } = design;
  const used = isSpread ? sheets : [sheetFor(design, project.pages.indexOf(page))];
  const fresh = used.flatMap((sheet, half) =>
    sheet.elements.flatMap((element) => placeElement(element, { ...place, sheet, isRight: half === 1 }) ?? []),
  );
  // A locked photo stands for the design's places below it.
  const holders = only(fresh, 'image').filter((image) => isEmptyHolder(image) && !isTaken(image, page));
  const kept = keptOn(page);
  const own = only(kept, 'background');
  const free = only(kept, 'text').filter((text) => !isLockedByCustomer(text));
  const { texts, taken } = intoTexts(only(fresh, 'text'), free, page);
  const isHolder = (object: PageObject) => hasHolders && object.elementType === 'image' && !isLockedByCustomer(object);
  // Photos that keep their place look like the design's photos on their side, unless they have a shape.
  const samples = productKind(product.preview) === 'INPAGE' ? [] : only(fresh, 'image').filter(isEmptyHolder);
  const sampleFor = (photo: Photo) => {
    const side = isOnSide(photo, page, 'right', product) ? 'right' : 'left';
    return samples.find((sample) => isOnSide(sample, page, side, product));
  };
  const alike = (object: PageObject): PageObject => {
    if (isLockedByCustomer(object)) return object;
    if (object.elementType === 'text') return likeText(object, texts[0]);
    return isFilled(object) && (hadDesignHolders(page) || !isShaped(object))
      ? likePhoto(object, sampleFor(object))
      : object;
  };
  const designed: Page = {
    ...page,
    ...(hasHolders && { layoutId: undefined, leftLayoutId: undefined, rightLayoutId: undefined }),
    idPageId: id,
    takesNoPhotos: used[0]?.isLocked,
    objects: [
      ...only(fresh, 'background').filter(({ name }) => own.every((each) => !each.isSpread && each.name !== name)),
      ...own,
      ...only(fresh, 'overlay'),
      ...only(fresh, 'image').filter(isFilled),
      ...(hasHolders ? fillDesignHolders(place, holders, photos) : []),
      ...kept
        .filter((object) => object.elementType !== 'background' && !isHolder(object) && !taken.has(object))
        .map(alike),
      // If the design has no holders, its ornaments must not cover photos.
      ...only(fresh, 'clipart').filter((ornament) => hasHolders || !photos.some((photo) => overlapOf(ornament, photo))),
      ...texts,
    ],
  };
  const apart = withWordsApart(designed, page, texts, (text) => wordsAreaAround(text, designed, project, product));
  return withSpineLikeTitle(withRoomForWords({ ...place, page: apart }, page));
}

/**
 * Makes room for the customer's texts that found no free place beside the photos. Photos stay as they are where the
 * design has ornaments or texts on them.
 */
function withRoomForWords({ page, project, product }: DesignPlace, before: Page): Page {
  const known = new Set(before.objects.map(({ elementId }) => elementId));
  const drawn = page.objects.filter(
    ({ elementId, elementType }) => !known.has(elementId) && elementType !== 'image' && elementType !== 'background',
  );
  const isPlain = (photo: Photo) => !drawn.some((object) => overlapOf(boundsOf(photo), boundsOf(object)));
  const sides = hasHalves(page, product) ? (['left', 'right'] as const) : (['left'] as const);
  return sides.reduce((next, side) => {
    const photos = only(page.objects, 'image').filter((photo) => isOnSide(photo, page, side, product));
    return photos.every(isPlain) ? withWordsFree({ project, product, page: next, side }, before) : next;
  }, page);
}

/** Removes everything from a page that came with its design. */
function withoutDesign(page: Page): Page {
  if (!page.idPageId) return page;
  return { ...page, idPageId: undefined, takesNoPhotos: undefined, objects: keptOn(page) };
}

type Kind = PageObject['elementType'];
const only = <K extends Kind>(objects: readonly PageObject[], kind: K) =>
  objects.filter((object): object is Extract<PageObject, { elementType: K }> => object.elementType === kind);

/** What stays when a page gets another design. Ornaments, blank texts and borders of the previous one don't. */
function keptOn(page: Page): readonly PageObject[] {
  const { objects, idPageId } = page;
  const kept = objects.filter((object) => {
    if (object.name === SPINE_TEXT || (isLockedByCustomer(object) && canBeGrouped(object))) return true;
    if (isOfDesign(object, page)) return false;
    if (object.elementType === 'background') return object.owner === 'user' && !!object.currentImageName;
    if (object.elementType === 'overlay') return false;
    if (object.elementType === 'clipart') return !idPageId || isSticker(object);
    return object.elementType !== 'text' || !idPageId || !!textRoleOf(object) || isWritten(object);
  });
  return kept.map((object) => {
    if (object.elementType === 'text') return withoutDesignFace(object);
    return object.elementType === 'image' ? withoutDesignLook(object) : object;
  });
}

/** Whether the holders of a page came with its design. Such a page has no layout. */
const hadDesignHolders = ({ idPageId, layoutId, leftLayoutId, rightLayoutId }: Page): boolean =>
  !!idPageId && !layoutId && !leftLayoutId && !rightLayoutId;

/** Puts photos into the design's holders, without the previous design's look. Those on a book's back stay there. */
function fillDesignHolders({ page, product }: DesignPlace, holders: readonly Photo[], placed: readonly Photo[]) {
  const photos = hadDesignHolders(page) ? placed.map(withoutLook) : placed;
  if (page.kind !== 'cover' || !hasHalves(page, product)) return intoHolders(holders, photos);
  return (['left', 'right'] as const).flatMap((side) => {
    const isThere = (object: Photo) => isOnSide(object, page, side, product);
    return intoHolders(holders.filter(isThere), photos.filter(isThere));
  });
}
