import type { Box, Point, Size } from '../project';

/** Rotates a distance or a point clockwise about the origin, by an angle in degrees. */
export function turned({ x, y }: Point, angle: number): Point {
  const radians = (angle * Math.PI) / 180;
  const [sin, cos] = [Math.sin(radians), Math.cos(radians)];
  return { x: x * cos - y * sin, y: x * sin + y * cos };
}

/** The upright box around an object that may be rotated. */
export function boundsOf({ left, top, width, height, angle }: Box & { readonly angle: number }): Box {
  if (!angle) return { left, top, width, height };
  const radians = (angle * Math.PI) / 180;
  const [sin, cos] = [Math.abs(Math.sin(radians)), Math.abs(Math.cos(radians))];
  const [across, down] = [width * cos + height * sin, width * sin + height * cos];
  return { left: left + (width - across) / 2, top: top + (height - down) / 2, width: across, height: down };
}

/** The smallest box that contains two others. */
export function enclosing(one: Box, other: Box): Box {
  const [left, top] = [Math.min(one.left, other.left), Math.min(one.top, other.top)];
  const right = Math.max(one.left + one.width, other.left + other.width);
  const bottom = Math.max(one.top + one.height, other.top + other.height);
  return { left, top, width: right - left, height: bottom - top };
}

/** Whether a point lies in a box, or on its edge. */
export const covers = ({ left, top, width, height }: Box, x: number, y: number): boolean =>
  x >= left && x <= left + width && y >= top && y <= top + height;

/** Whether the centre of a box lies over an area. */
export const isOver = ({ left, top, width, height }: Box, area: Box): boolean =>
  covers(area, left + width / 2, top + height / 2);

/** Moves a box into an area. If the box is too large, its upper left corner stays visible. */
export function moveInto<T extends Box>(box: T, area: Box): T {
  const within = (start: number, size: number, from: number, room: number) =>
    Math.max(from, Math.min(start, from + room - size));
  const left = within(box.left, box.width, area.left, area.width);
  const top = within(box.top, box.height, area.top, area.height);
  return { ...box, left, top };
}

/** Moves an object onto its page if its centre lies outside, for example after copying from a larger page. */
export function ontoPage<T extends Box & { readonly angle: number }>(object: T, { width, height }: Size): T {
  const [box, page] = [boundsOf(object), { left: 0, top: 0, width, height }];
  if (isOver(box, page)) return object;
  const { left, top } = moveInto(box, page);
  return { ...object, left: object.left + left - box.left, top: object.top + top - box.top };
}
