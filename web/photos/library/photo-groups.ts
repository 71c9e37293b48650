import type { PhotoRecord } from '#web/document/photo-record';
import { doublesIn } from './doubles';
import type { GridGroup } from './photo-grid';
import type { Shelf } from './photo-library';

/** Photos that stand together in the list: those of a day, or all of an album. */
export interface PhotoGroup extends GridGroup {
  /** First and last day; the same for the photos of a day, and missing where the day isn't known. */
  readonly days: readonly [from: string, to: string] | undefined;
  /** Where the photos come from that aren't there yet. */
  readonly shelf?: Shelf;
  /** Missing until they are asked for and have come. */
  readonly photos?: readonly PhotoRecord[];
}

/** A group as the list shows it. */
export interface ShownGroup extends PhotoGroup {
  /** Photos that belong to the group now, also while it is closed. */
  readonly total: number;
  readonly isClosed: boolean;
  /** What stands in the places of the list; nothing between doubles of one photo and those of the next. */
  readonly places?: readonly (PhotoRecord | null)[];
}

/** Groups as the list shows them: days that were folded up without their photos, and only doubles where those are looked for. */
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

/** The doubles of a day, those of one photo side by side. */
function withDoubles(group: PhotoGroup): (PhotoGroup & Pick<ShownGroup, 'places'>)[] {
  const sets = doublesIn(group.photos ?? []);
  const places = sets.flatMap((set, index) => (index ? [null, ...set] : set));
  return sets.length ? [{ ...group, photos: sets.flat(), places, count: places.length }] : [];
}

/** Photos as one group; none where there are no photos. */
export const together = (id: string, photos: readonly PhotoRecord[]): readonly PhotoGroup[] =>
  photos.length ? [{ id, count: photos.length, photos, days: daysOf(photos) }] : [];

/** The day of a photo's date, as "YYYY-MM-DD"; nothing where it isn't known. */
export const dayOf = (date: string): string | undefined => /^(?!0000)\d{4}-(?!00)\d\d-(?!00)\d\d/.exec(date)?.[0];

function daysOf(photos: readonly PhotoRecord[]): PhotoGroup['days'] {
  const days = photos.flatMap(({ imageDate }) => dayOf(imageDate) ?? []).sort();
  return days.length ? [days[0]!, days.at(-1)!] : undefined;
}
