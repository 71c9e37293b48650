import { fitSize } from '../placement/placement';
import type { Box, Size } from '../project';

export interface CollageOptions {
  /** Space between and around the photos, in centimetres. */
  readonly gap?: number;
  /** `fit`: each photo keeps its shape in its cell. `fill`: it takes the whole cell. */
  readonly photos?: 'fit' | 'fill';
}

/** An even grid for any number of photos, filled row by row. The last row may be partly empty. */
export function collage(
  photos: readonly Size[],
  area: Box,
  { gap = 0.75, photos: kind = 'fit' }: CollageOptions = {},
): readonly Box[] {
  const columns = Math.ceil(Math.sqrt(photos.length));
  const rows = Math.ceil(photos.length / columns);
  const cell = {
    width: (area.width - (columns + 1) * gap) / columns,
    height: (area.height - (rows + 1) * gap) / rows,
  };
  return photos.map((photo, index) => {
    const left = area.left + gap + (index % columns) * (cell.width + gap);
    const top = area.top + gap + Math.floor(index / columns) * (cell.height + gap);
    if (kind === 'fill') return { left, top, ...cell };
    const { width, height } = fitSize(photo, cell);
    return { left: left + (cell.width - width) / 2, top: top + (cell.height - height) / 2, width, height };
  });
}

/**
 * Arranges photos in rows without empty cells and chooses the number of rows that suits the photos best. For areas that
 * are much wider than high, or much higher than wide.
 */
export function fittingCollage(photos: readonly Size[], area: Box): readonly Box[] {
  const shown = (boxes: readonly Box[]) =>
    boxes.reduce((sum, { width, height }, index) => {
      const change = (width / height) * (photos[index]!.height / photos[index]!.width);
      return sum + width * height * Math.min(change, 1 / change);
    }, 0);
  const collages = photos.map((_, index) => inRows(photos.length, index + 1, area));
  return collages.toSorted((a, b) => shown(b) - shown(a))[0] ?? [];
}

/** Divides photos into full rows. If they can't be divided evenly, the last rows get one photo more. */
function inRows(count: number, rows: number, { left, top, width, height }: Box, gap = 0.75): readonly Box[] {
  const high = (height - (rows + 1) * gap) / rows;
  return Array.from({ length: rows }, (_, row) => {
    const columns = Math.floor((count + row) / rows);
    const wide = (width - (columns + 1) * gap) / columns;
    return Array.from({ length: columns }, (_each, column) => ({
      left: left + gap + column * (wide + gap),
      top: top + gap + row * (high + gap),
      width: wide,
      height: high,
    }));
  }).flat();
}
