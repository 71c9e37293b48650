import { DateFormat } from '#editions/dates';
import { asHeading } from '#web/core/language/as-heading';
import type { PhotoRecord } from '../../../photo-record';
import type { Chapter } from '../planning/plan-chapters';
import { inTime } from './choose-photos';

/** An event with fewer photos, or a smaller share of the book's photos, isn't a chapter of its own. */
const FEWEST = 5;
const SMALLEST_SHARE = 1 / 20;
/** Groups of up to this many photos join another chapter. */
const STRAYS = 2;
/** If the first event of a chapter has more than this share of its photos, the chapter gets the date of that event. */
const MOST = 0.7;
const DAY_MS = 864e5;
const MONTH = 31;
/** Events that are at least this many days apart don't share a chapter. */
const FAR = 183;

/**
 * Divides photos, sorted by date, into chapters with a date as title. Breaks of some days separate events, and small
 * events in a row share a chapter. A single event gets a chapter for each day, an event of several months one for each
 * month.
 */
export function chaptersByDate(photos: readonly PhotoRecord[], language: string): readonly Chapter[] {
  const chapters = cutInEvents(photos);
  const isChapter = ({ length }: readonly PhotoRecord[]) => length > STRAYS;
  if (chapters.filter(isChapter).length < 2) return [];
  return chapters.map((own) => ({ title: isChapter(own) ? titleOf(own, language) : '', photoCount: own.length }));
}

/** The photos of each chapter. */
export function cutInEvents(photos: readonly PhotoRecord[]): readonly (readonly PhotoRecord[])[] {
  const enough = Math.max(FEWEST, photos.length * SMALLEST_SHARE);
  const events = eventsIn(photos);
  const days =
    events.filter(({ length }) => length > STRAYS).length > 1
      ? events
      : cut(photos, (before, photo) => daysBetween(before, photo) > 0);
  const parts = days.flatMap((event) =>
    isLong(event) ? cut(event, (before, photo) => monthOf(before) !== monthOf(photo)) : [event],
  );

  const chapters: (readonly PhotoRecord[])[] = [];
  let takesMore = false;
  for (const part of parts) {
    const last = chapters.at(-1);
    const isSmall = part.length < enough;
    const isNear = last && daysBetween(last.at(-1)!, part[0]!) < FAR;
    const goesOn = isNear && (last.length < enough || monthOf(last.at(-1)!) === monthOf(part[0]!));
    if (isSmall && takesMore && goesOn) chapters.splice(-1, 1, [...last, ...part]);
    else chapters.push(part);
    takesMore = isSmall;
  }
  return withoutStrays(chapters);
}

/**
 * The dates of a chapter's photos. If a long chapter consists almost entirely of its first event, only that event
 * counts, because the few photos after it would be misleading.
 */
function titleOf(photos: readonly PhotoRecord[], language: string): string {
  const [event] = eventsIn(photos);
  return datesOf(isLong(photos) && event!.length > MOST * photos.length ? event! : photos, language);
}

/** Photos that are far from all others date nothing if they are fewer than this share: a camera's clock was wrong. */
const FEW = 1 / 10;

/** The dates of a whole book, without the few photos that are years away from the others. */
export function datesOfMost(photos: readonly PhotoRecord[], language: string): string {
  const dated = inTime(photos).filter(({ imageDate }) => imageDate);
  const parts = cut(dated, (before, photo) => daysBetween(before, photo) > FAR);
  return datesOf(parts.filter(({ length }) => length > FEW * dated.length).flat(), language);
}

const isLong = (photos: readonly PhotoRecord[]): boolean =>
  photos.length > 1 && daysBetween(photos[0]!, photos.at(-1)!) > MONTH;

/** An event ends after more than this many days without a photo. */
const PAUSE = 3;

const eventsIn = (photos: readonly PhotoRecord[]) => cut(photos, (before, photo) => daysBetween(before, photo) > PAUSE);

function cut(
  photos: readonly PhotoRecord[],
  isEnd: (before: PhotoRecord, photo: PhotoRecord) => boolean,
): readonly (readonly PhotoRecord[])[] {
  const parts: PhotoRecord[][] = [];
  photos.forEach((photo, index) => {
    const before = photos[index - 1];
    if (before && !isEnd(before, photo)) parts.at(-1)!.push(photo);
    else parts.push([photo]);
  });
  return parts;
}

/**
 * Adds groups of one or two photos to the nearest chapter. They don't open a chapter that is far away from them: such
 * photos end the chapter before, or open the book on their own.
 */
function withoutStrays(chapters: readonly (readonly PhotoRecord[])[]): readonly (readonly PhotoRecord[])[] {
  const awayFrom = (at: number): number => {
    const [one, other] = [chapters[at - 1]?.at(-1), chapters[at]?.[0]];
    return one && other ? daysBetween(one, other) : Infinity;
  };
  const isOfNext = (at: number) => awayFrom(at + 1) < Math.min(awayFrom(at), MONTH);
  const stray = chapters.findIndex(({ length }, at) => length <= STRAYS && (at > 0 || isOfNext(at)));
  if (stray < 0) return chapters;
  const first = isOfNext(stray) ? stray : stray - 1;
  return withoutStrays(chapters.toSpliced(first, 2, [...chapters[first]!, ...chapters[first + 1]!]));
}

/** Formats the dates of photos as a heading, for example "20. August 2026", "19.–22. August 2026" or "März–Mai 2024". */
export function datesOf(photos: readonly PhotoRecord[], language: string): string {
  const days = photos.flatMap((photo) => dayOf(photo) ?? []);
  if (!days.length) return '';
  const [first, last] = [Math.min(...days), Math.max(...days)];
  const day = (last - first) / DAY_MS <= 21 ? 'numeric' : undefined;
  const format = new DateFormat(language, { day, month: 'long', year: 'numeric', timeZone: 'UTC' });
  // Some languages use narrow spaces here, which not all fonts have.
  return asHeading(format.formatRange(first, last).replace(/\s/g, ' '));
}

const dayOf = ({ imageDate }: PhotoRecord): number | undefined =>
  Date.parse(`${imageDate.slice(0, 10)}T00:00Z`) || undefined;

const monthOf = ({ imageDate }: PhotoRecord): string => imageDate.slice(0, 7);

/** A photo without a date is infinitely far from a photo with one. */
function daysBetween(one: PhotoRecord, other: PhotoRecord): number {
  const [from, to] = [dayOf(one), dayOf(other)];
  if (from === undefined && to === undefined) return 0;
  return from === undefined || to === undefined ? Infinity : Math.abs(to - from) / DAY_MS;
}
