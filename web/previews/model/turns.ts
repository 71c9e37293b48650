/**
 * How a model moves: its pages turn one by one, it opens and closes as a whole, a card unfolds in a single movement, or
 * it only stands there.
 */
export type Movement = 'turns' | 'opens' | 'unfolds' | 'none';

/** One movement of the model: which of its animations, and whether backwards. */
export interface Play {
  readonly group: number;
  readonly isBack?: boolean;
  /** Speed, against that of the others. */
  readonly pace?: number;
}

/** A model whose pages turn has an animation for each page that it shows; any other number opens it. */
export function movementOf(groups: readonly string[], pages: number): Movement {
  if (groups.includes('cubeAction')) return 'unfolds';
  if (groups.length > 1 && groups.length === pages) return 'turns';
  return groups.length ? 'opens' : 'none';
}

/**
 * How an open book comes to another of its pages. Animation k leads from the page before to page k. Where many turn at
 * once, the stiff cover is the first to go and the last to come back, or they would bend through it.
 */
export function turn(from: number, to: number): Play[] {
  const [isBack, steps] = [to < from, Math.abs(to - from)];
  const coverPace = steps === 1 ? 1 : isBack ? 0.7 : 1.5;
  return Array.from({ length: steps }, (_, step) => {
    const group = Math.min(from, to) + 1 + step;
    return { group, isBack, pace: group === 1 ? coverPace : 1 };
  });
}
