/**
 * How a model moves: its pages turn one by one, it opens and closes as a whole, a card unfolds in a single movement, or
 * it only stands there.
 */
export type Movement = 'turns' | 'opens' | 'unfolds' | 'none';

/** A movement of the model: the index of its animation, and whether it is played backwards. */
export interface Play {
  readonly group: number;
  readonly isBack?: boolean;
  /** Speed relative to the other movements. */
  readonly pace?: number;
}

/**
 * Returns how a model moves. If its pages turn, it has an animation for each page that it shows; any other number of
 * animations opens it.
 */
export function movementOf(groups: readonly string[], pages: number): Movement {
  if (groups.includes('cubeAction')) return 'unfolds';
  if (groups.length > 1 && groups.length === pages) return 'turns';
  return groups.length ? 'opens' : 'none';
}

/**
 * Returns the movements from one page of an open book to another. Animation k leads from the page before to page k. If
 * many leaves turn at once, the stiff cover goes first and comes back last, because the leaves would otherwise bend
 * through it.
 */
export function turn(from: number, to: number): Play[] {
  const [isBack, steps] = [to < from, Math.abs(to - from)];
  const coverPace = steps === 1 ? 1 : isBack ? 0.7 : 1.5;
  return Array.from({ length: steps }, (_, step) => {
    const group = Math.min(from, to) + 1 + step;
    return { group, isBack, pace: group === 1 ? coverPace : 1 };
  });
}
