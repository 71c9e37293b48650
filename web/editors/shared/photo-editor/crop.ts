import { type Holder, zoomOf } from '#web/document/placement/placement';
import type { Box, Point } from '#web/document/project';

/**
 * Cropping with a frame that lies on the whole picture. The frame has the aspect ratio of the picture's holder. Its
 * coordinates go from 0 to 1 and refer to the picture as it is shown.
 */

/** A picture in its holder, which may show it mirrored. */
export type Mirrored = Required<Holder> & { readonly flipX?: boolean; readonly flipY?: boolean };

/** The part of the picture that its holder shows. */
export function shownPartOf(picture: Mirrored): Box {
  const { imageWidth, imageHeight, cropX, cropY, flipX, flipY } = picture;
  const [width, height] = [picture.width / imageWidth, picture.height / imageHeight];
  const [left, top] = [cropX / imageWidth, cropY / imageHeight];
  return { left: flipX ? 1 - left - width : left, top: flipY ? 1 - top - height : top, width, height };
}

/** Crops the picture so that its holder shows exactly what is in the frame. */
export function cropTo<T extends Mirrored>(picture: T, { left, top, width, height }: Box): T {
  const [imageWidth, imageHeight] = [picture.width / width, picture.height / height];
  return {
    ...picture,
    imageWidth,
    imageHeight,
    cropX: (picture.flipX ? 1 - left - width : left) * imageWidth,
    cropY: (picture.flipY ? 1 - top - height : top) * imageHeight,
  };
}

/** The largest frame, in the middle of the picture. */
export function largestFrame(picture: Mirrored): Box {
  const { width, height } = shownPartOf(picture);
  const scale = zoomOf(picture);
  return { left: (1 - width * scale) / 2, top: (1 - height * scale) / 2, width: width * scale, height: height * scale };
}

const within = (value: number, least: number, most: number) => Math.min(Math.max(value, least), most);

export const moveFrame = (frame: Box, across: number, down: number): Box => ({
  ...frame,
  left: within(frame.left + across, 0, 1 - frame.width),
  top: within(frame.top + down, 0, 1 - frame.height),
});

/** A corner of the frame. `x` is 0 on the left and 1 on the right, `y` is 0 at the top and 1 at the bottom. */
export interface Corner {
  readonly x: 0 | 1;
  readonly y: 0 | 1;
}

/**
 * Moves one corner towards a point while the opposite one stays. The frame keeps its aspect ratio, stays on the
 * picture, and doesn't become narrower than `least`.
 */
export function pullFrame(frame: Box, { x, y }: Corner, to: Point, least: number): Box {
  const shape = frame.width / frame.height;
  const [fixedX, fixedY] = [frame.left + (1 - x) * frame.width, frame.top + (1 - y) * frame.height];
  const wanted = Math.max(x ? to.x - fixedX : fixedX - to.x, (y ? to.y - fixedY : fixedY - to.y) * shape);
  const room = Math.min(x ? 1 - fixedX : fixedX, (y ? 1 - fixedY : fixedY) * shape);
  const width = within(wanted, Math.min(least, room), room);
  const height = width / shape;
  return { left: x ? fixedX : fixedX - width, top: y ? fixedY : fixedY - height, width, height };
}
