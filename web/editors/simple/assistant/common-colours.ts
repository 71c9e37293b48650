import type { Known } from '#web/document/layout/automatic/choosing/choose-photos';
import type { PhotoRecord } from '#web/document/photo-record';

/** The colours that most photos have in common. */
export function commonColours(photos: readonly PhotoRecord[], known: Known): readonly string[] {
  return rankColorsByFrequency(photos.map(({ Image }) => known.get(Image)?.dominantColors ?? [])).slice(0, 4);
}

/** Sorts colors by frequency. Equally frequent colors keep the order in which they first occur. */
export function rankColorsByFrequency(lists: readonly (readonly string[])[]): readonly string[] {
  const counts = new Map<string, number>();
  for (const colour of lists.flat()) counts.set(colour, (counts.get(colour) ?? 0) + 1);
  return [...counts].toSorted(([, one], [, other]) => other - one).map(([colour]) => colour);
}
