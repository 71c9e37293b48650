import type { Box, Size } from '../project';

/** The uncropped size of a photo, and the part of it that its heads span, if they are known. */
export interface Seen extends Size {
  readonly heads?: Size;
}

/**
 * The size of the area that all heads in a photo span together, relative to the photo. With `shoulders`, the area
 * includes those of the people at its sides.
 */
export function spanOf(heads: readonly Box[], { shoulders = false } = {}): Size {
  const beside = Number(shoulders);
  const left = Math.min(...heads.map((head) => Math.max(head.left - beside * head.width, 0)));
  const right = Math.max(...heads.map((head) => head.left + (1 + beside) * head.width));
  const top = Math.min(...heads.map((head) => head.top));
  const bottom = Math.max(...heads.map((head) => head.top + head.height));
  return { width: Math.min(right, 1) - left, height: bottom - top };
}

/** A place that a photo fills, and the size of its visible part if the rest lies in the bleed. */
export interface PhotoPlace extends Size {
  readonly seen?: Size;
}

/** Whether a place can show all heads of a photo. */
export function showsAll(heads: Size, photo: Size, place: PhotoPlace): boolean {
  const { width, height, seen = place } = place;
  const scale = Math.max(width / photo.width, height / photo.height);
  // Heads often span the whole photo, so that rounding matters.
  const fits = (span: number, room: number) => span * scale <= room + 1e-6;
  return fits(heads.width * photo.width, seen.width) && fits(heads.height * photo.height, seen.height);
}

/** Whether a photo loses people in a place that it fills. */
export const losesHeads = (photo: Seen, place: PhotoPlace): boolean =>
  !!photo.heads && !showsAll(photo.heads, photo, place);
