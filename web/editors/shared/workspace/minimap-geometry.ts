import type { Box, Size } from '#web/document/project';

/** The largest minimap, in pixels. */
const ROOM = { width: 180, height: 140 };

export interface Minimap extends Size {
  /** The part of the page that can be seen. */
  readonly seen: Box;
}

/**
 * The size of the minimap, and the part of the page that the view shows. Undefined while the view shows the whole page.
 */
export function minimapOf(page: Box, view: Size): Minimap | undefined {
  const isWhole = page.left >= 0 && page.top >= 0;
  if (!page.width || (isWhole && page.left + page.width <= view.width && page.top + page.height <= view.height))
    return undefined;
  const scale = Math.min(ROOM.width / page.width, ROOM.height / page.height);
  const left = Math.max(0, -page.left);
  const top = Math.max(0, -page.top);
  const right = Math.min(page.width, view.width - page.left);
  const bottom = Math.min(page.height, view.height - page.top);
  return {
    width: page.width * scale,
    height: page.height * scale,
    seen: { left: left * scale, top: top * scale, width: (right - left) * scale, height: (bottom - top) * scale },
  };
}
