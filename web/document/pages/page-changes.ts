import { printCount } from '../changes';
import type { ProductInfo, ProjectContext } from '../context';
import { decorateNewPages } from '../designs/dress-alike';
import { newId } from '../new-id';
import { newProject } from '../new-project';
import { mostPrints } from '../prints/prints';
import { getPageCount, hasCover, movablePages, soldPageCount } from '../product-rules';
import { productKind, isSoldByPrint } from '../product-traits';
import type { Page, Project } from '../project';

/** Adding, copying, moving and removing whole pages. A book's pages are added and removed as spreads. */

/** Whether the customer can add and remove pages. Calendars have one for each month, cards a fixed number. */
export const hasFreeLength = (product: ProductInfo): boolean =>
  productKind(product.preview) === 'BOOK' || isSoldByPrint(product.preview);

/** Whether the customer can add blank pages. A photo print needs a photo first. */
export function canAddPages({ pages }: Project, product: ProductInfo): boolean {
  const type = productKind(product.preview);
  if (type === 'RETRO') return printCount({ pages }) < mostPrints(product);
  if (type !== 'BOOK') return false;
  const count = getPageCount(pages.length, product.preview);
  return count < (product.pageRange.at(-1) ?? (product.maxPage || Infinity));
}

/** Whether a page can be removed. The cover, a book's end sheets and the minimum number of pages have to stay. */
export function canRemovePage(project: Project, index: number, product: ProductInfo): boolean {
  const { length } = project.pages;
  if (!hasFreeLength(product) || length < 2 || !canMovePage(project, index, product)) return false;
  const isBook = productKind(product.preview) === 'BOOK';
  return !isBook || getPageCount(length, product.preview) > (product.pageRange[0] ?? product.minPage);
}

export const canMovePage = ({ pages }: Project, index: number, { preview }: ProductInfo): boolean => {
  const [first, last] = movablePages(pages.length, preview);
  return index >= first && index <= last;
};

/** The nearest index for a new page, after the cover. A book's new outer spread is the one glued to the cover. */
const placeForPage = ({ pages }: Project, index: number, { preview }: ProductInfo): number =>
  Math.min(Math.max(index, hasCover(preview) ? 1 : 0), pages.length);

/**
 * Inserts pages without photos and texts, or spreads in a book, at the nearest possible index. If the project has a
 * theme, they are decorated like the other pages.
 */
export function addPages(project: Project, index: number, count: number, context: ProjectContext): Project {
  const place = placeForPage(project, index, context.product);
  const blank = newProject(context).pages.at(-1)!;
  const added = Array.from({ length: count }, (): Page => ({ ...blank, id: crypto.randomUUID() }));
  const longer = { ...project, pages: project.pages.toSpliced(place, 0, ...added) };
  return decorateNewPages(longer, project, context.product);
}

/** Adds blank pages at the end of a book, up to the next page count that can be ordered. */
export function withOrderableLength(project: Project, context: ProjectContext): Project {
  const { length } = project.pages;
  const count = getPageCount(length, context.product.preview);
  const missing = soldPageCount(count, context.product) - count;
  return missing ? addPages(project, length, missing / 2, context) : project;
}

/** A copy of a page with new ids, also where its texts refer to the photos that made room for them. */
export function pageLike(page: Page): Page {
  const ids = new Map(page.objects.map(({ elementId }) => [elementId, newId()]));
  const anew = <T extends { readonly elementId: string }>(each: T): T => ({
    ...each,
    elementId: ids.get(each.elementId) ?? each.elementId,
  });
  const objects = page.objects.map((object) =>
    object.elementType === 'text' ? anew({ ...object, shiftedImages: object.shiftedImages?.map(anew) }) : anew(object),
  );
  return { ...page, id: newId(), objects };
}

/** Inserts a copy of a page after it. */
export function copyPage(project: Project, pageId: string, { product }: ProjectContext): Project {
  const index = project.pages.findIndex(({ id }) => id === pageId);
  const page = project.pages[index];
  if (!page || page.kind === 'cover') return project;
  const copy = { ...pageLike(page), quantity: undefined };
  return { ...project, pages: project.pages.toSpliced(placeForPage(project, index + 1, product), 0, copy) };
}

export const removePage = (project: Project, pageId: string): Project => ({
  ...project,
  pages: project.pages.filter(({ id }) => id !== pageId),
});

/** Moves a page. Returns the same project if a page at either index can't be moved. */
export function movePage(project: Project, from: number, to: number, product: ProductInfo): Project {
  const page = project.pages[from];
  if (!page || from === to || !canMovePage(project, from, product) || !canMovePage(project, to, product))
    return project;
  return { ...project, pages: project.pages.toSpliced(from, 1).toSpliced(to, 0, page) };
}
