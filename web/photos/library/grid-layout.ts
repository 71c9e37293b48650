/** What decides where the photos of a long list lie, in pixels. */
export interface GridMeasures {
  readonly width: number;
  /** Tiles are at least this wide and fill the row. */
  readonly tile: number;
  readonly gap: number;
  /** What a row takes besides its pictures: caption and distance to the next. */
  readonly belowPicture: number;
  /** What stands above the photos of a group. */
  readonly heading: number;
  /** Width by height of a picture. */
  readonly ratio: number;
}

export interface GridLayout {
  readonly columns: number;
  readonly rowHeight: number;
  /** Where each group begins, and last where they all end. */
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

/** What lies between two heights, whole rows at a time. */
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

/** The group at a height, found by halves: a library may have thousands of days. */
export function groupAt(tops: readonly number[], height: number): number {
  let [low, high] = [0, tops.length - 1];
  while (low < high) {
    const middle = (low + high + 1) >> 1;
    if (tops[middle]! <= height) low = middle;
    else high = middle - 1;
  }
  return low;
}
