import { type PhotoRecord, photoSize } from '../photo-record';
import type { Box, Photo, Point, Size, Text } from '../project';
import { turned } from './bounds';

/**
 * Where a picture lies in its holder. The whole picture, as drawn, is `imageWidth` by `imageHeight`; the holder's corner
 * lies `cropX` and `cropY` inside it. Sizes are in any one unit.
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
 * The picture just covering its holder. A side of zero counts as the holder's, so that a broken file still shows.
 * `across` and `down` tell which part stays when there is too much of it.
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

/** What was done to a picture itself, apart from its turns. It goes wherever the picture goes. */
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

/** A photo as it was taken. */
export const UNEDITED = editsOf({});

/** Puts a photo into a holder, covering it. The holder keeps its place, border, mask and angle, and nothing of the old photo. */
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

/** Shows the photo whole: the holder shrinks to its shape about the same middle, and knows its size before. */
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

/** The photo filling its holder again, after it was shown whole or moved. */
export function refillHolder(holder: Photo): Photo {
  if (!holder.imageWidth || !holder.imageHeight) return holder;
  const box = { ...holder, ...unfittedBox(holder), isFitImage: false };
  return { ...box, ...coverHolder({ width: holder.imageWidth, height: holder.imageHeight }, box) };
}

function unfittedBox(holder: Photo) {
  if (!holder.isFitImage || !holder.fillWidth || !holder.fillHeight) return {};
  return about(holder, { width: holder.fillWidth, height: holder.fillHeight });
}

/** A box of another size about the same middle. */
function about(box: Box, { width, height }: Size): Box {
  return {
    left: box.left + (box.width - width) / 2,
    top: box.top + (box.height - height) / 2,
    width,
    height,
  };
}

/** A box that may show a picture. */
export type Holder = Size & Partial<Picture>;

/** The picture moved within its holder, which it never leaves bare. */
export function panTo<T extends Holder>(holder: T, cropX: number, cropY: number): T {
  const within = (value: number, most: number) => Math.min(Math.max(value, 0), Math.max(most, 0));
  return {
    ...holder,
    cropX: within(cropX, (holder.imageWidth ?? 0) - holder.width),
    cropY: within(cropY, (holder.imageHeight ?? 0) - holder.height),
  };
}

/** The picture moved by the way of the hand, whatever the angle and mirroring of its holder. */
export function pannedBy<T extends Holder>(
  holder: T,
  way: Point,
  { angle, flipX, flipY }: { readonly angle: number; readonly flipX?: boolean; readonly flipY?: boolean },
): T {
  const { x, y } = turned(way, -angle);
  const { cropX = 0, cropY = 0 } = holder;
  return panTo(holder, cropX - x * (flipX ? -1 : 1), cropY - y * (flipY ? -1 : 1));
}

/** How large the picture is shown: 1 where it just covers its holder. */
export function zoomOf({ width, height, imageWidth, imageHeight }: Holder): number {
  if (!imageWidth || !imageHeight) return 1;
  return Math.min(imageWidth / width, imageHeight / height);
}

/** The picture larger or smaller about the middle of its holder, which it always covers. */
export function zoomTo<T extends Holder>(holder: T, zoom: number): T {
  const scale = Math.max(zoom, 1) / zoomOf(holder);
  return holder.imageWidth ? scaled(holder, scale) : holder;
}

/** The picture scaled about the middle of its holder, which may get another size with it. */
export function scaled<T extends Holder>(holder: T, scale: number, { width, height }: Size = holder): T {
  const { imageWidth = 0, imageHeight = 0, cropX = 0, cropY = 0 } = holder;
  const middle = [(cropX + holder.width / 2) * scale, (cropY + holder.height / 2) * scale];
  const larger = { ...holder, width, height, imageWidth: imageWidth * scale, imageHeight: imageHeight * scale };
  return panTo(larger, middle[0]! - width / 2, middle[1]! - height / 2);
}

/** A holder in a new size: the same part of the picture where the shape stays, else as much of it as still covers. */
export function resizeHolder<T extends Holder>(holder: T, width: number, height: number): T {
  const { imageWidth, imageHeight } = holder;
  const size = { width, height };
  if (!imageWidth || !imageHeight) return { ...holder, ...size };
  const sameShape = Math.abs(width / holder.width - height / holder.height) < 1e-6;
  const scale = sameShape ? width / holder.width : Math.max(1, width / imageWidth, height / imageHeight);
  const fitted = 'fillWidth' in holder ? { isFitImage: false } : {};
  return { ...scaled(holder, scale, size), ...fitted };
}

/** A picture in a box of another size, which may be drawn for another page: around the same point, and no nearer than it was. */
export function coverAnew<T extends Holder>(box: T, width: number, height: number): T {
  const { imageWidth, imageHeight } = box;
  if (!imageWidth || !imageHeight) return { ...box, width, height };
  const needed = Math.max(width / imageWidth, height / imageHeight);
  return scaled(box, needed * Math.max(zoomOf(box), 1), { width, height });
}

/** A picture stretched with its box, as cliparts are. */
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

/** The picture itself turned by quarters; the holder stays and is covered anew. */
export function turnPicture<T extends Holder & { rotation?: number }>(holder: T, by: 90 | 180 | 270 | -90): T {
  const rotation = ((holder.rotation ?? 0) + by + 360) % 360;
  if (!holder.imageWidth || !holder.imageHeight) return { ...holder, rotation };
  const { imageWidth: width, imageHeight: height } = holder;
  const size = by % 180 ? { width: height, height: width } : { width, height };
  return { ...holder, rotation, ...coverHolder(size, holder) };
}

/** The holder turned by quarters together with all that it shows. Nothing is cut off that wasn't before. */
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
 * A text in a new size. It hangs from its upper edge, also when it is turned, and grows to the side that its lines don't
 * begin at: centred ones to both.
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
