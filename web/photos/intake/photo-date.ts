import type { PhotoRecord } from '#web/document/photo-record';

const two = (value: number) => String(value).padStart(2, '0');

/** Formats a date in local time as "YYYY-MM-DD HH:mm:ss". */
export const timeText = (date: Date): string =>
  `${date.getFullYear()}-${two(date.getMonth() + 1)}-${two(date.getDate())} ${two(date.getHours())}:${two(date.getMinutes())}:${two(date.getSeconds())}`;

/** Converts the date formats of cameras and programs to "YYYY-MM-DD HH:mm:ss". */
export function readPhotoDate(text: unknown): string | undefined {
  if (typeof text !== 'string') return undefined;
  if (/^\d{4}-\d\d-\d\dT/.test(text)) {
    const date = new Date(text);
    return Number.isNaN(date.getTime()) ? undefined : timeText(date);
  }
  const [day = '', time = ''] = text.trim().split(/\s+/);
  const parts = day.split(/[:/-]/);
  const [year, month = '1', date = '1'] = parts[2]?.length === 4 ? parts.toReversed() : parts;
  // Dates that were never set are written as zeros.
  if (!/^\d{4}$/.test(year ?? '') || !Number(year) || !(Number(month) >= 1 && Number(month) <= 12)) return undefined;
  if (!(Number(date) >= 1 && Number(date) <= 31)) return undefined;
  const [, hours = '0', minutes = '00', seconds = '00'] = /^(\d{1,2}):(\d\d)(?::(\d\d))?/.exec(time) ?? [];
  return `${year}-${month.padStart(2, '0')}-${date.padStart(2, '0')} ${hours.padStart(2, '0')}:${minutes}:${seconds}`;
}

/** Date when the photo was taken, according to the camera. */
export const dateTaken = (tags?: PhotoRecord['exif']): string | undefined =>
  readPhotoDate(tags?.['DateTimeOriginal']) ?? readPhotoDate(tags?.['CreateDate']);

/** Date when the photo was taken, or else when it was last changed. */
export const dateInTags = (tags?: PhotoRecord['exif']): string | undefined =>
  dateTaken(tags) ?? readPhotoDate(tags?.['ModifyDate']);

/** Date when the photo was taken, according to the metadata of photo programs, in the local time of that place. */
export function dateInNotes(notes?: PhotoRecord['exif']): string | undefined {
  const text = (name: string) => {
    const value = notes?.[name];
    return typeof value === 'string' ? value : '';
  };
  const time = text('TimeCreated').replace(/^(\d\d)(\d\d)(\d\d).*/, ' $1:$2:$3');
  const created = text('DateCreated').replace(/^(\d{4})(\d\d)(\d\d)$/, `$1-$2-$3${time}`);
  const dates = [text('DateTimeOriginal'), created, text('CreateDate')];
  return dates.map((date) => readPhotoDate(date.slice(0, 19).replace('T', ' '))).find(Boolean);
}

/** Whether the photo says when it was taken. Other photos only have the date of a file, which may be a copy or a scan. */
export const hasOwnDate = ({ exif }: Pick<PhotoRecord, 'exif'>): boolean => !exif || !!dateTaken(exif);
