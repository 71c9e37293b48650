import type { ProductInfo } from '../context';
import { isOnSide, type PageSide, sidesOf } from '../layout/sides';
import { spineOf } from '../pages/spine';
import { withoutLook } from '../placement/looks';
import { editsOf, UNEDITED } from '../placement/placement';
import { bleedOf } from '../product-rules';
import { productKind } from '../product-traits';
import { type Page, type PageObject, type Project, SPINE_TEXT } from '../project';
import { spansPage } from '../stored/halves';
import { fontFace } from '../texts/fonts';

/**
 * Writes a page as the JSON of a design that others can use. Photos are left out unless their holder is locked, and
 * texts become placeholders.
 */
export function designJson(project: Project, page: Page, product: ProductInfo): string {
  const bleed = bleedOf(page, project, product);
  const height = page.height - 2 * bleed;
  const on = (left: number, objects: readonly PageObject[]) =>
    objects.flatMap((object) => elementOf(object, left, page) ?? []);
  if (page.kind === 'cover') {
    const spine = spineOf(page, project, product).width;
    const cover = { w: page.width, h: page.height, b: bleed, s: spine, elements: on(0, page.objects) };
    return JSON.stringify({ type: 'cover', cover });
  }
  if (page.kind === 'page') {
    // The design of a card includes all its pages.
    const shown = productKind(product.preview) === 'INPAGE' ? project.pages : [page];
    const pages = shown.map((each) => ({
      w: each.width - 2 * bleed,
      h: height,
      b: bleed,
      isLockedPage: !!each.takesNoPhotos,
      elements: each.objects.flatMap((object) => elementOf(object, 0, each) ?? []),
    }));
    return JSON.stringify({ type: 'page', pages });
  }
  // The origin of the right half is one bleed to the left of the fold.
  const elementsOf = (side: PageSide) =>
    on(
      side === 'right' ? page.width / 2 - bleed : 0,
      page.objects.filter((object) => !spans(object) && isOnSide(object, page, side, product)),
    );
  const sides = sidesOf(project, page, product);
  const half = (side: PageSide) => ({
    w: page.width / 2 - bleed,
    h: height,
    b: bleed,
    // Objects that span the spread belong to its left half. A single printed half is the design of both.
    elements: [
      ...(side === 'left' ? on(0, page.objects.filter(spans)) : []),
      ...elementsOf(sides.includes(side) ? side : sides[0]!),
    ],
  });
  return JSON.stringify({ type: 'spread', left: half('left'), right: half('right') });
}

/** The objects of a page as its design keeps them, for the design's picture. Photos stay as examples. */
export const keptByDesign = (objects: readonly PageObject[]): readonly PageObject[] =>
  objects.flatMap((object) => {
    if (object.elementType !== 'image') return isOwnPicture(object) ? [] : object;
    return { ...(object.frameOverlayImage ? withoutLook(object) : object), ...UNEDITED };
  });

/** Plain colours and pictures of customers aren't resources of the shop. */
const isOwnPicture = (object: PageObject): boolean =>
  ['background', 'overlay', 'clipart'].includes(object.elementType) &&
  (!('currentImageName' in object && object.currentImageName) || object.owner === 'user');

const spans = (object: PageObject): boolean => 'isSpread' in object && !!object.isSpread;

function elementOf(object: PageObject, from: number, page: Page): object | undefined {
  const {
    elementType: type,
    top: y,
    width: w,
    height: h,
    angle: a,
    isLockedByDesign: ol,
    isContentLockedByDesign: cl,
    mayBeUnlocked: aoul,
    mayContentBeUnlocked: acul,
    hasHint: bda,
  } = object;
  if (type === 'calendar-grid' || object.name === SPINE_TEXT) return undefined;
  const common = { type, x: object.left - from, y, w, h };
  const rights = { a, ol: !!ol, cl: !!cl, aoul: aoul ?? true, acul: acul ?? true, bda };
  if (type === 'text') {
    const { text, pt, textType, isPT, fontSize, fill, backgroundColor = '', textAlign } = object;
    const words = text || pt || '';
    return {
      ...common,
      ...rights,
      text: words,
      pt: words,
      text_type: textType ?? 'type_normal',
      isPT: !!isPT,
      f: fontFace(object),
      fs: fontSize,
      fc: fill.replace('#', ''),
      textAlign,
      backgroundColor: backgroundColor.replace('#', ''),
    };
  }
  const { currentImageName = '', imageWidth: iw = w, imageHeight: ih = h, cropX: cx = 0, cropY: cy = 0 } = object;
  if (type === 'image') {
    const { slot: sn = '', stroke = '', borderWidth: strokeWidth = 0, maskImage = '', frameOverlayImage } = object;
    // Designs don't support frames, and the mask of a frame is useless without it.
    const mask = frameOverlayImage ? '' : maskImage;
    const src = cl ? currentImageName : '';
    return { ...common, ...rights, src, iw: w, ih: h, cx: 0, cy: 0, r: 0, sn, stroke, strokeWidth, mask };
  }
  if (isOwnPicture(object)) return undefined;
  const picture = { src: currentImageName, iw, ih, cx, cy, r: object.rotation ?? 0, ...editsOf(object) };
  if (type === 'clipart') return { ...common, ...rights, ...picture };
  return { ...common, ...rights, ...picture, is: spansPage(object, page) };
}
