import type { ProductInfo, ProjectContext } from '../context';
import { newProject } from '../new-project';
import { setSize } from '../product-rules';
import { productKind } from '../product-traits';
import type { Project } from '../project';
import { pageLike } from './page-changes';

/** A project may have several different cards. Each is a set of pages, added and removed as a whole. */

const setAt = ({ pages }: Project, pageId: string, product: ProductInfo): number => {
  const index = pages.findIndex(({ id }) => id === pageId);
  return Math.max(0, Math.floor(index / setSize(product)));
};

/** The number of pages that the next set adds. 0 if there can't be another one. */
export const nextSetPages = ({ pages }: Project, { preview, pageRange }: ProductInfo): number =>
  productKind(preview) === 'INPAGE'
    ? (pageRange.find((count) => count > pages.length) ?? pages.length) - pages.length
    : 0;

/** Inserts another set after the one with this page: a blank set, or a copy of that one. */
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

/** Removes the set with this page, if the product can be ordered with fewer pages. */
export function removePageSet(project: Project, pageId: string, product: ProductInfo): Project {
  const fewer = product.pageRange.findLast((count) => count < project.pages.length);
  if (productKind(product.preview) !== 'INPAGE' || !fewer) return project;
  const start = setAt(project, pageId, product) * setSize(product);
  const count = project.pages.length - fewer;
  return { ...project, pages: project.pages.toSpliced(Math.min(start, fewer), count) };
}
