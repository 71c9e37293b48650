import type { PricedChoice } from '#web/api/price';
import type { ProductInfo } from './context';
import { paidPages } from './prints/prints';
import { isSoldByPrint } from './product-traits';
import type { Project } from './project';

/** What the price of a project depends on, also as another product or with another number of paid pages. */
export const pricedChoice = (
  project: Project,
  product: Pick<ProductInfo, 'preview'>,
  pages: number = paidPages(project, product),
): PricedChoice => ({
  pages,
  isByPrint: isSoldByPrint(product.preview),
  coverCode: project.cover,
  paperCode: project.paper,
  envelopesCode: project.envelope,
});
