import type { Size } from '../project';
import { isNote } from '../texts/text-roles';
import type { Layout, LayoutIndex } from './layout-index';
import { contentOf, type Place } from './page-side';

/** Squares count as landscape, for photos and for slots, even if they are a few pixels higher than wide. */
export const isPortrait = ({ width, height }: Size): boolean => width * 1.02 < height;

/** The number of landscape and of portrait photos. */
export interface Mix {
  readonly landscape: number;
  readonly portrait: number;
}

export function mixOf(photos: readonly Size[]): Mix {
  const portrait = photos.filter(isPortrait).length;
  return { portrait, landscape: photos.length - portrait };
}

export interface LayoutSearch extends Mix {
  readonly type: string;
  /** Only layouts that may be chosen without asking the customer. */
  readonly defaultOnly?: boolean;
  /**
   * Which layouts are accepted besides those with exactly these slots. `universal`: layouts for any mix of as many
   * photos. `same-count`: any layout for as many photos, if no layout fits exactly. `nothing`: no others.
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

/** Prefers layouts with a place for text, so that the title on the front of a cover doesn't lie on the photo. */
export function withTitlePlace(layouts: readonly Layout[]): readonly Layout[] {
  const titled = layouts.filter(({ textCount }) => textCount);
  return titled.length ? titled : layouts;
}

/** Prefers layouts with a place for text if the side has texts of its own. */
export const forTexts = (place: Omit<Place, 'project'>, layouts: readonly Layout[]): readonly Layout[] =>
  contentOf(place).texts.some((text) => !isNote(text)) ? withTitlePlace(layouts) : layouts;

/** Leaves out layouts with much blank space if others show the photos larger. */
export function roomy(layouts: readonly Layout[], least = 0.6): readonly Layout[] {
  const covered = layouts.map(({ page, elements }) => {
    const photos = elements.filter(({ type }) => type === 'image');
    return Math.min(photos.reduce((area, { w, h }) => area + w * h, 0) / (page.w * page.h), 1);
  });
  const most = Math.max(...covered);
  return layouts.filter((_, index) => covered[index]! >= most * least);
}

/** Picks a random item of a list. */
export const pickRandom = <T>(list: readonly T[], random: () => number): T | undefined =>
  list[Math.floor(random() * list.length)];
