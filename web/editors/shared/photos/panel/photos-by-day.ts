import type { PhotoRecord } from '#web/document/photo-record';
import { knownDayOf } from '#web/photos/library/photo-groups';

/** Sort orders of the panel. `upload_date` stands for the order in which the photos were added to the project. */
export const photoSorts = [
  'date_taken_desc',
  'date_taken_asc',
  'upload_date_desc',
  'upload_date_asc',
  'file_name_asc',
  'file_name_desc',
] as const;
export type PhotoSort = (typeof photoSorts)[number];

/** A group of photos in the list. If the list is sorted by date, each day is a group. */
export interface PhotoDay {
  /** "YYYY-MM-DD"; empty for photos without a date. */
  readonly id: string;
  readonly photos: readonly PhotoRecord[];
  readonly count: number;
}

const names = new Intl.Collator(undefined, { numeric: true, sensitivity: 'base' });

/** Groups photos by day, those without a date last. In any other sort order, all photos are one group. */
export function photosByDay(photos: readonly PhotoRecord[], sort: PhotoSort): readonly PhotoDay[] {
  const isTurned = sort.endsWith('_desc');
  const turn = <T>(list: T[]): T[] => (isTurned ? list.toReversed() : list);
  if (!sort.startsWith('date_taken')) {
    const isByName = sort.startsWith('file_name');
    const sorted = isByName ? photos.toSorted((a, b) => names.compare(a.imageName, b.imageName)) : [...photos];
    return photos.length ? [{ id: 'all', photos: turn(sorted), count: photos.length }] : [];
  }
  const days = new Map<string, PhotoRecord[]>();
  for (const photo of photos) {
    const day = knownDayOf(photo.imageDate) ?? '';
    const ofDay = days.get(day);
    if (ofDay) ofDay.push(photo);
    else days.set(day, [photo]);
  }
  const dated = turn([...days.keys()].filter(Boolean).sort());
  return [...dated, ...(days.has('') ? [''] : [])].map((id) => {
    const ofDay = days.get(id)!.toSorted((a, b) => {
      const [first, second] = isTurned ? [b, a] : [a, b];
      return first.imageDate < second.imageDate ? -1 : Number(first.imageDate > second.imageDate);
    });
    return { id, photos: ofDay, count: ofDay.length };
  });
}
