import { type PhotoRecord, photoSize } from '../../photo-record';
import type { Month, Size } from '../../project';
import type { LayoutIndex } from '../layout-index';
import { isPortrait, mixOf, searchLayouts } from '../search';
import { inOrder, type Wish } from './choose';
import { chooseCover, worthForWhole } from './choose-cover';
import { choosePhotos, inTime, type Known, type LeftOut } from './choose-photos';
import { frameOf, shapeOf } from './layout-shapes';
import { qualitiesOf, worthOf } from './photo-worth';
import { lossOf } from './side-ways';

export interface CalendarDesign {
  /** None where the calendar begins with its first month. */
  readonly front: readonly PhotoRecord[];
  /** The photos of each page after the front. */
  readonly months: readonly (readonly PhotoRecord[])[];
  readonly leftOut: readonly LeftOut[];
}

export interface CalendarPlaces {
  /** Of each page after the front; a page with the whole year has none. */
  readonly months: readonly (Month | undefined)[];
  /** The photo's place on the front, where there is one. */
  readonly front?: Size;
  readonly layouts: LayoutIndex;
  /** Photos on one page. */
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
  const choice = choosePhotos(photos, known, new Set([...(wish.kept ?? []), ...(wish.front ?? [])]));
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
    worthOf(inOrderOfTime, qualitiesOf(known)).flatMap((each, at) => (each.isExtra ? inOrderOfTime[at]! : [])),
  );
  // Rather the people of a month than the sharpest of its stones, and no moment in two months.
  const worth = (photo: PhotoRecord) =>
    forWhole.get(photo)! / 2 +
    (photo.isFavourite ? 1 : 0) -
    (extras.has(photo) ? 1 : 0) -
    (lossOf(photoSize(photo), area) > MUCH ? 1 : 0);
  return {
    front: onFront,
    months: wish.order ? inTurn(left, months.length, most) : throughYear(left, months, worth, layouts, most),
    leftOut: choice.leftOut.slice(lacking),
  };
}

/** A photo that loses so much beside its month is better shown among others. */
const MUCH = 0.3;

/** In their order, as evenly as they go. */
function inTurn(photos: readonly PhotoRecord[], count: number, most: number): readonly (readonly PhotoRecord[])[] {
  const share = Math.max(photos.length / count, 1);
  return Array.from({ length: count }, (_, index) =>
    photos.slice(Math.round(index * share), Math.round((index + 1) * share)).slice(0, most),
  );
}

function throughYear(
  photos: readonly PhotoRecord[],
  months: readonly (Month | undefined)[],
  worth: (photo: PhotoRecord) => number,
  layouts: LayoutIndex,
  most: number,
): readonly (readonly PhotoRecord[])[] {
  const best = (some: readonly PhotoRecord[]) => some.toSorted((one, other) => worth(other) - worth(one));
  if (!months[0]) return [inTime(best(photos).slice(0, most))];
  const taken = new Set(photos.filter(({ imageDate }) => imageDate).map(monthOf));
  const own = months.filter((month) => taken.has(month!.month)).length;
  const isFew = photos.length < months.length ? own * 3 < photos.length : own * 2 < months.length;
  // A journey: the best of each part of its story.
  if (isFew && monthsAround(taken) <= LONGEST_JOURNEY)
    return inTurn(photos, months.length, Infinity).map((part) => best(part).slice(0, 1));

  const first = tellInMonths(photos, months, worth);
  const used = new Set(first.flat());
  return first.map(([photo], index) => {
    const month = months[index]!.month;
    if (!photo || monthOf(photo) !== month) return photo ? [photo] : [];
    const others = best(photos.filter((each) => monthOf(each) === month && !used.has(each)));
    const upright = others.filter((each) => isPortrait(photoSize(each)));
    const group = [others.slice(0, 3), others.slice(0, 2), upright.slice(0, 1)]
      .map((some) => [photo, ...some])
      .find((some) => fills(some, layouts, most));
    for (const each of group ?? []) used.add(each);
    return inTime(group ?? [photo]);
  });
}

/** Photos from farther apart show the seasons: a snowman isn't for June, however few months have a photo of their own. */
const LONGEST_JOURNEY = 4;

/** How many months in a row, whatever the year, have all of these among them; 0 for none. */
function monthsAround(taken: ReadonlySet<number>): number {
  const rows = [...taken].map((first) => Math.max(...[...taken].map((month) => (month - first + 12) % 12)) + 1);
  return rows.length && Math.min(...rows);
}

/** Whether a layout shows just these photos without white among them. Of two, only upright ones keep their shape there. */
function fills(photos: readonly PhotoRecord[], layouts: LayoutIndex, most: number): boolean {
  const mix = mixOf(photos.map(photoSize));
  if (photos.length > most || (photos.length < 3 && mix.portrait < 2)) return false;
  const frame = frameOf(layouts);
  return searchLayouts(layouts, { type: 'page', ...mix, orElse: 'nothing' }).some((layout) => {
    const { places, gaps } = shapeOf(layout);
    const area = places.reduce((sum, { width, height }) => sum + width * height, 0);
    return !gaps && area > 0.85 * frame.width * frame.height;
  });
}

const monthOf = ({ imageDate }: PhotoRecord): number => Number(imageDate.slice(5, 7)) - 1;

/**
 * One photo for each month, chosen for all months together: one after the other, the first months would take what later
 * ones need.
 */
function tellInMonths(
  photos: readonly PhotoRecord[],
  months: readonly (Month | undefined)[],
  worth: (photo: PhotoRecord) => number,
): readonly (readonly PhotoRecord[])[] {
  const costOf = (photo: PhotoRecord, month: number) => {
    const away = Math.abs(monthOf(photo) - month);
    const cost = photo.imageDate ? (away ? Math.min(away, 12 - away) ** 2 : OWN) : UNDATED;
    return cost - worth(photo) / 2;
  };
  const costs = months.map((month) => photos.map((photo) => costOf(photo, month!.month)));
  return cheapestPairs(costs).map((photo) => (photo === undefined ? [] : [photos[photo]!]));
}

/** A month gives its own photo to no other: they get what it can spare. */
const OWN = -100;

/** A photo without a date suits no month well, and none badly. */
const UNDATED = 4;

/** More than any photo costs: a month stays empty only when there is none left. */
const MISSING = 1000;

/** For each row a column of its own, so that the sum is the least. Rows without one are those that it costs least to leave. */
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
