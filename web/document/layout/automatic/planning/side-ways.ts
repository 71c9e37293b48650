import type { ProductInfo } from '../../../context';
import type { PhotoRecord } from '../../../photo-record';
import type { Size } from '../../../project';
import { matchPhotos, type Placeable, type RecordOf, sizeWithHeads, staysWhole } from '../../fill-slots';
import { type Seen, showsAll } from '../../heads';
import type { Layout, LayoutIndex } from '../../layout-index';
import { withMirrorImages } from '../../mirror-images';
import { isPortrait, searchLayouts } from '../../search';
import type { Judged, PhotoWorth } from '../choosing/photo-worth';
import { toOuterEdge } from './across-fold';
import { enlarged, largest, type MonthFrame, monthFrameOf } from './beside-month';
import { aboveMark, inMiddle, inSquare, isSquare } from './centred-photos';
import {
  photoFrameOf,
  isEven,
  fillsPage,
  misreadIn,
  type PhotoPlace,
  type Shape,
  shapeOf,
  MOST_CUT,
} from './layout-shapes';

/** The costs by which a side is rated. The lower their sum, the calmer the page looks. */
const COST = {
  /**
   * Multiplied by the square of the share of the frame that stays white. Two pages with a margin are better than a full
   * page and a page with a lost photo.
   */
  white: 9,
  /** Multiplied by the square of the share that is cut off a photo, such as heads or bicycle wheels. */
  cut: 13,
  /** Added for a photo that loses so much that nobody can tell what it was about. */
  cutMuch: 0.8,
  /** For a photo in a place that can't show all heads. */
  head: 6,
  /** For a photo that repeats another one, multiplied by the square of its share. It belongs in a small place. */
  double: 5.5,
  /** For a photo that repeats another one and is alone on its page. */
  doubleAlone: 1,
  /** For a photo as small as a stamp. */
  tiny: 2,
  /** Multiplied by the share of the frame that a photo doesn't fill, and by the photo's weight. */
  small: 1.8,
  /** For photos of two events on one page, multiplied by their value in `pausesBetween`. */
  torn: 1.5,
  /** For layouts that aren't used by default, so that the default ones keep the book's rhythm. */
  even: 0.3,
  /** For two photos that the page shows in the wrong order. A photo that is cut off is worse. */
  misread: 0.8,
  /** If no layout has places for these photos. */
  collage: 4,
  /** For a photo that covers the whole page. It suggests that something begins. */
  full: { opening: 0.2, newDay: 0.5, other: 1 },
  /** For a portrait photo at the outer edge. */
  edge: { opening: 0.5, other: 1 },
  /** Subtracted from `full` and `edge`, multiplied by the photo's weight. */
  heavy: 1.5,
  /** For each further photo on the book's first or last page. */
  furtherAtEnd: 0.5,
  /** For a photo on the first or last page that repeats another one. */
  doubleAtEnd: 2,
  /**
   * For a place for which the photo has too few pixels, or hardly enough. Customers are warned about the first before
   * they order, so nearly every other place is better.
   */
  pixels: { few: 12, hardly: 0.6 },
} as const;

/** A photo needs at least this share of the frame for its faces to be recognisable. */
const STAMP = 0.05;

/** One way to show some photos on a side. */
export interface Way<T = PhotoRecord> {
  readonly layout?: Layout;
  /** In the order of the layout's places. */
  readonly photos: readonly T[];
  readonly cost: number;
  /** Whether a photo reaches the edges of the page, so that the facing page should be calm. */
  readonly isFull: boolean;
  readonly rows: readonly number[];
}

/** What is special about a side and influences its costs. */
export interface SideKind {
  readonly side: 'left' | 'right';
  /** Set for the first and the last page of a book. The last page bears the maker's mark. */
  readonly end?: 'first' | 'last';
  /** Whether a title stands above the side's photos. */
  readonly isTitled?: boolean;
}

export interface Planning extends Judged {
  readonly layouts: LayoutIndex;
  readonly product: Pick<ProductInfo, 'dpi' | 'hdpi' | 'preview'>;
  /** Maximum number of photos on one side. */
  readonly most: number;
  readonly random: () => number;
  /** Whether the pages are those of a calendar. They have no facing page, so no photo is placed at an outer edge. */
  readonly isCalendar?: boolean;
}

/** Finds the ways to show consecutive photos on one side, and remembers them. */
export class SideWays<T> {
  private readonly known = new Map<number, readonly Way<T>[]>();
  private readonly whole: Layout | undefined;
  /** The area beside the month on the pages of a calendar. */
  private readonly month: MonthFrame | undefined;
  /** The frame that photos have on a page. */
  private readonly frame: PhotoPlace;
  private readonly area: number;
  private readonly isUpright: readonly boolean[];
  private readonly isUprightBook: boolean;
  /** A small random cost for each layout by its ID, so that two books with the same photos look different. */
  private readonly chance: ReadonlyMap<string, number>;
  private readonly suitable: ReturnType<typeof layoutsByMix>;

  constructor(
    private readonly photos: readonly T[],
    private readonly sizes: readonly Seen[],
    private readonly worth: readonly PhotoWorth[],
    private readonly pauses: readonly number[],
    private readonly planning: Omit<Planning, 'most'>,
  ) {
    const { layouts, random, isCalendar } = planning;
    this.frame = photoFrameOf(layouts);
    this.month = isCalendar ? monthFrameOf(layouts) : undefined;
    this.whole = layouts.withPhotos('page', 1).find(fillsPage);
    this.area = this.frame.width * this.frame.height;
    this.isUpright = sizes.map(isPortrait);
    this.isUprightBook = !isCalendar && this.isUpright.filter(Boolean).length >= 0.7 * sizes.length;
    this.chance = new Map(layouts.all.map(({ ID }) => [ID, random() * 0.15]));
    this.suitable = layoutsByMix(layouts, this.frame, isCalendar);
  }

  /** The ways to show `count` photos, beginning with the photo at index `from`. */
  of(from: number, count: number, kind: SideKind): readonly Way<T>[] {
    // Only a single photo at an outer edge looks different on the other side.
    const isLeft = count === 1 && this.isUprightBook && kind.side === 'left';
    const number = (kind.end === 'last' ? 4 : kind.end ? 2 : 0) + (kind.isTitled ? 8 : 0) + Number(isLeft);
    const key = (from * 100 + count) * 16 + number;
    const ways = this.known.get(key) ?? this.find(from, count, kind);
    this.known.set(key, ways);
    return ways;
  }

  private find(from: number, count: number, { side, end, isTitled }: SideKind): readonly Way<T>[] {
    const portrait = this.isUpright.slice(from, from + count).filter(Boolean).length;
    let torn = end ? COST.furtherAtEnd * (count - 1) : 0;
    if (count === 1 && this.worth[from]!.isExtra) torn += COST.doubleAlone;
    for (let at = from + 1; at < from + count; at++)
      torn += this.pauses[at]! * COST.torn + (end && this.worth[at]!.isExtra ? COST.doubleAtEnd : 0);
    const sizes = this.sizes.slice(from, from + count);
    // Of the ways whose photos end on the same lines, only the cheapest counts, because they suit the same facing pages.
    const cheapest = new Map<string, Way<T>>();
    for (const layout of this.suitable(portrait, count - portrait)) {
      const middle = this.month ? layout : inMiddle(layout);
      const shaped = !this.month && count === 1 && isSquare(sizes[0]!) ? inSquare(middle, this.frame) : middle;
      const raised = end === 'last' ? aboveMark(shaped) : shaped;
      const order = matchPhotos(shapeOf(raised).places, sizes).map((at) => at ?? 0);
      const inPlaces = order.map((at) => sizes[at]!);
      const placed = this.month ? enlarged(raised, inPlaces, this.month) : raised;
      const shape = shapeOf(placed);
      const chosen = order.map((at) => from + at);
      const cost = torn + this.costOf(shape, chosen) + (layout.isDefault ? 0 : COST.even) + this.chance.get(layout.ID)!;
      if (cost >= (cheapest.get(shape.lines)?.cost ?? Infinity)) continue;
      const photos = chosen.map((at) => this.photos[at]!);
      cheapest.set(shape.lines, { layout: placed, photos, rows: shape.rows, isFull: false, cost });
    }
    const ways = [...cheapest.values()];
    const own = this.photos.slice(from, from + count);
    if (!ways.length) ways.push({ photos: own, rows: [], isFull: false, cost: torn + COST.collage });
    if (count > 1 || !this.whole || isTitled || end === 'last' || this.worth[from]!.isExtra) return ways;
    const { weight } = this.worth[from]!;
    const isOpening = this.pauses[from] === 2;
    const { opening, newDay, other } = COST.full;
    const [place] = shapeOf(this.whole).places;
    if (lossOf(this.sizes[from]!, place!) <= MOST_CUT) {
      const cost = (isOpening ? opening : this.pauses[from] === 1 ? newDay : other) - weight * COST.heavy;
      ways.push({ layout: this.whole, photos: own, rows: [], isFull: true, cost: cost + this.spoiling(from, place!) });
    }
    const edge =
      this.isUprightBook && isPortrait(this.sizes[from]!) && toOuterEdge(this.sizes[from]!, this.whole, side);
    if (edge) {
      const cost = (isOpening ? COST.edge.opening : COST.edge.other) - weight * COST.heavy;
      ways.push({ layout: edge, photos: own, rows: [], isFull: true, cost });
    }
    return ways;
  }

  private costOf(shape: Shape, chosen: readonly number[]): number {
    const { places, gaps } = shape;
    let [spoilt, filled, doubles, small, tiny] = [0, 0, 0, 0, 0];
    places.forEach((place, index) => {
      const at = chosen[index]!;
      const isWhole = staysWhole(this.sizes[at]!, chosen.length);
      // Long photos are shown whole, with gaps beside them.
      const share = ((place.width * place.height) / this.area) * (isWhole ? 1 - lossOf(this.sizes[at]!, place) : 1);
      filled += share;
      spoilt += this.spoiling(at, place, isWhole ? 1 : 1 / chosen.length);
      if (share < STAMP) tiny++;
      if (this.worth[at]!.isExtra) doubles += share ** 2;
      small += this.worth[at]!.weight * (1 - share);
    });
    return (
      gaps +
      spoilt +
      COST.misread * misreadIn(shape, chosen) +
      COST.tiny * tiny +
      COST.double * doubles +
      COST.small * small +
      COST.white * Math.max(1 - filled, 0) ** 2
    );
  }

  private spoiling(at: number, place: Size, share = 1): number {
    const size = this.sizes[at]!;
    const loss = lossOf(size, place);
    return (
      COST.cut * loss ** 2 * share +
      (loss > MOST_CUT ? COST.cutMuch : 0) +
      (size.heads && !showsAll(size.heads, size, place) ? COST.head : 0) +
      tooFewPixels(size, place, this.planning.product)
    );
  }
}

/** What is needed to lay out pages again. */
interface Relaying extends Pick<Planning, 'layouts' | 'random' | 'isCalendar'> {
  /** Without this function, the heads in photos on pages are unknown. */
  readonly recordOf?: RecordOf;
}

/** Finds the calmest way to show photos on a side that is already designed. */
export function calmWay(
  photos: readonly Placeable[],
  kind: SideKind,
  { recordOf, ...relaying }: Relaying,
): Way<Placeable> | undefined {
  const alike = photos.map(() => ({ weight: 0, isExtra: false }));
  // The number of pixels doesn't matter, because the photos are on the same page in any case.
  const planning = { ...relaying, product: { dpi: 0, hdpi: 0, preview: '' } };
  const pauses = photos.map(() => 0);
  const sizes = photos.map((photo) => sizeWithHeads(photo, recordOf));
  const ways = new SideWays(photos, sizes, alike, pauses, planning).of(0, photos.length, kind);
  const [calm] = ways.filter(({ layout, isFull }) => layout && !isFull).toSorted((one, other) => one.cost - other.cost);
  return calm;
}

/** Finds the calmest way to show photos beside the month of a calendar page. */
export const calmMonth = (photos: readonly Placeable[], relaying: Relaying): Way<Placeable> | undefined =>
  calmWay(photos, { side: 'left' }, { ...relaying, layouts: largest(relaying.layouts), isCalendar: true });

/** A photo moves to the other page only if that lowers the cost by more than this. */
const AS_IT_WAS = 0.5;

/**
 * Finds the calmest way to divide the photos of a spread between its pages, without changing their order. `onLeft` is
 * the number of photos that the left page had before.
 */
export function calmSpread(
  photos: readonly Placeable[],
  onLeft: number,
  isTitled: Readonly<Record<'left' | 'right', boolean>>,
  planning: Relaying & Pick<Planning, 'most'>,
): Readonly<Record<'left' | 'right', Way<Placeable>>> | undefined {
  let [best, least]: [ReturnType<typeof calmSpread>, number] = [undefined, Infinity];
  for (let count = 1; count < photos.length; count++) {
    if (Math.max(count, photos.length - count) > planning.most) continue;
    const left = calmWay(photos.slice(0, count), { side: 'left', isTitled: isTitled.left }, planning);
    const right = calmWay(photos.slice(count), { side: 'right', isTitled: isTitled.right }, planning);
    if (!left || !right) continue;
    const cost = left.cost + right.cost - (count === onLeft ? AS_IT_WAS : 0);
    if (cost < least) [best, least] = [{ left, right }, cost];
  }
  return best;
}

/**
 * The layouts that may be used without asking the customer, for each mix of portrait and landscape photos. Beside a
 * month, a layout for another mix may waste less of the small area.
 */
function layoutsByMix(layouts: LayoutIndex, frame: PhotoPlace, isCalendar = false) {
  const known = new Map<number, readonly Layout[]>();
  const find = (portrait: number, landscape: number): readonly Layout[] => {
    const mix = { type: 'page', portrait, landscape } as const;
    const exact = searchLayouts(layouts, { ...mix, orElse: 'nothing' });
    const automatic = exact.filter(({ isDefault }) => isDefault);
    const found =
      automatic.length && !isCalendar
        ? automatic
        : layouts.withPhotos('page', portrait + landscape).filter(({ isDefault }) => isDefault);
    const textless = found.filter(({ textCount }) => !textCount);
    const suitable = [...(textless.length ? textless : found), ...exact.filter((layout) => isEven(layout, frame))];
    return suitable.flatMap(withMirrorImages);
  };
  return (portrait: number, landscape: number): readonly Layout[] => {
    const key = portrait * 100 + landscape;
    const found = known.get(key) ?? find(portrait, landscape);
    known.set(key, found);
    return found;
  };
}

/** The share of a photo that its place cuts off. */
export function lossOf(photo: Size, place: Size): number {
  const ratio = (photo.width * place.height) / (photo.height * place.width || 1);
  return 1 - Math.min(ratio, 1 / ratio || 0);
}

const pixelsAnInch = (photo: Size, place: Size): number =>
  // The size of a photo may be unknown.
  photo.width && photo.height ? 2.54 * Math.min(photo.width / place.width, photo.height / place.height) : Infinity;

/** Whether a photo prints so badly in a place that customers are warned about it before they order. */
export const printsBadly = (photo: Size, place: Size, { dpi }: Pick<Planning['product'], 'dpi'>): boolean =>
  pixelsAnInch(photo, place) <= dpi;

/** The cost of a place that is too large for a photo's pixels, so that the photo goes into a smaller one. */
export function tooFewPixels(photo: Size, place: Size, product: Planning['product']): number {
  if (printsBadly(photo, place, product)) return COST.pixels.few;
  return pixelsAnInch(photo, place) <= product.hdpi ? COST.pixels.hardly : 0;
}
