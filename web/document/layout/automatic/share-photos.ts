import { PhotoRecord } from '../../photo-record';

export interface Sharing {
  /** Sides to fill, in reading order. */
  readonly sides: number;
  /** Whether the first side faces none: then the second one begins a spread. */
  readonly firstAlone: boolean;
  readonly most: number;
  readonly random: () => number;
}

/**
 * How many photos each side gets, in their order and all of them while there is room. What was taken together stays
 * together, and full sides alternate with calm ones. Fewer photos than sides: one each, and the last sides stay empty.
 */
export function sharePhotos(photos: readonly PhotoRecord[], sharing: Sharing): readonly number[] {
  const { sides, most } = sharing;
  const total = Math.min(photos.length, most * sides);
  if (total <= sides) return Array.from({ length: sides }, (_, side) => (side < total ? 1 : 0));

  const breaks = photos.slice(0, total).map((photo, index) => (index ? pauseBetween(photos[index - 1]!, photo) : 1));
  const wanted = wishes(total / sides, sharing);
  const panoramas = photos.slice(0, total).map((photo) => (isPanorama(photo) ? PANORAMA_ALONE : 0));
  // The best way to have placed so many photos on the first sides; only numbers near the even share are looked at.
  const reach = 2 * most;
  let [costs, next] = [new Float64Array(total + 1).fill(Infinity), new Float64Array(total + 1)];
  costs[0] = 0;
  const taken = new Uint8Array(sides * (total + 1));
  for (let side = 0; side < sides; side++) {
    next.fill(Infinity);
    const even = (total * (side + 1)) / sides;
    const opensSpread = sharing.firstAlone ? side % 2 === 1 : side % 2 === 0;
    const [from, to] = [Math.max(side + 1, Math.floor(even - reach)), Math.min(total, Math.ceil(even + reach))];
    for (let end = from; end <= to; end++) {
      // A page that turns in the middle of an event is worse than a fold there.
      let torn = 0;
      let crowded = 0;
      for (let count = 1; count <= most && count <= end; count++) {
        const start = end - count;
        const cut = (1 - breaks[start]!) * (opensSpread ? 1.2 : 0.4);
        crowded += panoramas[start]!;
        const cost = costs[start]! + (count - wanted[side]!) ** 2 + cut + torn + (count > 1 ? crowded : 0);
        if (cost < next[end]!) {
          next[end] = cost;
          taken[side * (total + 1) + end] = count;
        }
        torn += breaks[start]! * 3;
      }
    }
    [costs, next] = [next, costs];
  }
  const counts = Array.from({ length: sides }, () => 0);
  let left = total;
  for (let side = sides - 1; side >= 0; side--) {
    counts[side] = taken[side * (total + 1) + left]!;
    left -= counts[side]!;
  }
  return counts;
}

/** Very wide photos are hard to see beside others. */
const PANORAMA_ALONE = 2;
const isPanorama = ({ width, height }: PhotoRecord): boolean => width > 2 * height || height > 2 * width;

/** A calm side beside a full one, now this way round and now the other. */
function wishes(average: number, { sides, firstAlone, random }: Sharing): readonly number[] {
  let swing = 0;
  return Array.from({ length: sides }, (_, side) => {
    const opensSpread = firstAlone ? side % 2 === 1 : side % 2 === 0;
    swing = opensSpread ? [-1.2, -0.6, 0, 0.6, 1.2][Math.floor(random() * 5)]! : -swing;
    return average + swing;
  });
}

/** 0 for photos of one moment, 1 for photos of different days. */
function pauseBetween(before: PhotoRecord, after: PhotoRecord): number {
  const [day, nextDay] = [before.imageDate.slice(0, 10), after.imageDate.slice(0, 10)];
  if (day !== nextDay) return 1;
  const minutes = Math.abs(minuteOf(after.imageDate) - minuteOf(before.imageDate));
  return Math.min(Math.log2(1 + minutes / 5) / 6, 0.9);
}

/** Of "2026-07-01 12:30:00". */
const minuteOf = (date: string): number => Number(date.slice(11, 13)) * 60 + Number(date.slice(14, 16));
