import { isAdventCalendar } from './advent';
import type { ProductInfo } from './context';
import { setSize } from './product-rules';
import { productKind } from './product-traits';
import type { Page, Project } from './project';

/**
 * The purpose of a card's page: the main picture, more photos, photos beside a text, or text alone. The text may be
 * written by hand, and the last page of a folded card is blank.
 */
export type CardPart = 'front' | 'photos' | 'beside' | 'words' | 'blank';

/** The number of pages that are shown together: those of one card, or all pages of another product. */
export const pagesAtOnce = ({ pages }: Pick<Project, 'pages'>, product: ProductInfo): number =>
  productKind(product.preview) === 'INPAGE' ? setSize(product) : pages.length;

/**
 * The pages that are shown together with one of them, and the place of that page among them. Several cards of a project
 * are shown one by one, other products as a whole.
 */
export function pagesTogether(
  project: Pick<Project, 'pages'>,
  product: ProductInfo,
  page: number,
): { readonly pages: readonly Page[]; readonly page: number } {
  const size = pagesAtOnce(project, product);
  const start = page - (page % size);
  return { pages: project.pages.slice(start, start + size), page: page - start };
}

/** By the number of pages of a card: flat cards have two, folded cards four. */
const parts: Readonly<Record<number, readonly CardPart[]>> = {
  2: ['front', 'beside'],
  4: ['front', 'photos', 'words', 'blank'],
};

/** The purpose of the page at `index`, where several cards may follow one another. `undefined` for other products. */
export function partOfCard(product: ProductInfo, index: number): CardPart | undefined {
  if (productKind(product.preview) !== 'INPAGE' || isAdventCalendar(product)) return undefined;
  const size = setSize(product);
  return parts[size]?.[index % size];
}
