import type { ProductInfo, ProjectContext } from '../context';
import { newProject } from '../new-project';
import { setSize } from '../product-rules';
import { productKind } from '../product-traits';
import type { Project } from '../project';
import { pageLike } from './page-changes';

/** Cards can be ordered as several different ones: each is a set of pages, and they come and go as sets. */

const setAt = ({ pages }: Project, pageId: string, product: ProductInfo): number => {
  const index = pages.findIndex(({ id }) => id === pageId);
  return Math.max(0, Math.floor(index / setSize(product)));
};

/** How many pages the next set brings; none where there can't be more. */
export const nextSetPages = ({ pages }: Project, { preview, pageRange }: ProductInfo): number =>
  productKind(preview) === 'INPAGE'
    ? (pageRange.find((count) => count > pages.length) ?? pages.length) - pages.length
    : 0;

/** Puts another set behind the one that the page is in: blank, or a copy of that. */
export function addPageSet(project: Project, pageId: string, way: 'copy' | 'blank', context: ProjectContext): Project {
  const { product } = context;
  const count = nextSetPages(project, product);
  if (!count) return project;
  const size = setSize(product);
  const start = setAt(project, pageId, product) * size;
  const source = project.pages.slice(start, start + size);
  const blank = newProject(context).pages;
  const added = Array.from({ length: count }, (_, index) => pageLike((way === 'copy' ? source : blank)[index % size]!));
  return { ...project, pages: project.pages.toSpliced(start + size, 0, ...added) };
}

/** Takes the set of the page away, as far as fewer pages can be ordered. */
export function removePageSet(project: Project, pageId: string, product: ProductInfo): Project {
  const fewer = product.pageRange.findLast((count) => count < project.pages.length);
  if (productKind(product.preview) !== 'INPAGE' || !fewer) return project;
  const start = setAt(project, pageId, product) * setSize(product);
  const count = project.pages.length - fewer;
  return { ...project, pages: project.pages.toSpliced(Math.min(start, fewer), count) };
}
