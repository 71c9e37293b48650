import { monthsBetween } from '../../../months';
import { type PhotoRecord, photoSize } from '../../../photo-record';
import type { Month, Size } from '../../../project';
import { fittingCollage } from '../../collage';
import type { LayoutIndex } from '../../layout-index';
import { sortPhotos, type Wish } from '../choosing/choose';
import { chooseCover, DARK, worthForWhole } from '../choosing/choose-cover';
import { choosePhotos, inTime, type Known, type LeftOut } from '../choosing/choose-photos';
import { type Judged, showingAgain, worthOf } from '../choosing/photo-worth';
import { photoFrameOf, MOST_CUT } from '../planning/layout-shapes';
import { lossOf } from '../planning/side-ways';
import {
  type Away,
  type Filling,
  fillingMonths,
  distributeInOrder,
  type Judging,
  withRemainingPhotos,
  withSecondaryPhotos,
} from './month-groups';

export interface CalendarDesign extends Judged {
  /** Empty if the calendar has no front. */
  readonly front: readonly PhotoRecord[];
  /** The photos of each page after the front. */
  readonly months: readonly (readonly PhotoRecord[])[];
  /** Whether the photos of a page belong to its month, instead of telling a journey from page to page. */
  readonly isByMonth?: boolean;
  readonly leftOut: readonly LeftOut[];
}

export interface CalendarPlaces {
  /** The months of each page after the front. Empty for a page with the whole year. */
  readonly months: readonly (readonly Month[])[];
  /** The photos of pages that stay as they are, each as its `Image`. */
  readonly taken?: readonly string[];
  /** The size of the place for a photo on the front, if there is a front. */
  readonly front?: Size;
  readonly layouts: LayoutIndex;
  /** Maximum number of photos on one page. */
  readonly most: number;
}

/**
 * Chooses the photos for each month: photos taken in that month of any year, or in the nearest month that can spare
 * one. Photos from only a few months, such as those of a journey, are shown in their order instead, and so are photos
 * that the customer has sorted.
 */
export function calendarFor(
  all: readonly PhotoRecord[],
  known: Known,
  { months, taken = [], front, layouts, most }: CalendarPlaces,
  wish: Wish = {},
): CalendarDesign {
  const photos = all.filter(({ Image }) => !taken.includes(Image));
  const choice = choosePhotos(photos, known, { kept: wish.kept, covers: wish.front });
  const wanted = months.length + (front ? 1 : 0);
  // A second shot is better than an empty month, and a photo that came out badly is better than the same photo twice.
  const lacking = Math.max(wanted - choice.photos.length, 0);
  const back = choice.leftOut.slice(0, lacking).map(({ photo }) => photo);
  const there = sortPhotos([...choice.photos, ...back], wish.order);

  const chosen = photos.filter(({ Image }) => wish.front?.includes(Image));
  // Photos that only fill pages are no covers.
  const good = choice.photos.length ? choice.photos : there;
  const cover = front && !chosen.length ? chooseCover(good, photos, known, front) : undefined;
  const onFront = !front ? [] : cover ? [cover.photo] : chosen;
  const inside = there.filter((photo) => !onFront.includes(photo));
  const left = inside.length < months.length ? there : inside;
  const area = photoFrameOf(layouts);
  const forWhole = worthForWhole(there, photos, known, area);
  const inOrderOfTime = inTime(there);
  const mustStay = ({ Image }: PhotoRecord) => !!wish.kept?.has(Image);
  const extras = new Set(
    worthOf(inOrderOfTime, { worth: forWhole, known }).flatMap(({ isExtra }, at) =>
      isExtra && !mustStay(inOrderOfTime[at]!) ? inOrderOfTime[at]! : [],
    ),
  );
  // Prefers people to the sharpest photo of a thing, and avoids showing the same moment in two months.
  const worth = (photo: PhotoRecord) =>
    forWhole.get(photo.Image)! / 2 +
    (photo.isFavourite ? 1 : 0) -
    (extras.has(photo) ? 1 : 0) -
    (lossOf(photoSize(photo), area) > MUCH ? 1 : 0);
  const rank = (photo: PhotoRecord) => worth(photo) + (mustStay(photo) ? FIRST : extras.has(photo) ? -FIRST : 0);
  const isDark = ({ Image }: PhotoRecord) => (known.get(Image)?.brightness ?? 1) < DARK;
  const fills = fillingMonths(layouts, most);
  const places = new Map(inOrderOfTime.map((photo, place) => [photo, place]));
  const isAgain = showingAgain(inOrderOfTime, known);
  const judging = {
    worth,
    rank,
    isDark,
    fills,
    isExtra: (photo: PhotoRecord) => extras.has(photo),
    isSame: (one: PhotoRecord, other: PhotoRecord) => isAgain(places.get(one)!, places.get(other)!),
    mustStay,
    most,
  };
  const hasMonths = !!months[0]?.length;
  const isByMonth = !wish.order && hasMonths && !isJourney(left, months);
  const distribute = () => {
    if (wish.order) return distributeInOrder(left, months.length, judging);
    if (!hasMonths)
      return [onOnePage(left.toSorted((one, other) => rank(other) - rank(one)).slice(0, most), fills, area)];
    return isByMonth ? throughYear(left, months, judging) : asJourney(left, months.length, judging);
  };
  const pages = distribute();
  const shown = new Set([...onFront, ...pages.flat()]);
  const full = choice.photos.map((photo) => ({ photo, why: 'full' }) as const);
  return {
    front: onFront,
    months: pages,
    isByMonth,
    leftOut: [...choice.leftOut, ...full].filter(({ photo }) => !shown.has(photo)),
    worth: forWhole,
    known,
  };
}

/** A photo that loses more than this share beside a month is better shown together with others. */
const MUCH = 0.3;

/** More than the worth of any photo. */
const FIRST = 100;

/** Chooses as many of the best photos as fit into the area without losing much, or all if no number fits. */
function onOnePage(best: readonly PhotoRecord[], fills: Filling, area: Size): readonly PhotoRecord[] {
  const some = best.map((_, index) => inTime(best.slice(0, best.length - index)));
  const fits = (photos: readonly PhotoRecord[]) => {
    const sizes = photos.map(photoSize);
    return fittingCollage(sizes, { left: 0, top: 0, ...area }).every(
      (box, index) => lossOf(sizes[index]!, box) <= MOST_CUT,
    );
  };
  return some.find((photos) => fills(photos) || fits(photos)) ?? some[0] ?? [];
}

/** Chooses a photo of its own for each month. A month without photos gets one that the nearest months can spare. */
function throughYear(
  photos: readonly PhotoRecord[],
  months: readonly (readonly Month[])[],
  judging: Judging,
): readonly (readonly PhotoRecord[])[] {
  const pages = months.map(
    (own) => (photo: PhotoRecord) =>
      photo.imageDate ? Math.min(...own.map(({ month }) => monthsBetween(monthOf(photo), month))) : Infinity,
  );
  const mains = mainPhotos(photos, pages, judging, (away) => (away === Infinity ? UNDATED : away ? away ** 2 : OWN));
  const groups = withSecondaryPhotos(mains, pages, photos, { ...judging, hasGroups: true });
  return withRemainingPhotos(groups, pages, photos, { ...judging, reach: 2 });
}

/** Shows a journey in its order, with one part of it on each page. */
function asJourney(
  photos: readonly PhotoRecord[],
  count: number,
  judging: Judging,
): readonly (readonly PhotoRecord[])[] {
  const share = Math.max(photos.length / count, 1);
  const parts = new Map(photos.map((photo, index) => [photo, Math.floor(index / share)]));
  const pages = Array.from({ length: count }, (_, page) => (photo: PhotoRecord) => Math.abs(parts.get(photo)! - page));
  // Unlike the months of a year, the parts of a journey can lend each other photos, so repeated and dark photos can be
  // avoided.
  const mains = mainPhotos(photos, pages, judging, (away, photo) => {
    const last = judging.isExtra(photo) ? AGAIN : judging.isDark(photo) ? GLOOMY : 0;
    // Among repeated and dark photos, quality counts more than the distance from the page.
    return last ? last + away / 10 : away ? away ** 2 : OWN;
  });
  const inOrderOfTime = inTime(mains.filter((photo) => photo !== undefined));
  const groups = withSecondaryPhotos(inOrderOfTime, pages, photos, { ...judging, hasGroups: false });
  return withRemainingPhotos(groups, pages, photos, { ...judging, reach: Infinity });
}

/** Chooses a photo for each page at the lowest total cost. `costOf` rates a photo by its distance from the page. */
function mainPhotos(
  photos: readonly PhotoRecord[],
  pages: readonly Away[],
  { worth }: Judging,
  costOf: (away: number, photo: PhotoRecord) => number,
): readonly (PhotoRecord | undefined)[] {
  const costs = pages.map((away) => photos.map((photo) => costOf(away(photo), photo) - worth(photo) / 2));
  return cheapestPairs(costs).map((photo) => (photo === undefined ? undefined : photos[photo]!));
}

/** Whether the photos come from so few months that the other months would have to borrow theirs. */
function isJourney(photos: readonly PhotoRecord[], months: readonly (readonly Month[])[]): boolean {
  const taken = new Set(photos.filter(({ imageDate }) => imageDate).map(monthOf));
  const own = months.filter((own) => own.some(({ month }) => taken.has(month))).length;
  const isFew = photos.length < months.length ? own * 3 < photos.length : own * 2 < months.length;
  return isFew && monthsAround(taken) <= LONGEST_JOURNEY;
}

/**
 * The most months that a journey can span. Photos from a longer time show the seasons, even if few months have a photo
 * of their own: a snowman doesn't belong in June.
 */
const LONGEST_JOURNEY = 4;

/** The length of the shortest run of months that includes all of these, in any year. 0 if there are none. */
function monthsAround(taken: ReadonlySet<number>): number {
  const rows = [...taken].map((first) => Math.max(...[...taken].map((month) => (month - first + 12) % 12)) + 1);
  return rows.length && Math.min(...rows);
}

const monthOf = ({ imageDate }: PhotoRecord): number => Number(imageDate.slice(5, 7)) - 1;

/** The cost of a month's own photo. It is so low that other months get only what this month can spare. */
const OWN = -100;

/** The cost of a dark photo in a journey. A light photo from the parts around it costs less. */
const GLOOMY = 30;

/** The cost of a photo in a journey that shows the same as another one. Any other photo of the journey costs less. */
const AGAIN = 200;

/** The cost of a photo without a date. It suits all months equally. */
const UNDATED = 4;

/** Higher than the cost of any photo, so that a month stays empty only if there are no photos left. */
const MISSING = 1000;

/**
 * Assigns a column to each row with the lowest total cost. Choosing row by row would let the first months take what
 * later months need. If there are too few columns, the rows that are cheapest to leave out get none.
 */
function cheapestPairs(costs: readonly (readonly number[])[]): readonly (number | undefined)[] {
  const rows = costs.length;
  const real = costs[0]?.length ?? 0;
  const columns = Math.max(rows, real);
  const cost = (row: number, column: number) => costs[row - 1]![column - 1] ?? MISSING;
  // Adds one row at a time, along the cheapest chain of exchanges (Hungarian algorithm). Column 0 stands for the new
  // row.
  const [rowPrice, columnPrice] = [new Array<number>(rows + 1).fill(0), new Array<number>(columns + 1).fill(0)];
  const rowOf = new Array<number>(columns + 1).fill(0);
  for (let row = 1; row <= rows; row++) {
    rowOf[0] = row;
    const least = new Array<number>(columns + 1).fill(Infinity);
    const before = new Array<number>(columns + 1).fill(0);
    const seen = new Set<number>();
    let column = 0;
    do {
      seen.add(column);
      let [next, step] = [0, Infinity];
      for (let other = 1; other <= columns; other++) {
        if (seen.has(other)) continue;
        const price = cost(rowOf[column]!, other) - rowPrice[rowOf[column]!]! - columnPrice[other]!;
        if (price < least[other]!) [least[other], before[other]] = [price, column];
        if (least[other]! < step) [next, step] = [other, least[other]!];
      }
      for (let other = 0; other <= columns; other++)
        if (seen.has(other)) {
          rowPrice[rowOf[other]!]! += step;
          columnPrice[other]! -= step;
        } else least[other]! -= step;
      column = next;
    } while (rowOf[column]);
    for (; column; column = before[column]!) rowOf[column] = rowOf[before[column]!]!;
  }
  const found = new Array<number | undefined>(rows).fill(undefined);
  rowOf.forEach((row, column) => {
    if (column && row && column <= real) found[row - 1] = column - 1;
  });
  return found;
}
