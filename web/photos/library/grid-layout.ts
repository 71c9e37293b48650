/** Measures, in pixels, that determine the positions of photos in a long list. */
export interface GridMeasures {
  readonly width: number;
  /** Minimum width of a tile. Tiles grow to fill the row. */
  readonly tile: number;
  readonly gap: number;
  /** Height of a row besides its pictures: the caption and the gap to the next row. */
  readonly belowPicture: number;
  /** Height of the heading above the photos of a group. */
  readonly heading: number;
  /** Aspect ratio of a picture: width divided by height. */
  readonly ratio: number;
}

export interface GridLayout {
  readonly columns: number;
  readonly rowHeight: number;
  /** Top of each group, followed by the end of the last one. */
  readonly tops: readonly number[];
}

export function layOutGroups(counts: readonly number[], measures: GridMeasures): GridLayout {
  const { width, tile, gap, ratio, belowPicture, heading } = measures;
  const columns = Math.max(1, Math.floor((width + gap) / (tile + gap)));
  const rowHeight = Math.round((width - (columns - 1) * gap) / columns / ratio) + belowPicture;
  const tops = [0];
  for (const count of counts) tops.push(tops.at(-1)! + heading + Math.ceil(count / columns) * rowHeight);
  return { columns, rowHeight, tops };
}

/** The part of a group that is in view: its photos from `first` up to, not including, `end`. */
export interface GroupPart {
  readonly group: number;
  readonly first: number;
  readonly end: number;
}

/** Returns the parts between two vertical positions, in whole rows. */
export function partsInView(
  { columns, rowHeight, tops }: GridLayout,
  counts: readonly number[],
  heading: number,
  from: number,
  to: number,
): GroupPart[] {
  const parts: GroupPart[] = [];
  for (let group = groupAt(tops, from); group < counts.length && tops[group]! < to; group++) {
    const start = tops[group]! + heading;
    const count = counts[group]!;
    const row = (height: number) => Math.max(0, (height - start) / rowHeight);
    const first = Math.min(count, Math.floor(row(from)) * columns);
    parts.push({ group, first, end: Math.min(count, Math.ceil(row(to)) * columns) });
  }
  return parts;
}

/** Finds the group at a vertical position by binary search, because libraries can have thousands of days. */
export function groupAt(tops: readonly number[], height: number): number {
  let [low, high] = [0, tops.length - 1];
  while (low < high) {
    const middle = (low + high + 1) >> 1;
    if (tops[middle]! <= height) low = middle;
    else high = middle - 1;
  }
  return low;
}
