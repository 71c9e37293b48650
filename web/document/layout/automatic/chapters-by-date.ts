import type { PhotoRecord } from '../../photo-record';
import type { Chapter } from './design-book';

/** Fewer photos make no chapter of their own. */
const FEWEST = 5;
const DAY_MS = 864e5;

/**
 * The days and journeys that photos in the order of time tell of, each under its date. Days with few photos go together
 * with the nearest other ones. Nothing where all of it is one chapter.
 */
export function chaptersByDate(photos: readonly PhotoRecord[], language: string): readonly Chapter[] {
  const parts: PhotoRecord[][] = [];
  for (const photo of photos) {
    const last = parts.at(-1)?.at(-1);
    if (last && dayOf(last) === dayOf(photo)) parts.at(-1)!.push(photo);
    else parts.push([photo]);
  }
  while (parts.length > 1) {
    const smallest = parts.reduce((found, part, place) => (part.length < parts[found]!.length ? place : found), 0);
    if (parts[smallest]!.length >= FEWEST) break;
    const toNext = pause(parts[smallest], parts[smallest + 1]) < pause(parts[smallest - 1], parts[smallest]);
    const first = toNext ? smallest : smallest - 1;
    parts.splice(first, 2, [...parts[first]!, ...parts[first + 1]!]);
  }
  if (parts.length < 2) return [];
  return parts.map((part) => ({ title: datesOf(part, language), photoCount: part.length }));
}

/** When photos were taken, as their language says it: "20. August 2026", "19.–22. August 2026", "März–Mai 2024". */
export function datesOf(photos: readonly PhotoRecord[], language: string): string {
  const days = photos.flatMap((photo) => dayOf(photo) ?? []);
  if (!days.length) return '';
  const [first, last] = [Math.min(...days), Math.max(...days)];
  const day = (last - first) / DAY_MS < 28 ? 'numeric' : undefined;
  const format = new Intl.DateTimeFormat(language, { day, month: 'long', year: 'numeric', timeZone: 'UTC' });
  // Not all faces have the narrow spaces that some languages put there.
  return format.formatRange(first, last).replace(/\s/g, ' ');
}

const dayOf = ({ imageDate }: PhotoRecord): number | undefined =>
  Date.parse(`${imageDate.slice(0, 10)}T00:00Z`) || undefined;

/** Time between two parts. Nothing lies beyond the ends, and what has no date is far from all. */
function pause(before?: readonly PhotoRecord[], after?: readonly PhotoRecord[]): number {
  if (!before || !after) return Infinity;
  const [from, to] = [dayOf(before.at(-1)!), dayOf(after[0]!)];
  return from !== undefined && to !== undefined ? to - from : Number.MAX_VALUE;
}
