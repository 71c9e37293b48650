import type { PhotoRecord } from '../../photo-record';
import { photoSize } from '../../photo-record';
import type { ProductInfo } from '../../context';
import type { Size } from '../../project';
import { isLong, matchPhotos } from '../fill-slots';
import type { Layout, LayoutIndex } from '../layout-index';
import { isPortrait, searchLayouts } from '../search';
import { pausesBetween, type PhotoWorth, worthOf } from './photo-worth';

/** What one side of a book shows. Without a layout its photos make a collage. */
export interface SidePlan {
  readonly photos: readonly PhotoRecord[];
  readonly layout?: Layout;
}

/** One photo may lie across the fold: then the left side has it, and the right one nothing. */
export interface SpreadPlan {
  readonly left?: SidePlan;
  readonly right?: SidePlan;
}

/** Which sides of a spread are printed. */
export interface SpreadSides {
  readonly left: boolean;
  readonly right: boolean;
}

export interface Planning {
  readonly layouts: LayoutIndex;
  readonly product: Pick<ProductInfo, 'dpi' | 'hdpi'>;
  /** Photos on one side. */
  readonly most: number;
  readonly random: () => number;
  /** How sharp and light photos are, where that is known: 1 is a good one. */
  readonly qualities?: ReadonlyMap<string, number>;
}

/** One way to show some photos on a side. */
interface Way {
  readonly layout?: Layout;
  readonly cost: number;
  /** A picture to the edges, which wants a calm page beside it. */
  readonly isFull: boolean;
  /** Where photos end inside the frame: two pages look like one when they share these lines. */
  readonly rows: readonly number[];
}

/** What the next photos can look like on a spread. */
interface Option {
  readonly count: number;
  readonly look: string;
  readonly cost: number;
  readonly spread: SpreadPlan;
}

/** The best way so far to place the photos up to here, for each look of the last spread. */
interface State {
  readonly cost: number;
  readonly look: string;
  readonly spread?: SpreadPlan;
  readonly before?: State;
}

/**
 * The book spread by spread: for each run of neighbouring photos the best pair of pages, and then the row of runs that costs
 * least, uses all photos and fills the book. So a spread gets as many photos as look good on it, an event begins on a new
 * one, and full pages and pictures across the fold stand where something opens.
 */
export function planSpreads(
  photos: readonly PhotoRecord[],
  spreads: readonly SpreadSides[],
  planning: Planning,
): readonly SpreadPlan[] {
  const { most, layouts } = planning;
  const sideCount = spreads.reduce((sum, { left, right }) => sum + Number(left) + Number(right), 0);
  const total = Math.min(photos.length, most * sideCount);
  const used = spreads.slice(0, total);
  const isSparse = total < sideCount;
  const worth = worthOf(photos, planning.qualities);
  const pauses = pausesBetween(photos);
  const ways = waysOnSide(photos, worth, pauses, planning);
  const across = layouts.across.filter(({ photoCount, textCount }) => photoCount === 1 && !textCount);
  const sidesBefore = [0];
  for (const { left, right } of used) sidesBefore.push(sidesBefore.at(-1)! + Number(left) + Number(right));
  const average = total / Math.max(sidesBefore.at(-1)!, 1);

  const known = new Map<number, readonly Option[]>();
  /** All that the photos from here on can look like on such a spread, each worked out once. */
  const optionsAt = (start: number, left: boolean, right: boolean): readonly Option[] => {
    const key = start * 4 + Number(left) * 2 + Number(right);
    const options = known.get(key) ?? findOptions(start, left, right);
    known.set(key, options);
    return options;
  };
  const findOptions = (start: number, left: boolean, right: boolean): readonly Option[] => {
    const options: Option[] = [];
    const photo = photos[start];
    if (left && right && photo && !worth[start]!.isExtra) {
      const { width, height } = photoSize(photo);
      if (width > 1.4 * height)
        for (const layout of across) {
          const slot = slotsOf(layout)[0]!;
          const prize = width > 2 * height ? 0 : isSparse ? -0.3 : worth[start]!.isHigh ? 1 : 1.6;
          const cost = prize + lossOf(photo, slot) ** 2 * 14 + slot.height / slot.width + poor(photo, slot, planning);
          options.push({ count: 1, look: 'across', cost, spread: { left: { photos: [photo], layout } } });
        }
    }
    // With few photos a left page may stay empty beside the right one, rather than whole spreads at the end.
    const mayLack = left && right && isSparse;
    for (let a = left && !mayLack ? 1 : 0; a <= (left ? most : 0); a++)
      for (let b = right ? 1 : 0; b <= (mayLack && !a ? 1 : right ? most : 0); b++) {
        const [fold, end] = [start + a, start + a + b];
        if (end > total) break;
        const crowd = ((a + b) / (Number(left) + Number(right)) - average) ** 2 * (isSparse ? 1 : 0.06);
        const torn = a && b ? pauses[fold]! * 0.6 : left && !a ? 0.4 : 0;
        const [calm, full] = bestPairs(a ? ways(start, a) : nothing, b ? ways(fold, b) : nothing);
        for (const pair of [calm, full]) {
          if (!pair) continue;
          const { left: one, right: other } = pair;
          const look = `${pair === full ? 'F' : '-'}${one?.isFull ? 0 : a}${other?.isFull ? 0 : b}`;
          const spread = {
            left: one && { photos: photos.slice(start, fold), layout: one.layout },
            right: other && { photos: photos.slice(fold, end), layout: other.layout },
          };
          options.push({ count: a + b, look, cost: torn + crowd + pair.cost, spread });
        }
      }
    return options;
  };

  let states = new Map<number, readonly State[]>([[0, [{ cost: 0, look: '' }]]]);
  used.forEach(({ left, right }, index) => {
    const next = new Map<number, State[]>();
    const sidesLeft = sidesBefore.at(-1)! - sidesBefore[index + 1]!;
    const even = average * sidesBefore[index + 1]!;
    const offer = (end: number, look: string, cost: number, spread: SpreadPlan, from: readonly State[]) => {
      const photosLeft = total - end;
      if (photosLeft > sidesLeft * most || photosLeft < used.length - index - 1) return;
      if (Math.abs(end - even) > REACH * most && photosLeft) return;
      let best: State | undefined;
      for (const before of from) {
        const all =
          before.cost + cost + (before.look === look ? 0.7 : before.look[0] === 'F' && look[0] === 'F' ? 0.4 : 0);
        if (!best || all < best.cost) best = { cost: all, look, spread, before };
      }
      keep(next, end, best!);
    };
    for (const [start, from] of states) {
      const opens = index && start < total ? Math.max(1 - pauses[start]!, 0) * 0.5 : 0;
      for (const { count, look, cost, spread } of optionsAt(start, left, right))
        if (start + count <= total) offer(start + count, look, opens + cost, spread, from);
    }
    states = next;
  });
  const plan: SpreadPlan[] = [];
  for (let state = states.get(total)?.[0]; state?.spread; state = state.before) plan.unshift(state.spread);
  return plan;
}

/** How far the photos placed may be from their even share, in full sides. */
const REACH = 2;
/** Former looks that are remembered for each number of photos placed. */
const LOOKS = 3;

function keep(states: Map<number, State[]>, end: number, state: State): void {
  const known = states.get(end) ?? [];
  const same = known.findIndex(({ look }) => look === state.look);
  if (same >= 0 && known[same]!.cost <= state.cost) return;
  const others = same < 0 ? known : known.toSpliced(same, 1);
  const place = others.findIndex(({ cost }) => cost > state.cost);
  states.set(end, others.toSpliced(place < 0 ? others.length : place, 0, state).slice(0, LOOKS));
}

interface Pair {
  readonly left?: Way;
  readonly right?: Way;
  readonly cost: number;
}

const nothing = [undefined];

/** The two pages of a spread that suit each other best: without a full one, and with one. */
function bestPairs(
  left: readonly (Way | undefined)[],
  right: readonly (Way | undefined)[],
): readonly [calm: Pair | undefined, full: Pair | undefined] {
  let [calm, full]: (Pair | undefined)[] = [];
  for (const one of left)
    for (const other of right) {
      const sum = (one?.cost ?? 0) + (other?.cost ?? 0);
      if (one?.isFull || other?.isFull) {
        const cost = sum + (one?.isFull && other?.isFull ? 1.5 : 0);
        if (!full || cost < full.cost) full = { left: one, right: other, cost };
      } else if (!calm || sum < calm.cost) {
        const cost = sum + (one && other && !shareLines(one, other) ? 0.3 : 0);
        if (!calm || cost < calm.cost) calm = { left: one, right: other, cost };
      }
    }
  return [calm, full];
}

const shareLines = ({ rows }: Way, other: Way): boolean =>
  rows.every((row) => other.rows.includes(row)) || other.rows.every((row) => rows.includes(row));

/** The ways to show a run of photos on one side, each worked out once. */
function waysOnSide(
  photos: readonly PhotoRecord[],
  worth: readonly PhotoWorth[],
  pauses: readonly number[],
  planning: Planning,
): (from: number, count: number) => readonly Way[] {
  const { layouts, random } = planning;
  const known = new Map<number, readonly Way[]>();
  const whole = layouts.withPhotos('page', 1).find(isWhole);
  const frame = frameOf(layouts);
  const chance = new Map(layouts.all.map((layout) => [layout, random() * 0.15]));

  const find = (from: number, count: number): readonly Way[] => {
    const own = photos.slice(from, from + count);
    const sizes = own.map(photoSize);
    const portrait = sizes.filter(isPortrait).length;
    const mix = { type: 'page', portrait, landscape: count - portrait, defaultOnly: true } as const;
    const exact = searchLayouts(layouts, { ...mix, orElse: 'nothing' });
    const found = exact.length ? exact : searchLayouts(layouts, { ...mix, orElse: 'same-count' });
    const textless = found.filter(({ textCount }) => !textCount);
    let torn = 0;
    for (let at = from + 1; at < from + count; at++) torn += pauses[at]! * 1.5;
    const hasBetter = worth.slice(from, from + count).some(({ isExtra }) => !isExtra);

    const ways = (textless.length ? textless : found).map((layout): Way => {
      const slots = slotsOf(layout);
      const chosen = matchPhotos(slots, sizes);
      // Small beside a better shot; without one that doesn't help.
      let [cut, filled, doubles, tooSmall] = [0, 0, hasBetter ? 0 : 1, 0];
      slots.forEach((slot, index) => {
        const at = chosen[index] ?? 0;
        const area = (slot.width * slot.height) / frame;
        filled += area;
        // Long photos are shown whole, with gaps beside them.
        cut += lossOf(own[at]!, slot) ** 2 * (isLong(sizes[at]!) ? count : 1);
        if (hasBetter && worth[from + at]!.isExtra) doubles += area;
        tooSmall += poor(own[at]!, slot, planning);
      });
      const cost = torn + doubles + tooSmall + Math.max(1 - filled, 0) * 2.5 + (cut / count) * 9;
      return { layout, rows: rowsOf(layout), isFull: false, cost: cost + chance.get(layout)! };
    });
    if (!ways.length) ways.push({ rows: [], isFull: false, cost: torn + 4 });
    if (count === 1 && whole && !worth[from]!.isExtra) {
      const [slot] = slotsOf(whole);
      const prize = worth[from]!.isHigh || pauses[from] === 2 ? -0.3 : pauses[from] === 1 ? 0.2 : 0.9;
      const cost = prize + lossOf(own[0]!, slot!) ** 2 * 9 + poor(own[0]!, slot!, planning);
      ways.push({ layout: whole, rows: [], isFull: true, cost });
    }
    return ways;
  };
  return (from, count) => {
    const key = from * 100 + count;
    const ways = known.get(key) ?? find(from, count);
    known.set(key, ways);
    return ways;
  };
}

/** One photo that reaches over all edges of the page. */
function isWhole({ elements, page: { w, h, b } }: Layout): boolean {
  const [photo] = elements;
  return elements.length === 1 && photo!.type === 'image' && photo!.w > w + b && photo!.h > h + b;
}

/** The area that automatic pages use between their margins. */
function frameOf(layouts: LayoutIndex): number {
  let area = 0;
  for (const layout of layouts.all) {
    if (!layout.isDefault || layout.layoutType !== 'page' || isWhole(layout)) continue;
    const slots = slotsOf(layout);
    const [left, top] = [Math.min(...slots.map(({ x }) => x)), Math.min(...slots.map(({ y }) => y))];
    const [right, bottom] = [
      Math.max(...slots.map(({ x, width }) => x + width)),
      Math.max(...slots.map(({ y, height }) => y + height)),
    ];
    area = Math.max(area, (right - left) * (bottom - top));
  }
  return area || 1;
}

type PhotoSlot = Size & { readonly x: number; readonly y: number };
const known = new WeakMap<Layout, readonly PhotoSlot[]>();

function slotsOf(layout: Layout): readonly PhotoSlot[] {
  const slots =
    known.get(layout) ??
    layout.elements.filter(({ type }) => type === 'image').map(({ x, y, w, h }) => ({ x, y, width: w, height: h }));
  known.set(layout, slots);
  return slots;
}

const lines = new WeakMap<Layout, readonly number[]>();

function rowsOf(layout: Layout): readonly number[] {
  const rows = lines.get(layout) ?? [
    ...new Set(
      slotsOf(layout)
        .flatMap(({ y, height }) => [y, y + height])
        .map(Math.round),
    ),
  ];
  lines.set(layout, rows);
  return rows;
}

/** The share of a photo that its slot cuts off. */
function lossOf(photo: PhotoRecord, slot: Size): number {
  const { width, height } = photoSize(photo);
  const ratio = (width * slot.height) / (height * slot.width || 1);
  return 1 - Math.min(ratio, 1 / ratio || 0);
}

/** A photo with too few pixels for so large a place goes into a smaller one. */
function poor(photo: PhotoRecord, slot: Size, { product }: Planning): number {
  const { width, height } = photoSize(photo);
  if (!width || !height) return 0;
  const pixelsAnInch = 2.54 * Math.min(width / slot.width, height / slot.height);
  return pixelsAnInch <= product.dpi ? 2 : pixelsAnInch <= product.hdpi ? 0.6 : 0;
}
