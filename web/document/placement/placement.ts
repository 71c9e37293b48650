import { type PhotoRecord, photoSize } from '../photo-record';
import type { Box, Photo, Point, Size, Text } from '../project';
import { turned } from './bounds';

/**
 * The place of a picture in its holder. The whole picture is drawn with `imageWidth` and `imageHeight`, and the corner
 * of the holder lies at `cropX` and `cropY` inside it. All sizes have the same unit.
 */
export interface Picture {
  readonly imageWidth: number;
  readonly imageHeight: number;
  readonly cropX: number;
  readonly cropY: number;
}

export type Align = 'start' | 'middle' | 'end';
const share: Record<Align, number> = { start: 0, middle: 0.5, end: 1 };

/**
 * Scales a picture so that it just covers its holder. `across` and `down` tell which part stays visible. A side of zero
 * is replaced by the holder's, so that a broken file is still shown.
 */
export function coverHolder(picture: Size, holder: Size, across: Align = 'middle', down: Align = 'middle'): Picture {
  const [width, height] = [picture.width || holder.width, picture.height || holder.height];
  const scale = Math.max(holder.width / width, holder.height / height);
  const [imageWidth, imageHeight] = [width * scale, height * scale];
  return {
    imageWidth,
    imageHeight,
    cropX: (imageWidth - holder.width) * share[across],
    cropY: (imageHeight - holder.height) * share[down],
  };
}

/** The size of a picture that just fits into a box. */
export function fitSize(picture: Size, box: Size): Size {
  if (!(picture.width > 0 && picture.height > 0)) return { width: box.width, height: box.height };
  const scale = Math.min(box.width / picture.width, box.height / picture.height);
  return { width: picture.width * scale, height: picture.height * scale };
}

/** The edits of a picture, except for its rotation. They stay with the picture when it moves to another holder. */
export const editsOf = ({
  flipX,
  flipY,
  filters,
  optimize,
  opacity,
}: Partial<Pick<Photo, 'flipX' | 'flipY' | 'filters' | 'optimize' | 'opacity'>>) => ({
  flipX,
  flipY,
  filters,
  optimize,
  opacity,
});

export type Edits = ReturnType<typeof editsOf>;

/** The edits of a photo that hasn't been edited. */
export const UNEDITED = editsOf({});

/** Covers a holder with a photo. The holder keeps its place, angle, border and mask, but no edits of the old photo. */
export function fillHolder(holder: Photo, photo: PhotoRecord): Photo {
  const box = { ...holder, ...unfittedBox(holder) };
  return {
    ...box,
    currentImageName: photo.Image,
    imageAlbumCode: photo.albumCode,
    OriginalImageName: photo.imageName,
    owner: 'user',
    isPT: false,
    isFitImage: false,
    ...UNEDITED,
    rotation: photo.rotation,
    ...coverHolder(photoSize(photo), box),
  };
}

export function emptyHolder(holder: Photo): Photo {
  const {
    currentImageName: _name,
    imageAlbumCode: _album,
    OriginalImageName: _original,
    imageWidth: _width,
    imageHeight: _height,
    cropX: _x,
    cropY: _y,
    isFitImage: _fit,
    fillWidth: _fillWidth,
    fillHeight: _fillHeight,
    ...rest
  } = holder;
  return { ...rest, ...unfittedBox(holder), ...UNEDITED, rotation: 0 };
}

/** Shows the whole photo. The holder shrinks around its centre and remembers its previous size. */
export function fitHolder(holder: Photo): Photo {
  const whole = { ...holder, ...unfittedBox(holder) };
  if (!whole.imageWidth || !whole.imageHeight) return holder;
  const size = fitSize({ width: whole.imageWidth, height: whole.imageHeight }, whole);
  return {
    ...whole,
    ...about(whole, size),
    imageWidth: size.width,
    imageHeight: size.height,
    cropX: 0,
    cropY: 0,
    isFitImage: true,
    fillWidth: whole.width,
    fillHeight: whole.height,
  };
}

/** Lets a photo fill its holder again, after it was shown whole or moved. */
export function refillHolder(holder: Photo): Photo {
  if (!holder.imageWidth || !holder.imageHeight) return holder;
  const box = { ...holder, ...unfittedBox(holder), isFitImage: false };
  return { ...box, ...coverHolder({ width: holder.imageWidth, height: holder.imageHeight }, box) };
}

function unfittedBox(holder: Photo) {
  if (!holder.isFitImage || !holder.fillWidth || !holder.fillHeight) return {};
  return about(holder, { width: holder.fillWidth, height: holder.fillHeight });
}

/** A box of another size with the same centre. */
export function about(box: Box, { width, height }: Size): Box {
  return {
    left: box.left + (box.width - width) / 2,
    top: box.top + (box.height - height) / 2,
    width,
    height,
  };
}

/** A box that may show a picture. */
export type Holder = Size & Partial<Picture>;

/** Moves the picture within its holder, but never so far that the holder is partly empty. */
export function panTo<T extends Holder>(holder: T, cropX: number, cropY: number): T {
  const within = (value: number, most: number) => Math.min(Math.max(value, 0), Math.max(most, 0));
  return {
    ...holder,
    cropX: within(cropX, (holder.imageWidth ?? 0) - holder.width),
    cropY: within(cropY, (holder.imageHeight ?? 0) - holder.height),
  };
}

/** Moves the picture as far as the customer dragged it, whatever the holder's angle and mirroring. */
export function pannedBy<T extends Holder>(
  holder: T,
  way: Point,
  { angle, flipX, flipY }: { readonly angle: number; readonly flipX?: boolean; readonly flipY?: boolean },
): T {
  const { x, y } = turned(way, -angle);
  const { cropX = 0, cropY = 0 } = holder;
  return panTo(holder, cropX - x * (flipX ? -1 : 1), cropY - y * (flipY ? -1 : 1));
}

/** The zoom of the picture. It is 1 if the picture just covers its holder. */
export function zoomOf({ width, height, imageWidth, imageHeight }: Holder): number {
  if (!imageWidth || !imageHeight) return 1;
  return Math.min(imageWidth / width, imageHeight / height);
}

/** Zooms the picture about the centre of its holder, which it always covers. */
export function zoomTo<T extends Holder>(holder: T, zoom: number): T {
  const scale = Math.max(zoom, 1) / zoomOf(holder);
  return holder.imageWidth ? scaled(holder, scale) : holder;
}

/** Scales the picture about the centre of its holder, which may be resized at the same time. */
export function scaled<T extends Holder>(holder: T, scale: number, { width, height }: Size = holder): T {
  const { imageWidth = 0, imageHeight = 0, cropX = 0, cropY = 0 } = holder;
  const middle = [(cropX + holder.width / 2) * scale, (cropY + holder.height / 2) * scale];
  const larger = { ...holder, width, height, imageWidth: imageWidth * scale, imageHeight: imageHeight * scale };
  return panTo(larger, middle[0]! - width / 2, middle[1]! - height / 2);
}

/** Resizes a holder. If its shape changes, the picture is only enlarged as far as needed to cover it. */
export function resizeHolder<T extends Holder>(holder: T, width: number, height: number): T {
  const { imageWidth, imageHeight } = holder;
  const size = { width, height };
  if (!imageWidth || !imageHeight) return { ...holder, ...size };
  const sameShape = Math.abs(width / holder.width - height / holder.height) < 1e-6;
  const scale = sameShape ? width / holder.width : Math.max(1, width / imageWidth, height / imageHeight);
  const fitted = 'fillWidth' in holder ? { isFitImage: false } : {};
  return { ...scaled(holder, scale, size), ...fitted };
}

/** Fits a picture to a box of another size, perhaps on another page, with the same centre and the same zoom. */
export function refitPicture<T extends Holder>(box: T, width: number, height: number): T {
  const { imageWidth, imageHeight } = box;
  if (!imageWidth || !imageHeight) return { ...box, width, height };
  const needed = Math.max(width / imageWidth, height / imageHeight);
  return scaled(box, needed * Math.max(zoomOf(box), 1), { width, height });
}

/** Stretches a picture with its box, as is done with cliparts. */
export function stretchPicture<T extends Holder>(holder: T, width: number, height: number): T {
  const [across, down] = [width / holder.width, height / holder.height];
  const { imageWidth = holder.width, imageHeight = holder.height, cropX = 0, cropY = 0 } = holder;
  return {
    ...holder,
    width,
    height,
    imageWidth: imageWidth * across,
    imageHeight: imageHeight * down,
    cropX: cropX * across,
    cropY: cropY * down,
  };
}

/** Rotates the picture by quarter turns. The holder stays in place and is covered again. */
export function turnPicture<T extends Holder & { rotation?: number }>(holder: T, by: 90 | 180 | 270 | -90): T {
  const rotation = ((holder.rotation ?? 0) + by + 360) % 360;
  if (!holder.imageWidth || !holder.imageHeight) return { ...holder, rotation };
  const { imageWidth: width, imageHeight: height } = holder;
  const size = by % 180 ? { width: height, height: width } : { width, height };
  return { ...holder, rotation, ...coverHolder(size, holder) };
}

/** Rotates a holder by quarter turns, together with its picture. No more of the picture is cut off than before. */
export function turnHolder<T extends Holder & Turned>(holder: T, by: 90 | 180 | 270 | -90): T {
  const { width, height, imageWidth = width, imageHeight = height, cropX = 0, cropY = 0 } = holder;
  const quarter = {
    ...holder,
    width: height,
    height: width,
    imageWidth: imageHeight,
    imageHeight: imageWidth,
    cropX: imageHeight - cropY - height,
    cropY: cropX,
    flipX: holder.flipY,
    flipY: holder.flipX,
    rotation: ((holder.rotation ?? 0) + 90) % 360,
  };
  const rest = (by + 270) % 360;
  return rest ? turnHolder(quarter, rest as 90 | 180 | 270) : quarter;
}

interface Turned {
  readonly rotation?: number;
  readonly flipX?: boolean;
  readonly flipY?: boolean;
}

/**
 * Resizes a text. Its upper edge stays in place, even if the text is rotated, and its width grows away from the side
 * where lines begin. Centred texts grow to both sides.
 */
export function withTextSize(text: Text, { width, height }: Size): Text {
  const [wider, higher] = [(width - text.width) / 2, (height - text.height) / 2];
  const across = text.textAlign === 'center' ? 0 : text.textAlign === 'right' ? -wider : wider;
  const { x, y } = turned({ x: across, y: higher }, text.angle);
  return {
    ...text,
    width,
    height,
    left: text.left + x - wider,
    top: text.top + y - higher,
  };
}
