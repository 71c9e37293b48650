import { withPage } from '../changes';
import { ProductInfo } from '../context';
import { pageNames } from './page-names';
import { Box, Page, Project } from '../project';
import { boundsOf } from '../placement/bounds';

/** How far a box has to go to be off the half of a book's first or last spread that is glued to the cover. */
export function wayOffEndSheet({ left, width }: Box, page: Page, project: Project, product: ProductInfo): number {
  if (page.kind !== 'spread') return 0;
  const { endSheet } = pageNames(project, product)[project.pages.findIndex(({ id }) => id === page.id)] ?? {};
  const fold = page.width / 2;
  if (endSheet === 'left') return Math.max(0, fold - left);
  return endSheet === 'right' ? Math.min(0, fold - left - width) : 0;
}

/** The project with these objects of a page where they are printed. Backgrounds and overlays have their own places. */
export function offEndSheet(project: Project, pageId: string, ids: readonly string[], product: ProductInfo): Project {
  return withPage(project, pageId, (page) => {
    const objects = page.objects.map((object) => {
      const isPlaced = object.elementType !== 'background' && object.elementType !== 'overlay';
      const way =
        isPlaced && ids.includes(object.elementId) && wayOffEndSheet(boundsOf(object), page, project, product);
      return way ? { ...object, left: object.left + way } : object;
    });
    return objects.every((object, index) => object === page.objects[index]) ? page : { ...page, objects };
  });
}
