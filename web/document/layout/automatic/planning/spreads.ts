import { type PhotoRecord, photoSize } from '../../../photo-record';
import { traitsOf } from '../../../product-traits';
import type { Box } from '../../../project';
import { isLong } from '../../fill-slots';
import { spanOf } from '../../heads';
import type { Layout } from '../../layout-index';
import { isPanorama, momentsOf, pausesBetween, type PhotoWorth, worthOf } from '../choosing/photo-worth';
import { foldPosition, hidesHead, wholeAcross } from './across-fold';
import { fillsPage, MOST_CUT, shapeOf } from './layout-shapes';
import { lossOf, type Planning, printsBadly, SideWays, tooFewPixels, type Way } from './side-ways';

/** The photos planned for one side of a book. Without a layout, they are arranged in a grid. */
export interface SidePlan {
  /** In the order of the layout's places. */
  readonly photos: readonly PhotoRecord[];
  readonly layout?: Layout;
}

/** The photos planned for a spread. A photo across the fold is on the left side, and the right side is empty. */
export interface SpreadPlan {
  readonly left?: SidePlan;
  readonly right?: SidePlan;
}

/** The sides of a spread that are printed, and what is special about the spread. */
export interface SpreadSides {
  readonly left: boolean;
  readonly right: boolean;
  /** The spread with the first or the last page of the book. */
  readonly end?: 'first' | 'last';
  /** Whether a title stands on the first page of the spread. */
  readonly isTitled?: boolean;
}

/** The costs of a spread besides those of its pages. The book is the sequence of spreads with the lowest sum. */
const COST = {
  /** For a moment that continues on the next spread, so that the same boat appears again after turning the page. */
  tornMoment: 4,
  /** For an event that begins within a spread, and a spread that continues an event, both by `pausesBetween`. */
  tornAtFold: 0.6,
  notOpening: 0.5,
  /** For a left page without a photo, which looks forgotten. */
  blankLeft: 5,
  /** For crowded pages beside empty ones, multiplied by the square of the difference from the average. */
  crowd: { sparse: 1, full: 0.06 },
  /** For two pages whose photos end at different heights, which looks like steps. */
  steps: 0.3,
  twoFull: 1.5,
  /** For a photo across the fold, where a part of it gets lost. Panoramas are welcome there. */
  across: { panorama: -0.5, best: 0.8, other: 1.6, whole: 0.3, cut: 26 },
  acrossAgain: 1.5,
  /** For spreads in a row that look the same. */
  sameLook: 0.8,
  sameLookBefore: 0.4,
  fullAgain: 0.5,
} as const;

/** A way to show the next photos on a spread. */
interface Option {
  readonly count: number;
  /** "A" for a photo across the fold, "F" for a full page, "-" for others, then the numbers of photos on both sides. */
  readonly look: string;
  readonly cost: number;
  readonly spread: SpreadPlan;
}

/** The cheapest way to place all photos up to a certain one, for each look of the last spread. */
interface State {
  readonly cost: number;
  readonly look: string;
  readonly spread?: SpreadPlan;
  readonly before?: State;
}

/**
 * Plans the book spread by spread: finds the best pair of pages for each run of consecutive photos, and then the
 * cheapest sequence of runs that uses all photos and fills the book. This way, each spread gets as many photos as look
 * good on it, an event begins on a new spread, and full pages and photos across the fold mark a beginning.
 */
export function planSpreads(
  photos: readonly PhotoRecord[],
  spreads: readonly SpreadSides[],
  planning: Planning,
): readonly SpreadPlan[] {
  const { most } = planning;
  const sideCount = spreads.reduce((sum, { left, right }) => sum + Number(left) + Number(right), 0);
  const total = Math.min(photos.length, most * sideCount);
  const used = spreads.slice(0, total);
  const isSparse = total < sideCount;
  const pauses = pausesBetween(photos);
  const isTorn = new Set(momentsOf(photos, planning.known).flatMap(([, ...others]) => others));
  const sidesBefore = [0];
  for (const { left, right } of used) sidesBefore.push(sidesBefore.at(-1)! + Number(left) + Number(right));
  const average = total / Math.max(sidesBefore.at(-1)!, 1);
  const options = new SpreadOptions(photos.slice(0, total), isSparse, pauses, average, planning);

  let states = new Map<number, readonly State[]>([[0, [{ cost: 0, look: '' }]]]);
  used.forEach((sides, index) => {
    const next = new Map<number, State[]>();
    const sidesLeft = sidesBefore.at(-1)! - sidesBefore[index + 1]!;
    const even = average * sidesBefore[index + 1]!;
    for (const [start, from] of states) {
      const opens = index && start < total ? Math.max(1 - pauses[start]!, 0) * COST.notOpening : 0;
      const torn = index && isTorn.has(start) ? COST.tornMoment : 0;
      for (const { count, look, cost, spread } of options.of(start, sides)) {
        const end = start + count;
        const photosLeft = total - end;
        if (photosLeft > sidesLeft * most || photosLeft < used.length - index - 1) continue;
        if (Math.abs(end - even) > REACH * most && photosLeft) continue;
        let [best, least] = [from[0]!, Infinity];
        for (const before of from) {
          const all = before.cost + likeness(look, before);
          if (all < least) [best, least] = [before, all];
        }
        keep(next, end, { cost: least + opens + torn + cost, look, spread, before: best });
      }
    }
    states = next;
  });
  const plan: SpreadPlan[] = [];
  for (let state = states.get(total)?.[0]; state?.spread; state = state.before) plan.unshift(state.spread);
  return plan;
}

/** How far the number of placed photos may differ from an even distribution, in full sides. */
const REACH = 2;
/** How many looks of the last spread are remembered for each number of placed photos. */
const LOOKS = 3;

function keep(states: Map<number, State[]>, end: number, state: State): void {
  const known = states.get(end) ?? [];
  if (known.length === LOOKS && known.at(-1)!.cost <= state.cost) return;
  const same = known.findIndex(({ look }) => look === state.look);
  if (same >= 0 && known[same]!.cost <= state.cost) return;
  const others = same < 0 ? known : known.toSpliced(same, 1);
  const place = others.findIndex(({ cost }) => cost > state.cost);
  states.set(end, others.toSpliced(place < 0 ? others.length : place, 0, state).slice(0, LOOKS));
}

function likeness(look: string, { look: last, before }: State): number {
  const again = look === last ? COST.sameLook : look === before?.look ? COST.sameLookBefore : 0;
  if (last[0] !== look[0]) return again;
  return again + (look[0] === 'A' ? COST.acrossAgain : look[0] === 'F' ? COST.fullAgain : 0);
}

/** Finds all ways to show the photos from a given index on a spread, and remembers them. */
class SpreadOptions {
  private readonly worth: readonly PhotoWorth[];
  private readonly ways: SideWays<PhotoRecord>;
  /** Layouts with one photo over both pages. */
  private readonly across: readonly Layout[];
  private readonly whole: Layout | undefined;
  private readonly known = new Map<string, readonly Option[]>();

  constructor(
    private readonly photos: readonly PhotoRecord[],
    private readonly isSparse: boolean,
    private readonly pauses: readonly number[],
    /** The average number of photos on a side. */
    private readonly average: number,
    private readonly planning: Planning,
  ) {
    const { layouts } = planning;
    this.worth = worthOf(photos, planning);
    const seen = photos.map((photo) => {
      const faces = this.facesOf(photo);
      return { ...photoSize(photo), heads: faces?.length ? spanOf(faces) : undefined };
    });
    this.ways = new SideWays(photos, seen, this.worth, pauses, planning);
    this.across = layouts.across.filter(({ photoCount, textCount }) => photoCount === 1 && !textCount);
    this.whole = layouts.withPhotos('page', 1).find(fillsPage);
  }

  of(start: number, sides: SpreadSides): readonly Option[] {
    const { left, right, end, isTitled } = sides;
    const key = `${start} ${left} ${right} ${end} ${isTitled}`;
    const options = this.known.get(key) ?? [...this.acrossFold(start, sides), ...this.onSides(start, sides)];
    this.known.set(key, options);
    return options;
  }

  private facesOf(photo: PhotoRecord): readonly Box[] | undefined {
    return this.planning.known?.get(photo.Image)?.faces;
  }

  private mayHideHead(photo: PhotoRecord, layout: Layout): boolean {
    const faces = this.facesOf(photo);
    if (faces) return hidesHead(layout, faces);
    return Math.abs(foldPosition(layout) - 0.5) < AMONG_PEOPLE && !isLong(photoSize(photo));
  }

  private acrossFold(start: number, { left, right, end, isTitled }: SpreadSides): readonly Option[] {
    const photo = this.photos[start];
    if (traitsOf(this.planning.product.preview).isRingBound) return [];
    if (!left || !right || end === 'last' || isTitled || !photo || this.worth[start]!.isExtra) return [];
    const size = photoSize(photo);
    const options: Option[] = [];
    const offer = (layout: Layout, cost: number): void => {
      const place = shapeOf(layout).places[0]!;
      const { product } = this.planning;
      // On one of the two pages, the photo may have enough pixels.
      if (printsBadly(size, place, product)) return;
      const spread = { left: { photos: [photo], layout } };
      options.push({ count: 1, look: 'A', cost: cost + tooFewPixels(size, place, product), spread });
    };
    const { panorama, best, other, cut, whole: uncut } = COST.across;
    if (size.width > 1.4 * size.height)
      for (const layout of this.across) {
        if (this.mayHideHead(photo, layout)) continue;
        const place = shapeOf(layout).places[0]!;
        const loss = lossOf(size, place);
        const prize = isPanorama(size) ? panorama : other - this.worth[start]!.weight * (other - best);
        if (loss <= MOST_CUT) offer(layout, prize + cut * loss ** 2 + place.height / place.width);
      }
    const layout =
      (this.isSparse || isPanorama(size)) && this.whole && size.width > size.height
        ? wholeAcross(size, this.whole).find((each) => isOnBoth(foldPosition(each)) && !this.mayHideHead(photo, each))
        : undefined;
    if (layout) offer(layout, isPanorama(size) ? panorama : uncut);
    return options;
  }

  private onSides(start: number, { left, right, end, isTitled }: SpreadSides): readonly Option[] {
    // With few photos, a left page may stay empty, which is better than empty spreads at the end. No page gets two
    // photos while others are blank.
    const mayLack = left && right && this.isSparse;
    const mostHere = this.isSparse ? 1 : this.planning.most;
    const options: Option[] = [];
    for (let a = left && !mayLack ? 1 : 0; a <= (left ? mostHere : 0); a++)
      for (let b = right ? 1 : 0; b <= (right ? mostHere : 0); b++) {
        const [fold, after] = [start + a, start + a + b];
        if (after > this.photos.length) break;
        const share = (a + b) / (Number(left) + Number(right)) - this.average;
        const crowd = share ** 2 * (this.isSparse ? COST.crowd.sparse : COST.crowd.full);
        const torn = a && b ? this.pauses[fold]! * COST.tornAtFold : left && !a ? COST.blankLeft : 0;
        const first = end === 'first' || (end === 'last' && !right) ? end : undefined;
        const last = end === 'last' || (end === 'first' && !left) ? end : undefined;
        const [calm, full] = bestPairs(
          a ? this.ways.of(start, a, { side: 'left', end: first, isTitled }) : nothing,
          b ? this.ways.of(fold, b, { side: 'right', end: last, isTitled: isTitled && !left }) : nothing,
        );
        for (const pair of [calm, full]) {
          if (!pair) continue;
          const { left: one, right: other } = pair;
          const look = `${pair === full ? 'F' : '-'}${one?.isFull ? 0 : a}${other?.isFull ? 0 : b}`;
          options.push({ count: a + b, look, cost: torn + crowd + pair.cost, spread: { left: one, right: other } });
        }
      }
    return options;
  }
}

/** If nothing is known about a photo, people may stand up to this far from its middle, relative to its width. */
const AMONG_PEOPLE = 0.2;
/** Whether enough of a photo lies on both pages. A smaller part would be a narrow stripe. */
const isOnBoth = (fold: number): boolean => Math.abs(fold - 0.5) < 0.4;

interface Pair {
  readonly left?: Way;
  readonly right?: Way;
  readonly cost: number;
}

const nothing = [undefined];

/** The two pages of a spread that suit each other best: one pair without a full page, and one pair with a full page. */
function bestPairs(
  left: readonly (Way | undefined)[],
  right: readonly (Way | undefined)[],
): readonly [calm: Pair | undefined, full: Pair | undefined] {
  let [calm, full]: (Pair | undefined)[] = [];
  for (const one of left)
    for (const other of right) {
      const isFull = one?.isFull || other?.isFull;
      const least = (isFull ? full : calm)?.cost ?? Infinity;
      let cost = (one?.cost ?? 0) + (other?.cost ?? 0);
      // Most pairs are too expensive already, and comparing their lines takes time.
      if (cost >= least) continue;
      if (one?.isFull && other?.isFull) cost += COST.twoFull;
      else if (!isFull && one && other && !shareLines(one, other)) cost += COST.steps;
      if (cost >= least) continue;
      const pair = { left: one, right: other, cost };
      if (isFull) full = pair;
      else calm = pair;
    }
  return [calm, full];
}

const shareLines = ({ rows }: Way, other: Way): boolean =>
  rows.every((row) => other.rows.includes(row)) || other.rows.every((row) => rows.includes(row));
