import { mapPages, withObjectsOf } from '../changes';
import type { ProductInfo } from '../context';
import { boundsOf } from '../placement/bounds';
import { productKind } from '../product-traits';
import type { Box, Page, Project } from '../project';
import { pageNames } from './page-names';

/** How far a box has to go to be off the half of a book's first or last spread that is glued to the cover. */
export function wayOffEndSheet({ left, width }: Box, page: Page, project: Project, product: ProductInfo): number {
  const index = project.pages.findIndex(({ id }) => id === page.id);
  // Only the first and the last spread have one; each box of a page asks.
  if (page.kind !== 'spread' || (index !== 1 && index !== project.pages.length - 1)) return 0;
  const { endSheet } = pageNames(project, product)[index] ?? {};
  const fold = page.width / 2;
  if (endSheet === 'left') return Math.max(0, fold - left);
  return endSheet === 'right' ? Math.min(0, fold - left - width) : 0;
}

/** Holders of layouts may reach over the fold by a hair. */
const NEAR = 0.09;

/**
 * The project with everything that came to a page since, or was moved there, where it is printed. Backgrounds and
 * overlays have their own places.
 */
export function offEndSheets(project: Project, before: Project, product: ProductInfo): Project {
  if (productKind(product.preview) !== 'BOOK') return project;
  const former = new Map(before.pages.map((page) => [page.id, page]));
  return mapPages(project, (page) => {
    if (page === former.get(page.id)) return page;
    const known = new Set(former.get(page.id)?.objects);
    const objects = page.objects.map((object) => {
      if (known.has(object) || object.elementType === 'background' || object.elementType === 'overlay') return object;
      const way = wayOffEndSheet(boundsOf(object), page, project, product);
      return Math.abs(way) > NEAR ? { ...object, left: object.left + way } : object;
    });
    return withObjectsOf(page, objects);
  });
}
