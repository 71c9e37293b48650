import type { OptionsInProject } from '#web/api/options';
import type { ProductInfo, ProjectContext } from './context';
import { diff_months } from './months';
import { fitSpineText } from './pages/spine';
import { coverOf, coverSize, fittingOptions, hasCover, pagesForCount, pageSize, spreadSize } from './product-rules';
import { productKind, traitsOf } from './product-traits';
import { type CalendarRange, orientationOf, type Page, type Project } from './project';

export interface NewProject extends OptionsInProject {
  /** Printed pages of a book, or pages of other products. Default: the product's minimum. Unused for calendars. */
  readonly pageCount?: number;
  /** The orientation of a product that can be turned, such as "PORTRAIT". */
  readonly orientation?: string;
  /** The number of copies to order, which the project doesn't store. */
  readonly copies?: number;
  /** The months of a calendar, which gets a page for each of them. */
  readonly calendar?: CalendarRange;
}

/** A blank cover for a book with `pageCount` printed pages. */
export function newCover(product: ProductInfo, pageCount: number, coverCode?: string): Page {
  const cover = coverOf(product, coverCode);
  const size = cover ? coverSize(cover, pageCount) : spreadSize(product);
  return { id: crypto.randomUUID(), kind: 'cover', ...size, objects: [] };
}

/** A blank project of the product with all its pages. */
export function newProject(context: ProjectContext, choice: NewProject = {}): Project {
  const { product } = context;
  const { preview, minPage } = product;
  const { calendar } = choice;
  const pageCount = choice.pageCount ?? minPage;
  const isBook = productKind(preview) === 'BOOK';
  const first = hasCover(preview) ? 1 : 0;
  const count = isBook
    ? pagesForCount(pageCount, traitsOf(preview).printsInsides)
    : calendar
      ? diff_months(calendar.first, calendar.last) + first
      : pageCount;
  const inner = isBook ? spreadSize(product) : pageSize(product);
  const pages = Array.from({ length: count }, (_, index): Page => {
    if (isBook && !index) return newCover(product, pageCount, choice.cover);
    const kind = index < first ? 'cover' : isBook ? 'spread' : 'page';
    return { id: crypto.randomUUID(), kind, ...inner, objects: [] };
  });
  const project: Project = {
    pages,
    photos: [],
    ...fittingOptions(product, choice),
    orientation: orientationOf(product),
    calendar,
  };
  return isBook ? fitSpineText(project, context) : project;
}
