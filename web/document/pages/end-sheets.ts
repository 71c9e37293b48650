import { mapPages, withObjectsOf } from '../changes';
import type { ProductInfo } from '../context';
import { boundsOf } from '../placement/bounds';
import { productKind } from '../product-traits';
import type { Box, Page, Project } from '../project';
import { pageNames } from './page-names';

/** How far a box must move off the end sheet, the half of an outer spread that is glued to the cover. */
export function distanceOffEndSheet({ left, width }: Box, page: Page, project: Project, product: ProductInfo): number {
  const index = project.pages.findIndex(({ id }) => id === page.id);
  // Saves time: only the first and last spread have an end sheet, and this runs for each box of a page.
  if (page.kind !== 'spread' || (index !== 1 && index !== project.pages.length - 1)) return 0;
  const { endSheet } = pageNames(project, product)[index] ?? {};
  const fold = page.width / 2;
  if (endSheet === 'left') return Math.max(0, fold - left);
  return endSheet === 'right' ? Math.min(0, fold - left - width) : 0;
}

/** Tolerance, because holders of layouts may slightly overlap the fold. */
const NEAR = 0.09;

/**
 * Moves new and changed objects off the end sheets, which aren't printed. Backgrounds and overlays have fixed places.
 */
export function moveOffEndSheets(project: Project, before: Project, product: ProductInfo): Project {
  if (productKind(product.preview) !== 'BOOK') return project;
  const former = new Map(before.pages.map((page) => [page.id, page]));
  return mapPages(project, (page) => {
    if (page === former.get(page.id)) return page;
    const known = new Set(former.get(page.id)?.objects);
    const objects = page.objects.map((object) => {
      if (known.has(object) || object.elementType === 'background' || object.elementType === 'overlay') return object;
      const way = distanceOffEndSheet(boundsOf(object), page, project, product);
      return Math.abs(way) > NEAR ? { ...object, left: object.left + way } : object;
    });
    return withObjectsOf(page, objects);
  });
}
