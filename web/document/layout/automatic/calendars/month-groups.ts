import { type PhotoRecord, photoSize } from '../../../photo-record';
import { matchPhotos } from '../../fill-slots';
import type { LayoutIndex } from '../../layout-index';
import { mixOf, searchLayouts } from '../../search';
import { inTime } from '../choosing/choose-photos';
import { enlarged, monthFrameOf } from '../planning/beside-month';
import { MOST_CUT, shapeOf } from '../planning/layout-shapes';
import { lossOf } from '../planning/side-ways';

/**
 * Whether photos fill the area beside a month: a layout shows them without gaps and without cutting much off. With
 * `isLed`, the first photo also has to be one of the largest.
 */
export type Filling = (photos: readonly PhotoRecord[], isLed?: boolean) => boolean;

export function fillingMonths(layouts: LayoutIndex, most: number): Filling {
  const frame = monthFrameOf(layouts);
  const { width, height } = frame.area;
  return (photos, isLed) => {
    if (photos.length > most) return false;
    const sizes = photos.map(photoSize);
    return searchLayouts(layouts, { type: 'page', ...mixOf(sizes), orElse: 'nothing' }).some((layout) => {
      const chosen = matchPhotos(shapeOf(layout).places, sizes).map((photo) => photo!);
      const inPlaces = chosen.map((photo) => sizes[photo]!);
      const { places, gaps } = shapeOf(enlarged(layout, inPlaces, frame));
      const areas = places.map((place) => place.width * place.height);
      const suits = places.every((place, index) => lossOf(inPlaces[index]!, place) <= MOST_CUT + SLACK);
      const leads = !isLed || areas[chosen.indexOf(0)]! > 0.9 * Math.max(...areas);
      return !gaps && suits && leads && areas.reduce((sum, area) => sum + area, 0) > 0.85 * width * height;
    });
  };
}
/** Rounding tolerance, because an enlarged photo may lose exactly `MOST_CUT`. */
const SLACK = 0.001;

export interface Judging {
  readonly worth: (photo: PhotoRecord) => number;
  /** Photos with the highest rank get a place first. */
  readonly rank: (photo: PhotoRecord) => number;
  readonly isDark: (photo: PhotoRecord) => boolean;
  /** Whether a better photo shows the same. */
  readonly isExtra: (photo: PhotoRecord) => boolean;
  /** Whether two photos show the same. */
  readonly isSame: (one: PhotoRecord, other: PhotoRecord) => boolean;
  readonly fills: Filling;
  /** Whether the customer has taken the photo back after it was left out. */
  readonly mustStay: (photo: PhotoRecord) => boolean;
  /** Maximum number of photos on one page. */
  readonly most: number;
}

/** The distance of a photo from a page, in months or in parts of a journey. */
export type Away = (photo: PhotoRecord) => number;

/**
 * Adds photos to the main photo of a page if that is dark or leaves a gap. They come from the page's month first and
 * then from the months around it, and photos of something new come before repeated ones. With `hasGroups`, a month with
 * enough different photos shows three or four.
 */
export function withSecondaryPhotos(
  mains: readonly (PhotoRecord | undefined)[],
  pages: readonly Away[],
  photos: readonly PhotoRecord[],
  { rank, isDark, isExtra, isSame, fills, hasGroups }: Judging & { readonly hasGroups: boolean },
): readonly (readonly PhotoRecord[])[] {
  const groups = pages.map((_, index): readonly PhotoRecord[] => (mains[index] ? [mains[index]] : []));
  const used = mains.filter((photo) => photo !== undefined);
  const isThere = (photo: PhotoRecord, among: readonly PhotoRecord[]) => among.some((other) => isSame(photo, other));
  const rounds = [
    { reach: 0, mayRepeat: false, isRich: hasGroups },
    { reach: 1, mayRepeat: false },
    { reach: 1, mayRepeat: true },
    // A journey has no seasons, so a photo from any part of it is better than a gap.
    { reach: hasGroups ? 1 : Infinity, mayRepeat: true, isLast: true },
  ];
  for (const { reach, mayRepeat, isRich, isLast } of rounds)
    pages.forEach((away, index) => {
      const group = groups[index]!;
      const isFull = fills(group);
      const isGloomy = group.length === 1 && isDark(group[0]!);
      if (!group.length || (isFull && (isLast || (!isGloomy && !isRich)))) return;
      const cost = (photo: PhotoRecord) => (isGloomy && isDark(photo) ? 10 : 0) + away(photo) - rank(photo) / 10;
      const sorted = photos
        .filter((photo) => away(photo) <= reach && (mayRepeat || !isExtra(photo)) && !used.includes(photo))
        // If the main photo is dark but fills its month, another dark photo doesn't help.
        .filter((photo) => isRich || !isFull || !isDark(photo))
        .toSorted((one, other) => cost(one) - cost(other));
      const others = sorted.filter((photo) => !isThere(photo, used));
      const free = isLast ? [...new Set([...others, ...sorted])] : others;
      const unlike = free.reduce<readonly PhotoRecord[]>(
        (some, photo) => (some.length < 6 && !isThere(photo, some) ? [...some, photo] : some),
        [],
      );
      const one = isFull && !isGloomy ? [] : free.map((photo) => [photo]);
      const two = unlike.flatMap((first, place) => unlike.slice(place + 1).map((second) => [first, second]));
      const three = unlike.length > 2 ? [unlike.slice(0, 3)] : [];
      const choices = isRich ? [...three, ...two.slice(0, 1), ...one] : [...one, ...two, ...three];
      // It is better to show another photo larger than the main one than to leave a gap.
      const found =
        choices.find((more) => fills([...group, ...more], true)) ??
        (isFull ? undefined : choices.find((more) => fills([...group, ...more])));
      used.push(...(found ?? []));
      groups[index] = [...group, ...(found ?? [])];
    });
  return groups.map(inTime);
}

/**
 * Adds the photos that have no page yet, the best ones first. Each goes to a page near its own that it fills together
 * with the photos there, and rather leaves a gap than being left out. Only photos that must stay are further away than
 * `reach`.
 */
export function withRemainingPhotos(
  months: readonly (readonly PhotoRecord[])[],
  pages: readonly Away[],
  photos: readonly PhotoRecord[],
  { rank, isSame, fills, mustStay, most, reach }: Judging & { readonly reach: number },
): readonly (readonly PhotoRecord[])[] {
  const groups = [...months];
  const used = new Set(months.flat());
  const left = new Set(photos.filter((photo) => !used.has(photo)).toSorted((one, other) => rank(other) - rank(one)));
  for (const photo of left) {
    const choices = groups.flatMap((group, page) => {
      // A photo without a date suits all months.
      const away = (each: PhotoRecord) => (pages[page]!(each) === Infinity ? 0 : pages[page]!(each));
      if (group.length >= most || (away(photo) > reach && !mustStay(photo))) return [];
      const company = [...left]
        .filter((other) => other !== photo && away(other) <= reach)
        .toSorted((one, other) => away(one) - away(other))
        .slice(0, 6);
      const filling = [[photo], ...company.map((other) => [photo, other])].find((some) => fills([...group, ...some]));
      const added = filling ?? [photo];
      const isAgain = group.some((other) => isSame(photo, other));
      const cost = Math.max(...added.map(away)) + (filling ? 0 : COST.white) + (isAgain ? 1 : 0) + group.length / 10;
      return { page, added, cost };
    });
    const best = choices.toSorted((one, other) => one.cost - other.cost)[0];
    if (!best) continue;
    groups[best.page] = inTime([...groups[best.page]!, ...best.added]);
    for (const each of best.added) left.delete(each);
  }
  return groups;
}

/** The cost of a month with a gap, and of a month with more or fewer photos than the average. */
const COST = { white: 3, uneven: 0.5 };

/** Distributes photos in the customer's order, so that they fill each page and all pages have about as many. */
export function distributeInOrder(
  photos: readonly PhotoRecord[],
  count: number,
  { fills, mustStay, most }: Judging,
): readonly (readonly PhotoRecord[])[] {
  const room = Math.min(photos.length, count * most);
  const others = photos.filter((photo) => !mustStay(photo));
  const part = Math.max(room - photos.length + others.length, 0) / others.length;
  const dropped = new Set(others.filter((_, index) => Math.floor((index + 1) * part) === Math.floor(index * part)));
  const shown = photos.filter((photo) => !dropped.has(photo)).slice(0, room);
  const average = shown.length / count;
  if (average <= 1) return Array.from({ length: count }, (_, index) => shown.slice(index, index + 1));
  interface State {
    readonly cost: number;
    readonly months: readonly (readonly PhotoRecord[])[];
  }
  let states = new Map<number, State>([[0, { cost: 0, months: [] }]]);
  for (let month = 1; month <= count; month++) {
    const next = new Map<number, State>();
    for (const [start, { cost, months }] of states)
      for (let end = start + 1; end <= Math.min(start + most, shown.length - count + month); end++) {
        const own = shown.slice(start, end);
        const sum = cost + (fills(own) ? 0 : COST.white) + COST.uneven * (own.length - average) ** 2;
        if (sum < (next.get(end)?.cost ?? Infinity)) next.set(end, { cost: sum, months: [...months, own] });
      }
    states = next;
  }
  return states.get(shown.length)!.months;
}
