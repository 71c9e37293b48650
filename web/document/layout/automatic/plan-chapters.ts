import type { PhotoRecord } from '../../photo-record';
import { type Planning, planSpreads, type SpreadPlan, type SpreadSides } from './spreads';

/**
 * The spreads of each chapter, which begins on one of its own, given how many photos belong to each. Full chapters get more
 * spreads than others. Nothing where there are too few for all photos.
 */
export function planChapters(
  photos: readonly PhotoRecord[],
  chapters: readonly number[],
  spreads: readonly SpreadSides[],
  planning: Planning,
): readonly (readonly SpreadPlan[])[] | undefined {
  const { most } = planning;
  const shares = chapters.map((count) => Math.ceil(count / (2 * most)));
  const crowd = (chapter: number) => chapters[chapter]! / shares[chapter]!;
  for (let spare = spreads.length - shares.reduce((sum, share) => sum + share, 0); spare > 0; spare--) {
    const fullest = shares.reduce((found, _, chapter) => (crowd(chapter) > crowd(found) ? chapter : found), 0);
    if (!(crowd(fullest) > 1)) break;
    shares[fullest]!++;
  }
  const plans: (readonly SpreadPlan[])[] = [];
  let [spread, photo] = [0, 0];
  for (const [chapter, count] of chapters.entries()) {
    const own = spreads.slice(spread, spread + shares[chapter]!);
    const room = own.reduce((sum, { left, right }) => sum + most * (Number(left) + Number(right)), 0);
    if (room < count) return undefined;
    const plan = planSpreads(photos.slice(photo, (photo += count)), own, planning);
    plans.push(plan);
    spread += plan.length;
  }
  return plans;
}
