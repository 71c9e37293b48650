import { mapPages } from '../../changes';
import type { ProjectContext } from '../../context';
import { addPages } from '../../pages/page-changes';
import type { PhotoRecord } from '../../photo-record';
import { getPageCount, movablePages } from '../../product-rules';
import type { Project } from '../../project';
import type { LayoutIndex } from '../layout-index';
import { layOutSpreads } from './design-book';
import { mostPhotos, setupForDesign } from './page-suggestion';
import { planSpreads } from './spreads';

/**
 * The book with further spreads before its last one, about as full as those that it has, for photos that came later.
 * Nothing where it's as long already as can be ordered. Photos that there was no room for stay in the project.
 */
export function withFurtherSpreads(
  project: Project,
  context: ProjectContext,
  layouts: LayoutIndex,
  photos: readonly PhotoRecord[],
  random: () => number,
): Project | undefined {
  const { product } = context;
  const { preview, pageRange } = product;
  const count = getPageCount(project.pages.length, preview);
  const wanted = count + 2 * spreadsFor(project, photos.length, context);
  const longer = pageRange.filter((each) => each > count);
  const target = pageRange.length ? (longer.find((each) => each >= wanted) ?? longer.at(-1)) : wanted;
  if (!target || !photos.length) return undefined;

  const known = new Set(project.pages.map(({ id }) => id));
  const last = movablePages(project.pages.length, preview)[1];
  const long = addPages(project, last + 1, (target - count) / 2, context);
  const spreads = long.pages.filter(({ id }) => !known.has(id));
  const planning = { layouts, product, most: mostPhotos(product), random };
  const plan = planSpreads(
    photos,
    spreads.map(() => ({ left: true, right: true })),
    planning,
  );
  const pages = layOutSpreads(long, context, spreads, plan);
  return mapPages(long, ({ id }) => pages.get(id)!);
}

function spreadsFor(project: Project, photos: number, { product }: ProjectContext): number {
  const used = project.pages
    .filter(({ kind }) => kind !== 'cover')
    .map(({ objects }) => objects.filter((object) => object.elementType === 'image' && object.currentImageName).length)
    .filter((count) => count > 0);
  if (!used.length) return Math.ceil(setupForDesign(photos, product).pageCount / 2);
  const average = used.reduce((sum, count) => sum + count, 0) / used.length;
  return Math.ceil(photos / Math.min(average, 2 * mostPhotos(product)));
}
