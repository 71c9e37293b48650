import type { PhotoRecord } from '#web/document/photo-record';

const two = (value: number) => String(value).padStart(2, '0');

/** A moment on this computer's clock as "YYYY-MM-DD HH:mm:ss". */
export const timeText = (date: Date): string =>
  `${date.getFullYear()}-${two(date.getMonth() + 1)}-${two(date.getDate())} ${two(date.getHours())}:${two(date.getMinutes())}:${two(date.getSeconds())}`;

/** When a photo was taken, as "YYYY-MM-DD HH:mm:ss", from the forms in which cameras and programs write it. */
export function readPhotoDate(text: unknown): string | undefined {
  if (typeof text !== 'string') return undefined;
  if (/^\d{4}-\d\d-\d\dT/.test(text)) {
    const date = new Date(text);
    return Number.isNaN(date.getTime()) ? undefined : timeText(date);
  }
  const [day = '', time = ''] = text.trim().split(/\s+/);
  const parts = day.split(/[:/-]/);
  const [year, month = '1', date = '1'] = parts[2]?.length === 4 ? parts.toReversed() : parts;
  // What was never set is written as zeros.
  if (!/^\d{4}$/.test(year ?? '') || !Number(year) || !(Number(month) >= 1 && Number(month) <= 12)) return undefined;
  if (!(Number(date) >= 1 && Number(date) <= 31)) return undefined;
  const [, hours = '0', minutes = '00', seconds = '00'] = /^(\d{1,2}):(\d\d)(?::(\d\d))?/.exec(time) ?? [];
  return `${year}-${month.padStart(2, '0')}-${date.padStart(2, '0')} ${hours.padStart(2, '0')}:${minutes}:${seconds}`;
}

/** When a camera says that it took a photo. */
export const dateTaken = (tags?: PhotoRecord['exif']): string | undefined =>
  readPhotoDate(tags?.['DateTimeOriginal']) ?? readPhotoDate(tags?.['CreateDate']);

/** When a photo was taken, or else when it was last changed. */
export const dateInTags = (tags?: PhotoRecord['exif']): string | undefined =>
  dateTaken(tags) ?? readPhotoDate(tags?.['ModifyDate']);

/** When a photo was taken by the notes that photo programs make in it, on the clock of that place. */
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

/** Whether a photo says when it was taken. Others have only the date of their file, which may be that of a copy. */
export const hasOwnDate = ({ exif }: Pick<PhotoRecord, 'exif'>): boolean => !exif || !!dateInTags(exif);
