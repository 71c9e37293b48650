import { monthsBetween } from '../../../months';
import { type PhotoRecord, photoSize } from '../../../photo-record';
import type { Month, Size } from '../../../project';
import { fittingCollage } from '../../collage';
import type { LayoutIndex } from '../../layout-index';
import { inOrder, type Wish } from '../choosing/choose';
import { chooseCover, DARK, worthForWhole } from '../choosing/choose-cover';
import { choosePhotos, inTime, type Known, type LeftOut } from '../choosing/choose-photos';
import { type Judged, showingAgain, worthOf } from '../choosing/photo-worth';
import { frameOf, MOST_CUT } from '../planning/layout-shapes';
import { lossOf } from '../planning/side-ways';
import { type Away, type Filling, fillingMonths, inTurn, type Judging, withCompany } from './month-groups';

export interface CalendarDesign extends Judged {
  /** None where the calendar begins with its first month. */
  readonly front: readonly PhotoRecord[];
  /** The photos of each page after the front. */
  readonly months: readonly (readonly PhotoRecord[])[];
  /** The photos of each page belong to its month, and not to the story that all of them tell. */
  readonly isByMonth?: boolean;
  readonly leftOut: readonly LeftOut[];
}

export interface CalendarPlaces {
  /** The months of each page after the front; a page with the whole year has none. */
  readonly months: readonly (readonly Month[])[];
  /** The photo's place on the front, where there is one. */
  readonly front?: Size;
  readonly layouts: LayoutIndex;
  /** The most photos on one page. */
  readonly most: number;
}

/**
 * Each month with a photo that was taken in it, whatever the year, or as near to it as another month can spare. Photos of a
 * few months only, as of a journey, are told in their order instead, and so are those that were ordered by hand.
 */
export function calendarFor(
  photos: readonly PhotoRecord[],
  known: Known,
  { months, front, layouts, most }: CalendarPlaces,
  wish: Wish = {},
): CalendarDesign {
  const choice = choosePhotos(photos, known, { kept: wish.kept, covers: wish.front });
  const wanted = months.length + (front ? 1 : 0);
  // Rather a second shot than an empty month, and rather a dark one than the same photo again.
  const lacking = Math.max(wanted - choice.photos.length, 0);
  const back = choice.leftOut.slice(0, lacking).map(({ photo }) => photo);
  const there = inOrder([...choice.photos, ...back], wish.order);

  const chosen = photos.filter(({ Image }) => wish.front?.includes(Image));
  const cover = front && !chosen.length ? chooseCover(there, photos, known, front) : undefined;
  const onFront = !front ? [] : cover ? [cover.photo] : chosen;
  const inside = there.filter((photo) => !onFront.includes(photo));
  const left = inside.length < months.length ? there : inside;
  const area = frameOf(layouts);
  const forWhole = worthForWhole(there, photos, known, area);
  const inOrderOfTime = inTime(there);
  const extras = new Set(
    worthOf(inOrderOfTime, { worth: forWhole, known }).flatMap((each, at) => (each.isExtra ? inOrderOfTime[at]! : [])),
  );
  // Rather the people of a month than the sharpest of its stones, and no moment in two months.
  const worth = (photo: PhotoRecord) =>
    forWhole.get(photo.Image)! / 2 +
    (photo.isFavourite ? 1 : 0) -
    (extras.has(photo) ? 1 : 0) -
    (lossOf(photoSize(photo), area) > MUCH ? 1 : 0);
  const isDark = ({ Image }: PhotoRecord) => (known.get(Image)?.brightness ?? 1) < DARK;
  const fills = fillingMonths(layouts, most);
  const places = new Map(inOrderOfTime.map((photo, place) => [photo, place]));
  const isAgain = showingAgain(inOrderOfTime, known);
  const judging = {
    worth,
    isDark,
    fills,
    isExtra: (photo: PhotoRecord) => extras.has(photo),
    isSame: (one: PhotoRecord, other: PhotoRecord) => isAgain(places.get(one)!, places.get(other)!),
  };
  const hasMonths = !!months[0]?.length;
  const isByMonth = !wish.order && hasMonths && !isJourney(left, months);
  const pages = () => {
    if (wish.order) return inTurn(left, months.length, most, fills);
    if (!hasMonths)
      return [onOnePage(left.toSorted((one, other) => worth(other) - worth(one)).slice(0, most), fills, area)];
    return isByMonth ? throughYear(left, months, judging) : asJourney(left, months.length, judging);
  };
  return {
    front: onFront,
    months: pages(),
    isByMonth,
    leftOut: choice.leftOut.slice(lacking),
    worth: forWhole,
    known,
  };
}

/** A photo that loses so much beside its month is better shown among others. */
const MUCH = 0.3;

/** As many of the best photos as have a layout or can stand side by side in an area without losing much; all where none can. */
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

/** A photo of its own for each month, and of a month without any what the nearest ones can spare. */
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
  return withCompany(mains, pages, photos, { ...judging, hasGroups: true });
}

/** A journey is told in its order: each page has a part of its story. */
function asJourney(
  photos: readonly PhotoRecord[],
  count: number,
  judging: Judging,
): readonly (readonly PhotoRecord[])[] {
  const share = Math.max(photos.length / count, 1);
  const parts = new Map(photos.map((photo, index) => [photo, Math.floor(index / share)]));
  const pages = Array.from({ length: count }, (_, page) => (photo: PhotoRecord) => Math.abs(parts.get(photo)! - page));
  // Seasons have their months, but a journey's parts can give way to each other.
  const mains = mainPhotos(photos, pages, judging, (away, photo) => {
    const last = judging.isExtra(photo) ? AGAIN : judging.isDark(photo) ? GLOOMY : 0;
    // Of these the best ones come, wherever they lie.
    return last ? last + away / 10 : away ? away ** 2 : OWN;
  });
  const inOrderOfTime = inTime(mains.filter((photo) => photo !== undefined));
  return withCompany(inOrderOfTime, pages, photos, { ...judging, hasGroups: false });
}

/** One photo for each page, by what it costs so far away from it. */
function mainPhotos(
  photos: readonly PhotoRecord[],
  pages: readonly Away[],
  { worth }: Judging,
  costOf: (away: number, photo: PhotoRecord) => number,
): readonly (PhotoRecord | undefined)[] {
  const costs = pages.map((away) => photos.map((photo) => costOf(away(photo), photo) - worth(photo) / 2));
  return cheapestPairs(costs).map((photo) => (photo === undefined ? undefined : photos[photo]!));
}

/** Whether photos are of so few months that the others would have to borrow theirs. */
function isJourney(photos: readonly PhotoRecord[], months: readonly (readonly Month[])[]): boolean {
  const taken = new Set(photos.filter(({ imageDate }) => imageDate).map(monthOf));
  const own = months.filter((own) => own.some(({ month }) => taken.has(month))).length;
  const isFew = photos.length < months.length ? own * 3 < photos.length : own * 2 < months.length;
  return isFew && monthsAround(taken) <= LONGEST_JOURNEY;
}

/** Photos from farther apart show the seasons: a snowman isn't for June, however few months have a photo of their own. */
const LONGEST_JOURNEY = 4;

/** How many months in a row, whatever the year, have all of these among them; 0 for none. */
function monthsAround(taken: ReadonlySet<number>): number {
  const rows = [...taken].map((first) => Math.max(...[...taken].map((month) => (month - first + 12) % 12)) + 1);
  return rows.length && Math.min(...rows);
}

const monthOf = ({ imageDate }: PhotoRecord): number => Number(imageDate.slice(5, 7)) - 1;

/** A month gives its own photo to no other: they get what it can spare. */
const OWN = -100;

/** A dark photo of a journey is worth less than a light one from the parts around it. */
const GLOOMY = 30;

/** A photo that shows what another one shows as well is worth less than anything else that the journey has. */
const AGAIN = 200;

/** A photo without a date suits no month well, and none badly. */
const UNDATED = 4;

/** More than any photo costs: a month stays empty only when there is none left. */
const MISSING = 1000;

/**
 * Gives each row a column of its own, so that the sum is the least: chosen one after the other, the first months would
 * take what later ones need. Rows without one are those that it costs least to leave.
 */
function cheapestPairs(costs: readonly (readonly number[])[]): readonly (number | undefined)[] {
  const rows = costs.length;
  const real = costs[0]?.length ?? 0;
  const columns = Math.max(rows, real);
  const cost = (row: number, column: number) => costs[row - 1]![column - 1] ?? MISSING;
  // Each row in turn gets the column to which the cheapest chain of exchanges leads. Place 0 stands for the new row.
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
