import { Size } from '../project';
import { Layout, LayoutIndex } from './layout-index';

/** A square counts as landscape, for photos and for their slots. */
export const isPortrait = ({ width, height }: Size): boolean => width < height;

export interface LayoutSearch {
  readonly type: string;
  readonly landscape: number;
  readonly portrait: number;
  /** Only layouts that may be chosen without asking the customer. */
  readonly defaultOnly?: boolean;
  /**
   * What does beside layouts with just these slots: layouts for any mix of as many photos, any layout of as many photos
   * where nothing fits, or nothing else.
   */
  readonly orElse?: 'universal' | 'same-count' | 'nothing';
}

/** The layouts that suit a side's photos, in the order in which they are offered. */
export function searchLayouts(
  index: LayoutIndex,
  { type, landscape, portrait, defaultOnly, orElse = 'universal' }: LayoutSearch,
): readonly Layout[] {
  const layouts = index.withPhotos(type, landscape + portrait).filter(({ isDefault }) => isDefault || !defaultOnly);
  const exact = ({ lCounter, pCounter }: Layout) => lCounter === landscape && pCounter === portrait;
  if (orElse === 'universal') return layouts.filter((layout) => layout.isUniversal || exact(layout));
  const found = layouts.filter(exact);
  return found.length || orElse === 'nothing' ? found : layouts;
}

/** For the front of a cover, which has a title: rather not on the photo. */
export function withTitlePlace(layouts: readonly Layout[]): readonly Layout[] {
  const titled = layouts.filter(({ textCount }) => textCount);
  return titled.length ? titled : layouts;
}

/** One of a list, by chance. */
export const oneOf = <T>(list: readonly T[], random: () => number): T | undefined =>
  list[Math.floor(random() * list.length)];
