import { fitSize } from '../../placement/placement';
import { type Box, type Clipart, type Page, POINT } from '../../project';
import { newOwnClipart } from '../../templates';
import type { Resource } from './read-resources';

/** The distance of stickers from the edges of the area, and from one sticker to the next. */
const MARGIN = 14 * POINT;
const STEP = { across: 15 * POINT, down: 60 * POINT };

/** A sticker with the rotation and opacity of its resource. */
export function stickerIn(
  { file, opacity, rotation }: Pick<Resource, 'file' | 'opacity' | 'rotation'>,
  box: Box,
): Clipart {
  return { ...newOwnClipart(file, box), angle: rotation, ...(opacity < 1 && { opacity }) };
}

/**
 * A new sticker, at most a third as large as its page. It goes into the upper left corner of the area, or below the
 * sticker that was added before it. At the bottom, the stickers begin again at the top, a little further to the right.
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
