import type { ProductInfo } from '../context';
import { isOnSide, liesAcross, type PageSide } from '../layout/sides';
import { resizeHolder } from '../placement/placement';
import { type Box, type Page, type Photo, POINT, type Text } from '../project';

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

/** Adds a text to one side of a page. The photos for which `mayGive` returns `true` make room for it. */
export function withTextInRoom(
  page: Page,
  text: Text,
  side: PageSide,
  product: ProductInfo,
  mayGive: (photo: Photo) => boolean = () => true,
): Page {
  const shifted: { elementId: string; top: number; height: number }[] = [];
  const objects = page.objects.map((object) => {
    if (object.elementType !== 'image' || object.angle || !mayGive(object)) return object;
    if (!isOnSide(object, page, side, product) && !liesAcross(object, page)) return object;
    const band = bandBeside(object, text);
    if (!band || band.height < LEAST) return object;
    const { elementId, top, height } = object;
    shifted.push({ elementId, top, height });
    return inBand(object, band);
  });
  return { ...page, objects: [...objects, shifted.length ? { ...text, shiftedImages: shifted } : text] };
}

/**
 * Gives photos the room back that a removed text took. Photos that were laid out again since then stay as they are. A
 * text that was replaced under the same name doesn't count as removed.
 */
export function withRoomRestored(page: Page, former?: Page): Page {
  if (!former || page === former) return page;
  const there = new Set(page.objects.map(({ name }) => name));
  const gone = former.objects.filter(
    (object): object is Text => object.elementType === 'text' && !!object.shiftedImages && !there.has(object.name),
  );
  return gone.reduce((freed, text) => {
    const before = new Map(text.shiftedImages!.map((image) => [image.elementId, image]));
    const touches = (photo: Photo) =>
      [photo.top - text.top - text.height, photo.top + photo.height - text.top].some((gap) => Math.abs(gap) < 1e-3);
    const objects = freed.objects.map((object) => {
      const was = before.get(object.elementId);
      return was && object.elementType === 'image' && touches(object) ? inBand(object, was) : object;
    });
    return { ...freed, objects };
  }, page);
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

const inBand = (photo: Photo, { top, height }: Pick<Box, 'top' | 'height'>): Photo => ({
  ...resizeHolder(photo, photo.width, height),
  top,
});
