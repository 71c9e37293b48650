import { withObjectsOf } from '../changes';
import type { ProductInfo } from '../context';
import { isOnSide, liesAcross, type PageSide } from '../layout/sides';
import { enclosing } from '../placement/bounds';
import { refillHolder, resizeHolder } from '../placement/placement';
import { type Box, type Page, type PageObject, type Photo, POINT, type ShiftedImage, type Text } from '../project';

/** The smallest height at which a photo is worth showing, in centimetres. */
const LEAST = 0.5;

/** The part of a photo above or below a box, whichever is higher. `undefined` if photo and box don't overlap. */
export function bandBeside(photo: Box, box: Box): Pick<Box, 'top' | 'height'> | undefined {
  const [bottom, boxBottom] = [photo.top + photo.height, box.top + box.height];
  const meets =
    photo.left < box.left + box.width &&
    box.left < photo.left + photo.width &&
    photo.top < boxBottom &&
    box.top < bottom;
  if (!meets) return undefined;
  const [above, below] = [
    { top: photo.top, height: box.top - photo.top },
    { top: boxBottom, height: bottom - boxBottom },
  ];
  return above.height >= below.height ? above : below;
}

/** If a photo would lose more than this share of its height to a text, all photos of its side become lower instead. */
const MOST_LOST = 1 / 2;

/** Adds a text to one side of a page. The photos for which `mayGive` returns `true` make room for it. */
export function withTextInRoom(
  page: Page,
  text: Text,
  side: PageSide,
  product: ProductInfo,
  mayGive: (photo: Photo) => boolean = () => true,
): Page {
  const photos = page.objects.filter(
    (object): object is Photo =>
      object.elementType === 'image' &&
      !object.angle &&
      mayGive(object) &&
      (isOnSide(object, page, side, product) || liesAcross(object, page)),
  );
  const bands = new Map(photos.map((photo) => [photo, bandBeside(photo, text)]));
  const isCutShort = [...bands].some(([{ height }, band]) => band && band.height < height * (1 - MOST_LOST));
  const squeezed = isCutShort && photos.length > 1 ? squeezeBeside(photos, text) : undefined;
  const objects = page.objects.map((object) => {
    if (object.elementType !== 'image') return object;
    const band = squeezed?.get(object) ?? bands.get(object);
    if (!band || band.height < LEAST) return object;
    return { ...resizeHolder(object, object.width, band.height), top: band.top };
  });
  return rememberRoom({ ...page, objects: [...objects, text] }, text, page);
}

/** Makes all photos a little lower, so that they lie together above or below a box. Undefined if that isn't enough. */
function squeezeBeside(
  photos: readonly Photo[],
  box: Box,
): ReadonlyMap<Photo, Pick<Box, 'top' | 'height'>> | undefined {
  const block = photos.reduce(enclosing, photos[0]!);
  const room = bandBeside(block, box) ?? block;
  const share = room.height / block.height;
  if (share < 2 / 3) return undefined;
  return new Map(
    photos.map((photo) => [photo, { top: room.top + (photo.top - block.top) * share, height: photo.height * share }]),
  );
}

/** Notes on a text which photos made room for it, so that they get their room back when it is removed. */
export function rememberRoom(page: Page, { elementId: textId }: Text, former: Page): Page {
  const known = new Map(former.objects.map((object) => [object.elementId, object]));
  const shiftedImages = page.objects.flatMap((photo): ShiftedImage | [] => {
    const before = known.get(photo.elementId);
    if (photo.elementType !== 'image' || before?.elementType !== 'image' || isSameBox(photo, before)) return [];
    const { elementId, left, top, width, height } = photo;
    return { elementId, before, after: { left, top, width, height } };
  });
  const objects = page.objects.map((object) =>
    object.elementId === textId && object.elementType === 'text' ? { ...object, shiftedImages } : object,
  );
  return shiftedImages.length ? { ...page, objects } : page;
}

/** Whether two boxes are equal, except for rounding. */
export const isSameBox = (one: Box, other: Box): boolean =>
  (['left', 'top', 'width', 'height'] as const).every((side) => Math.abs(one[side] - other[side]) < 1e-3);

/**
 * Gives photos the room back that a removed text took. If one of them was moved or resized since then, all stay as they
 * are. A text that was replaced under the same name doesn't count as removed.
 */
export function withRoomRestored(page: Page, former?: Page): Page {
  if (!former || page === former) return page;
  const there = new Set(page.objects.map(({ name }) => name));
  const gone = former.objects.flatMap((object) =>
    object.elementType === 'text' && object.shiftedImages && !there.has(object.name) ? [object.shiftedImages] : [],
  );
  return gone.reduce((freed, images) => {
    const shifted = new Map(images.map((image) => [image.elementId, image]));
    const isMoved = (object: PageObject) => {
      const { after } = shifted.get(object.elementId) ?? {};
      return !!after && !isSameBox(object, after);
    };
    if (freed.objects.some(isMoved)) return freed;
    return withObjectsOf(
      freed,
      freed.objects.map((object) => {
        const { before } = shifted.get(object.elementId) ?? {};
        return before && object.elementType === 'image' ? putBack(object, before) : object;
      }),
    );
  }, page);
}

/** Puts a photo back to its former place. Another photo that the customer chose since then fills that place. */
function putBack(photo: Photo, before: Photo): Photo {
  const { left, top, width, height, angle, isFitImage, fillWidth, fillHeight } = before;
  const place = { left, top, width, height, angle, isFitImage, fillWidth, fillHeight };
  const isSame = photo.currentImageName === before.currentImageName && photo.rotation === before.rotation;
  const { imageWidth, imageHeight, cropX, cropY } = before;
  return isSame ? { ...photo, ...place, imageWidth, imageHeight, cropX, cropY } : refillHolder({ ...photo, ...place });
}

/** The approximate place of the words in a text's box, in which they are vertically centred. */
export function wordsIn(box: Box & Pick<Text, 'text' | 'pt' | 'fontSize' | 'textAlign'>): Box {
  const { left, top, width, height, fontSize, textAlign } = box;
  // The placeholder counts as well, because a design may print it.
  const text = box.text || (box.pt ?? '');
  const size = fontSize * POINT;
  const lengths = text.split('\n').map((line) => line.length * size * 0.5);
  const lines = lengths.reduce((sum, length) => sum + Math.max(1, Math.ceil(length / width)), 0);
  const [wide, high] = [Math.min(width, Math.max(...lengths)), Math.min(height, lines * size * 1.2)];
  const before = textAlign === 'center' ? 0.5 : textAlign === 'right' ? 1 : 0;
  return { left: left + (width - wide) * before, top: top + (height - high) / 2, width: wide, height: high };
}
