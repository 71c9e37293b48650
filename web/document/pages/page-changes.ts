import { printCount } from '../changes';
import type { ProductInfo, ProjectContext } from '../context';
import { dressedAlike } from '../designs/dress-alike';
import { newId } from '../new-id';
import { newProject } from '../new-project';
import { mostPrints } from '../prints/prints';
import { getPageCount, hasCover, movablePages, pageRangeState } from '../product-rules';
import { productKind, isSoldByPrint } from '../product-traits';
import type { Page, Project } from '../project';

/** Adding, copying, moving and removing whole pages. A book's pages come and go as spreads. */

/** Whether the customer adds and removes pages. Calendars have one for each month, cards come in fixed numbers. */
export const hasFreeLength = (product: ProductInfo): boolean =>
  productKind(product.preview) === 'BOOK' || isSoldByPrint(product.preview);

/** Whether the product can be ordered with more pages. A photo print is nothing before its photo comes. */
export function canAddPages({ pages }: Project, product: ProductInfo): boolean {
  const type = productKind(product.preview);
  if (type === 'RETRO') return printCount({ pages }) < mostPrints(product);
  if (type !== 'BOOK') return false;
  const count = getPageCount(pages.length, product.preview);
  return count < (product.pageRange.at(-1) ?? (product.maxPage || Infinity));
}

/** The cover, a book's end sheets and what the smallest number of pages needs have to stay. */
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

/** Where the nearest new page can go: anywhere behind the cover. A book's new first or last spread is the one glued to it. */
const placeForPage = ({ pages }: Project, index: number, { preview }: ProductInfo): number =>
  Math.min(Math.max(index, hasCover(preview) ? 1 : 0), pages.length);

/**
 * Puts pages without photos and words, or such spreads of a book, at that place or the nearest one that can be. In a theme
 * they are dressed like the others.
 */
export function addPages(project: Project, index: number, count: number, context: ProjectContext): Project {
  const place = placeForPage(project, index, context.product);
  const blank = newProject(context).pages.at(-1)!;
  const added = Array.from({ length: count }, (): Page => ({ ...blank, id: crypto.randomUUID() }));
  const longer = { ...project, pages: project.pages.toSpliced(place, 0, ...added) };
  return dressedAlike(longer, project, context.product);
}

/** The book with blank pages at its end, up to the next number that can be ordered. */
export function withOrderableLength(project: Project, context: ProjectContext): Project {
  const { preview, pageRange } = context.product;
  if (productKind(preview) !== 'BOOK') return project;
  const { toAdd } = pageRangeState(getPageCount(project.pages.length, preview), pageRange);
  return toAdd > 0 ? addPages(project, project.pages.length, toAdd / 2, context) : project;
}

/** A page like another. Its texts know which of its own photos gave them room. */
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

/** Puts a copy of a page behind it. */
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

/** The project with a page moved; the same one where either place is that of a page that has to stay. */
export function movePage(project: Project, from: number, to: number, product: ProductInfo): Project {
  const page = project.pages[from];
  if (!page || from === to || !canMovePage(project, from, product) || !canMovePage(project, to, product))
    return project;
  return { ...project, pages: project.pages.toSpliced(from, 1).toSpliced(to, 0, page) };
}
