import { fitSize } from '../placement/placement';
import { Box, Size } from '../project';

export interface CollageOptions {
  /** Between the photos and around them, in centimetres. */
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
