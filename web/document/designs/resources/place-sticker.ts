import { fitSize } from '../../placement/placement';
import { type Box, type Clipart, type Page, POINT } from '../../project';
import { newOwnClipart } from '../../templates';
import type { Resource } from './read-resources';

/** From the edges of the area, and from one sticker to the next. */
const MARGIN = 14 * POINT;
const STEP = { across: 15 * POINT, down: 60 * POINT };

/** A sticker as its maker drew it: turned, and as see-through. */
export function stickerIn(
  { file, opacity, rotation }: Pick<Resource, 'file' | 'opacity' | 'rotation'>,
  box: Box,
): Clipart {
  return { ...newOwnClipart(file, box), angle: rotation, ...(opacity < 1 && { opacity }) };
}

/**
 * A new sticker, at most a third as large as its page: in the area's upper left corner, or else below the one that was put
 * there before. Past the bottom it begins again at the top, a little further to the right.
 */
export function newSticker(page: Page, resource: Resource, area: Box, before?: Clipart): Clipart {
  const { width, height } = fitSize(resource.size, { width: page.width / 3, height: page.height / 3 });
  const first = { left: area.left + MARGIN, top: area.top + MARGIN };
  const below = before && { left: before.left, top: before.top + STEP.down };
  const isPastEnd = !!below && below.top + height / 2 > area.top + area.height;
  const beside = before && { left: before.left + STEP.across, top: first.top };
  const place = (isPastEnd ? beside : below) ?? first;
  const isOutside = place.left + width / 2 > area.left + area.width;
  return stickerIn(resource, { ...(isOutside ? first : place), width, height });
}
