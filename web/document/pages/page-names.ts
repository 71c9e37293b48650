import type { ProductInfo } from '../context';
import { pageMonths } from '../months';
import { hasCover } from '../product-rules';
import { productKind, traitsOf } from '../product-traits';
import type { Month, Project } from '../project';

/** The name of a page: its number, its month or its kind. The user interface has the words. */
export type PageName = number | Month | 'back-cover' | 'front-cover' | 'page';

export interface PageNames {
  readonly left?: PageName;
  /** The name of the right half of a spread or cover, or the last of several months on a page. */
  readonly right?: PageName;
  /** The half of a book's first or last spread that is glued to the cover. */
  readonly endSheet?: 'left' | 'right';
}

/** The names of all pages, in their order. Cards, prints and wall pictures have none. */
export function pageNames(project: Project, product: ProductInfo): readonly PageNames[] {
  const { pages } = project;
  const { preview } = product;
  const last = pages.length - 1;
  switch (productKind(preview)) {
    case 'BOOK':
      return pages.map((_, index) => {
        if (index) return spreadNames(index, last, traitsOf(preview).printsInsides);
        return { ...(!traitsOf(product.preview).hasWindow && { left: 'back-cover' }), right: 'front-cover' };
      });
    case 'CALENDAR': {
      if (pages.length === 1) return [{ left: 'page' }];
      const first = hasCover(preview) ? 1 : 0;
      return pageMonths(project).map(([month, ...others], index) =>
        index < first ? { left: 'front-cover' } : { left: month ?? index - first + 1, right: others.at(-1) },
      );
    }
    default:
      return pages.map(() => ({}));
  }
}

function spreadNames(index: number, last: number, printsEndSheets: boolean): PageNames {
  if (printsEndSheets) return { left: 2 * index - 1, right: 2 * index };
  if (index === 1) return { right: 1, endSheet: 'left' };
  const left = 2 * (index - 1);
  return index === last ? { left, endSheet: 'right' } : { left, right: left + 1 };
}
