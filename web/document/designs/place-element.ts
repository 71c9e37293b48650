import type { ProductInfo } from '../context';
import { sidesOf } from '../layout/sides';
import { along, type Marks, marksOnCover, sideAlong } from '../layout/slots';
import { withMask } from '../placement/looks';
import { refitPicture, editsOf, fillHolder } from '../placement/placement';
import { hasHalves, offeredFontSize } from '../product-rules';
import type { Page, PageObject, Photo, Project, Size } from '../project';
import { newBackground, newClipart, newHolder, newOverlay, newText } from '../templates';
import { styleOfFace } from '../texts/fonts';
import { halfOfGround } from './grounds';
import { withSign } from './packs/palette';
import type { DesignElement, DesignSheet } from './read-design';

interface Place {
  readonly project: Project;
  readonly page: Page;
  readonly product: ProductInfo;
  readonly sheet: DesignSheet;
  /** The sheet belongs to the right half of a spread. */
  readonly isRight: boolean;
}

/** Creates the page object for an element of a design. `undefined` on a half that isn't printed. */
export function placeElement(element: DesignElement, place: Place): PageObject | undefined {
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
  // The origin of the right half is one bleed to the left of the fold.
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
    // An empty holder must not be locked, because nobody could fill it.
    return element.photo ? fillHolder(holder, element.photo) : { ...holder, isContentLockedByDesign: false };
  }
  // Cliparts keep their proportions, texts their share of the page's width, and both their centre.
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

/** The edges of a sheet and of the page. A cover's spine may differ from the one the sheet was drawn for. */
function marksAcross({ page, project, product, sheet }: Place): Marks {
  const { width, bleed: b, spine: s } = sheet;
  if (s === undefined || !hasHalves(page, product))
    return [
      [0, 0],
      [width, page.width],
    ];
  return marksOnCover({ w: width - 2 * b - s, b, s }, page, project, product);
}

/** The crop of a design's picture, fitted to a box of the page, and the edits of the picture. */
function pictureOf(element: DesignElement, { width, height }: Size) {
  const { w, h, iw, ih, cx = (iw - w) / 2, cy = (ih - h) / 2, r } = element;
  const drawn = { width: w, height: h, imageWidth: iw, imageHeight: ih, cropX: cx, cropY: cy };
  return { ...refitPicture(drawn, width, height), ...(r && { rotation: r }), ...editsOf(element) };
}

/** The border or mask of photos in the design's holder. */
function lookOf({ mask, stroke, strokeWidth }: DesignElement): Partial<Photo> {
  if (mask) return { maskImage: withMask({} as Photo, mask).maskImage, isDressedByDesign: true };
  if (!stroke || !strokeWidth) return {};
  return { stroke: withSign(stroke), borderWidth: strokeWidth, isDressedByDesign: true };
}
