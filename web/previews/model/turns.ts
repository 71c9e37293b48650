/**
 * How a model moves: its pages turn one by one, it opens and closes as a whole, a card unfolds in a single movement, or
 * it only stands there.
 */
export type Movement = 'turns' | 'opens' | 'unfolds' | 'none';

/** One movement of the model: which of its animations, and whether backwards. */
export interface Play {
  readonly group: number;
  readonly isBack?: boolean;
}

/** A model whose pages turn has an animation for each page; any other number opens it. */
export function movementOf(groups: readonly string[], pages: number): Movement {
  if (groups.includes('cubeAction')) return 'unfolds';
  if (groups.length > 1 && groups.length === pages) return 'turns';
  return groups.length ? 'opens' : 'none';
}

/**
 * Turns to the page after `from` or before it; animation k leads to page k, the first from the last page to the front.
 * Answers the movement and the page that is open then.
 */
export function turn(from: number, way: 1 | -1, groups: number): { readonly play: Play; readonly page: number } {
  const page = (from + way + groups) % groups;
  if (way > 0) return { play: { group: page }, page };
  return { play: page === groups - 1 ? { group: page } : { group: page + 1, isBack: true }, page };
}
