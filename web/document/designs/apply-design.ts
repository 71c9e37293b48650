import { withTitleInDesign } from '../calendar/title';
import { mapPages } from '../changes';
import type { ProductInfo } from '../context';
import { isOnSide, sidesOf } from '../layout/sides';
import { along, type Marks, marksOnCover, sideAlong } from '../layout/slots';
import { withSpineLikeTitle } from '../pages/cover-title';
import { isShaped, withMask, withoutDesignLook, withoutLook } from '../placement/looks';
import { coverAnew, editsOf, fillHolder } from '../placement/placement';
import { overlapOf } from '../placement/push-neighbours';
import { hasHalves, offeredFontSize } from '../product-rules';
import { productKind } from '../product-traits';
import {
  isEmptyHolder,
  isFilled,
  type Page,
  type PageObject,
  type Photo,
  type Project,
  type Size,
  SPINE_TEXT,
} from '../project';
import { isSticker, newBackground, newClipart, newHolder, newOverlay, newText } from '../templates';
import { styleOfFace } from '../texts/fonts';
import { isWritten } from '../texts/is-printed';
import { textRoleOf } from '../texts/text-roles';
import { halfOfGround } from './grounds';
import { intoHolders, intoTexts, likePhoto, likeText } from './keep-content';
import { withSign } from './packs/palette';
import type { Design, DesignElement, DesignSheet } from './read-design';

/**
 * Puts a theme's designs on all pages: its cover on the cover, the others in turn on the pages that follow, which stay as they
 * are where there is only a cover. Cards and wall pictures have the first one on all of them.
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

/** A design on all pages, each with its sheet. Photos of a page that has no places for any go on to one that has. */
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
/** The customer's photos. */
const photosOn = (page: Page) =>
  page.objects.filter(isFilled).flatMap((photo) => (isOfDesign(photo, page) ? [] : withoutDesignLook(photo)));

/** A photo that belongs to the page's design, and goes with it. */
const isOfDesign = (object: PageObject, { idPageId }: Page): boolean =>
  !!idPageId && !!object.isContentLockedByDesign && isFilled(object);

export interface DesignPlace {
  readonly project: Project;
  readonly page: Page;
  readonly product: ProductInfo;
  /** Photos for the design's holders; those of the page where missing. */
  readonly photos?: readonly Photo[];
}

/** Cards and wall pictures lie as their designs do; books and calendars have one shape. */
export const suitsProject = (
  { pagePosition }: { readonly pagePosition: string },
  { orientation }: Pick<Project, 'orientation'>,
  { preview }: Pick<ProductInfo, 'preview'>,
): boolean => productKind(preview) !== 'INPAGE' || pagePosition === (orientation === 'portrait' ? 'P' : 'L');

/** Covers take designs for covers, and spreads those for spreads. */
export const suitsPage = ({ isForCover, isSpread }: Design, { kind }: Page): boolean =>
  isForCover === (kind === 'cover') && isSpread === (kind === 'spread');

/**
 * The page with a design on it, which may have been made for another size. Its photo holders stay, unless the design
 * brings its own: then the photos move into those. All photos and words of the customer's stay on the page.
 */
export function applyDesign(place: DesignPlace, design: Design): Page {
  const { project, page, product, photos = photosOn(page) } = place;
  const { id, isSpread, hasHolders, sheets } = design;
  const used = isSpread ? sheets : [sheetFor(design, project.pages.indexOf(page))];
  const fresh = used.flatMap((sheet, half) =>
    sheet.elements.flatMap((element) => placed(element, { ...place, sheet, isRight: half === 1 }) ?? []),
  );
  const kept = keptOn(page);
  const own = only(kept, 'background');
  const { texts, taken } = intoTexts(only(fresh, 'text'), only(kept, 'text'), page);
  const isHolder = ({ elementType }: PageObject) => hasHolders && elementType === 'image';
  // Photos that stay where they are look like those of the design on their side, unless the customer gave them a shape.
  const samples = productKind(product.preview) === 'INPAGE' ? [] : only(fresh, 'image').filter(isEmptyHolder);
  const sampleFor = (photo: Photo) => {
    const side = isOnSide(photo, page, 'right', product) ? 'right' : 'left';
    return samples.find((sample) => isOnSide(sample, page, side, product));
  };
  const alike = (object: PageObject): PageObject => {
    if (object.elementType === 'text') return likeText(object, texts[0]);
    return isFilled(object) && (wasHoused(page) || !isShaped(object)) ? likePhoto(object, sampleFor(object)) : object;
  };
  return withSpineLikeTitle({
    ...page,
    ...(hasHolders && { layoutId: undefined, leftLayoutId: undefined, rightLayoutId: undefined }),
    idPageId: id,
    takesNoPhotos: used[0]?.isLocked,
    objects: [
      ...only(fresh, 'background').filter(({ name }) => own.every((each) => !each.isSpread && each.name !== name)),
      ...own,
      ...only(fresh, 'overlay'),
      ...only(fresh, 'image').filter(isFilled),
      ...(hasHolders ? housed(place, only(fresh, 'image').filter(isEmptyHolder), photos) : []),
      ...kept
        .filter((object) => object.elementType !== 'background' && !isHolder(object) && !taken.has(object))
        .map(alike),
      // Where the design doesn't know of the photos, its ornaments don't lie on them.
      ...only(fresh, 'clipart').filter((ornament) => hasHolders || !photos.some((photo) => overlapOf(ornament, photo))),
      ...texts,
    ],
  });
}

/** The page without what a design brought to it. */
function withoutDesign(page: Page): Page {
  if (!page.idPageId) return page;
  return { ...page, idPageId: undefined, takesNoPhotos: undefined, objects: keptOn(page) };
}

type Kind = PageObject['elementType'];
const only = <K extends Kind>(objects: readonly PageObject[], kind: K) =>
  objects.filter((object): object is Extract<PageObject, { elementType: K }> => object.elementType === kind);

/** What stays when a page gets another design. Ornaments, blank texts and borders go if they came with the one before. */
function keptOn(page: Page): readonly PageObject[] {
  const { objects, idPageId } = page;
  const kept = objects.filter((object) => {
    if (object.name === SPINE_TEXT) return true;
    if (isOfDesign(object, page)) return false;
    if (object.elementType === 'background') return object.owner === 'user' && !!object.currentImageName;
    if (object.elementType === 'overlay') return false;
    if (object.elementType === 'clipart') return !idPageId || isSticker(object);
    return object.elementType !== 'text' || !idPageId || !!textRoleOf(object) || isWritten(object);
  });
  return kept.map((object) => (object.elementType === 'image' ? withoutDesignLook(object) : object));
}

/** Whether the holders of a page came with its design: it has no layout then. */
const wasHoused = ({ idPageId, layoutId, leftLayoutId, rightLayoutId }: Page): boolean =>
  !!idPageId && !layoutId && !leftLayoutId && !rightLayoutId;

/** The photos in the design's holders. Those of a book's back cover stay there, and the look of the design before goes. */
function housed({ page, product }: DesignPlace, holders: readonly Photo[], placed: readonly Photo[]) {
  const photos = wasHoused(page) ? placed.map(withoutLook) : placed;
  if (page.kind !== 'cover' || !hasHalves(page, product)) return intoHolders(holders, photos);
  return (['left', 'right'] as const).flatMap((side) => {
    const isThere = (object: Photo) => isOnSide(object, page, side, product);
    return intoHolders(holders.filter(isThere), photos.filter(isThere));
  });
}

interface Place extends DesignPlace {
  readonly sheet: DesignSheet;
  readonly isRight: boolean;
}

/** An element of a design as an object of the page; nothing on a half that isn't printed. */
function placed(element: DesignElement, place: Place): PageObject | undefined {
  const { page, sheet, isRight } = place;
  const { type, src, w, h } = element;
  const half = isRight ? 'right' : 'left';
  const sides = page.kind === 'spread' ? sidesOf(place.project, page, place.product) : undefined;
  const isPrinted = !sides || sides.includes(half);
  const rights = {
    isContentLockedByDesign: element.cl,
    ...(element.acul === false && { mayContentBeUnlocked: false }),
    ...(element.bda === false && { hasHint: false }),
  };
  if (type === 'background' || type === 'overlay') {
    if (!element.is && !isPrinted) return undefined;
    const side = element.is ? 'spread' : half;
    const plain = type === 'overlay' ? newOverlay(page, side, src) : { ...newBackground(page, side), fill: undefined };
    const ground = { ...plain, ...pictureOf(element, plain), currentImageName: src, ...rights };
    return element.is && sides?.length === 1 ? halfOfGround(ground, page, sides[0]!) : ground;
  }
  if (!isPrinted) return undefined;
  const [across, down] = [page.width / sheet.width, page.height / sheet.height];
  // The right half's own corner lies before the fold by its bleed.
  const left = element.x + (isRight ? sheet.width / 2 - sheet.bleed : 0);
  const marks = marksAcross(place);
  const settings = {
    angle: element.a,
    isLockedByDesign: element.ol,
    ...(element.aoul === false && { mayBeUnlocked: false }),
    ...rights,
  };
  if (type === 'image') {
    const [start, end] = sideAlong(left, w, marks);
    const box = { left: start, top: element.y * down, width: end - start, height: h * down };
    const holder = { ...newHolder(box), ...settings, ...lookOf(element), ...(element.sn && { slot: element.sn }) };
    // Nobody could fill a place that stayed empty for good.
    return element.photo ? fillHolder(holder, element.photo) : { ...holder, isContentLockedByDesign: false };
  }
  // What has a shape of its own keeps it, and stays where its middle was. Words have the same part of the page's width.
  const size = Math.min(across, down);
  const width = w * (type === 'text' ? across : size);
  const box = {
    left: along(left + w / 2, marks) - width / 2,
    top: (element.y + h / 2) * down - (h * size) / 2,
    width,
    height: h * size,
  };
  if (type === 'clipart') return { ...newClipart(src, box), ...pictureOf(element, box), ...settings };
  return {
    ...newText(element.pt, box),
    ...settings,
    ...styleOfFace(element.f),
    isPT: element.isPT,
    textType: element.text_type === 'type_normal' ? undefined : element.text_type,
    fontSize: offeredFontSize(element.fs * size, place.product),
    fill: withSign(element.fc),
    ...(element.backgroundColor && { backgroundColor: withSign(element.backgroundColor) }),
    textAlign: element.textAlign,
  };
}

/** Edges of a sheet and of the page. A book's cover may have another spine than the one that the sheet was drawn for. */
function marksAcross({ page, project, product, sheet }: Place): Marks {
  const { width, bleed: b, spine: s } = sheet;
  if (s === undefined || !hasHalves(page, product))
    return [
      [0, 0],
      [width, page.width],
    ];
  return marksOnCover({ w: width - 2 * b - s, b, s }, page, project, product);
}

/** The part of a design's picture that was chosen, in a box of the page, and how the picture was edited. */
function pictureOf(element: DesignElement, { width, height }: Size) {
  const { w, h, iw, ih, cx = (iw - w) / 2, cy = (ih - h) / 2, r } = element;
  const drawn = { width: w, height: h, imageWidth: iw, imageHeight: ih, cropX: cx, cropY: cy };
  return { ...coverAnew(drawn, width, height), ...(r && { rotation: r }), ...editsOf(element) };
}

/** The border or mask that photos get in a design's holder. */
function lookOf({ mask, stroke, strokeWidth }: DesignElement): Partial<Photo> {
  if (mask) return { maskImage: withMask({} as Photo, mask).maskImage, isDressedByDesign: true };
  if (!stroke || !strokeWidth) return {};
  return { stroke: withSign(stroke), borderWidth: strokeWidth, isDressedByDesign: true };
}
