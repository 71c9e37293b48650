/*
 * Turns an ordered run of photos, cut into chapters by their counts, into one list of spreads and
 * the places where the chapters open. First `shareSpreads` settles how many spreads each part
 * gets, then `planChapters` walks the parts and has `planSpreads` fill each part's slice. The
 * running photo index and the length of the growing plan carry the position onwards, so parts must
 * be handled in book order.
 */
import type { PhotoRecord } from '../../../photo-record';
import type { Size } from '../../../project';
import type { PageSide } from '../../sides';
import { worthOf } from '../choosing/photo-worth';
import { roomForPhotos } from './page-suggestion';
import type { Planning } from './side-ways';
import { planSpreads, type SpreadPlan, type SpreadSides } from './spreads';

export interface Chapter {
  readonly title: string;
  /** The number of photos in the chapter. */
  readonly photoCount: number;
}

export interface ChapterPlan {
  readonly spreads: readonly SpreadPlan[];
  /** Where each chapter begins. */
  readonly openings: readonly { readonly spread: number; readonly side: PageSide; readonly title: string }[];
}

/** Chapters that share their spreads: a single one, or two short ones on facing pages. */
interface Part {
  readonly chapters: readonly Chapter[];
  readonly photoCount: number;
  /** Room that the part's photos need. */
  readonly room: number;
  /**
   * Not readonly, because spare spreads are added to it one at a time.
   */
  spreads: number;
}

/**
 * Plans the spreads of each chapter, which begins on a new spread. Full chapters get more spreads than others, and if
 * there are too few spreads, neighbouring short chapters share one. Returns undefined if there still aren't enough.
 */
export function planChapters(
  photos: readonly PhotoRecord[],
  chapters: readonly Chapter[],
  spreads: readonly SpreadSides[],
  planning: Planning & { readonly product: Size },
): ChapterPlan | undefined {
  const worth = worthOf(photos, planning);
  let before = 0;
  const rooms = chapters.map(({ photoCount }) => {
    // Counts of 3 and 5 give the ranges 0 to 3 and 3 to 8, with the end excluded.
    const own = [before, (before += photoCount)] as const;
    return roomForPhotos(photos.slice(...own), worth.slice(...own), planning.product);
  });
  const parts = shareSpreads(chapters, rooms, spreads, planning.most);
  if (!parts) return undefined;
  const plan: SpreadPlan[] = [];
  const openings: ChapterPlan['openings'][number][] = [];
  let photo = 0;
  const planPart = ({ title, photoCount }: Chapter, own: readonly SpreadSides[]) => {
    const [first, ...others] = own;
    // Must run before the part's spreads are pushed, while `plan.length` is still the index of its
    // first spread. Two chapters that share a spread thus get the same index and differ in side.
    openings.push({ spread: plan.length, side: first!.left ? 'left' : 'right', title });
    const sides = [{ ...first!, isTitled: !!title }, ...others];
    return planSpreads(photos.slice(photo, (photo += photoCount)), sides, planning);
  };
  for (const part of parts) {
    const own = spreads.slice(plan.length, plan.length + part.spreads);
    const [one, other] = part.chapters;
    if (other) {
      const [left] = planPart(one!, [{ ...own[0]!, right: false }]);
      const [right] = planPart(other, [{ ...own[0]!, left: false }]);
      plan.push({ left: left?.left, right: right?.right });
    } else plan.push(...planPart(one!, own));
  }
  return { spreads: plan, openings };
}

function shareSpreads(
  chapters: readonly Chapter[],
  rooms: readonly number[],
  spreads: readonly SpreadSides[],
  most: number,
): readonly Part[] | undefined {
  const lacksLeft = !spreads[0]?.left;
  const lacksRight = !spreads.at(-1)?.right;
  const parts = chapters.map((chapter, index): Part => {
    // A missing outer page counts as a used side: with at most 4 photos a side, 8 photos need 2
    // sides and one spread, but 3 sides and two spreads if the book starts on a right page.
    const lacking = Number(lacksLeft && !index) + Number(lacksRight && index === chapters.length - 1);
    const sides = Math.ceil(chapter.photoCount / most) + lacking;
    return { chapters: [chapter], photoCount: chapter.photoCount, room: rooms[index]!, spreads: Math.ceil(sides / 2) };
  });
  const spare = () => spreads.length - parts.reduce((sum, part) => sum + part.spreads, 0);
  while (spare() < 0) {
    const isShort = (index: number) => {
      const part = parts[index]!;
      // Sharing needs both pages of the spread, which an incomplete first or last one can't offer.
      const isWhole = !(lacksLeft && !index) && !(lacksRight && index === parts.length - 1);
      return isWhole && part.chapters.length === 1 && part.photoCount <= most;
    };
    const pairs = [...parts.keys()].slice(1).filter((index) => isShort(index - 1) && isShort(index));
    if (!pairs.length) return undefined;
    const sizeOf = (index: number) => parts[index - 1]!.photoCount + parts[index]!.photoCount;
    const shortest = pairs.reduce((best, index) => (sizeOf(index) < sizeOf(best) ? index : best));
    const both = [...parts[shortest - 1]!.chapters, ...parts[shortest]!.chapters];
    // Without room, the crowd is 0, so a shared part never gets a second spread below.
    parts.splice(shortest - 1, 2, { chapters: both, photoCount: sizeOf(shortest), room: 0, spreads: 1 });
  }
  const crowd = ({ room, spreads: count }: Part) => room / count;
  const sidesOf = (part: Part) =>
    2 * part.spreads - Number(lacksLeft && part === parts[0]) - Number(lacksRight && part === parts.at(-1));
  for (let left = spare(); left > 0; left--) {
    // A fuller chapter is better than a blank page in a short one.
    const filling = parts.filter((part) => part.photoCount >= sidesOf(part) + 2);
    const fullest = (filling.length ? filling : parts).reduce((found, part) =>
      crowd(part) > crowd(found) ? part : found,
    );
    // A room of 2.5 grows from one spread to three (2.5, 1.25, 0.83) and then stops, so some
    // spreads may stay unused.
    if (!(crowd(fullest) > 1)) break;
    fullest.spreads++;
  }
  return parts;
}
