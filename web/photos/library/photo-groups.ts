import type { PhotoRecord } from '#web/document/photo-record';
import { doublesIn } from './doubles';
import type { GridGroup } from './photo-grid';
import type { Shelf } from './photo-library';

/** A group of photos in the list: those of a day, or all of an album. */
export interface PhotoGroup extends GridGroup {
  /** First and last day, which are equal for the photos of a single day. Undefined if the day is unknown. */
  readonly days: readonly [from: string, to: string] | undefined;
  /** Where to load the photos from. */
  readonly shelf?: Shelf;
  /** Undefined until the photos are loaded. */
  readonly photos?: readonly PhotoRecord[];
}

/** A group as the list shows it. */
export interface ShownGroup extends PhotoGroup {
  /** Number of photos in the group, also while it is collapsed. */
  readonly total: number;
  readonly isClosed: boolean;
  /** The photos as placed in the list. Null is a gap between the duplicates of one photo and those of the next. */
  readonly places?: readonly (PhotoRecord | null)[];
}

/** Returns the groups as the list shows them: collapsed days without photos, and with `onlyDoubles` only duplicates. */
export const shownGroups = (
  groups: readonly PhotoGroup[],
  closed: ReadonlySet<string>,
  onlyDoubles: boolean,
): readonly ShownGroup[] =>
  (onlyDoubles ? groups.flatMap(withDoubles) : groups).map((group) => {
    const isClosed = closed.has(group.id);
    return {
      places: group.photos,
      ...group,
      total: group.photos?.length ?? group.count,
      isClosed,
      ...(isClosed && { count: 0 }),
    };
  });

/** Reduces a day to its duplicates, with those of the same photo side by side. */
function withDoubles(group: PhotoGroup): (PhotoGroup & Pick<ShownGroup, 'places'>)[] {
  const sets = doublesIn(group.photos ?? []);
  const places = sets.flatMap((set, index) => (index ? [null, ...set] : set));
  return sets.length ? [{ ...group, photos: sets.flat(), places, count: places.length }] : [];
}

/** Returns the photos as a single group, or no group if there are no photos. */
export const asSingleGroup = (id: string, photos: readonly PhotoRecord[]): readonly PhotoGroup[] =>
  photos.length ? [{ id, count: photos.length, photos, days: daysOf(photos) }] : [];

/** Returns the day of a date as "YYYY-MM-DD", or undefined if it is unknown. */
export const knownDayOf = (date: string): string | undefined => /^(?!0000)\d{4}-(?!00)\d\d-(?!00)\d\d/.exec(date)?.[0];

function daysOf(photos: readonly PhotoRecord[]): PhotoGroup['days'] {
  const days = photos.flatMap(({ imageDate }) => knownDayOf(imageDate) ?? []).sort();
  return days.length ? [days[0]!, days.at(-1)!] : undefined;
}
