import { byOption } from '#web/api/options';
import type { PricedChoice } from '#web/api/price';
import type { ProjectContext } from './context';
import { paidPages } from './prints/prints';
import { soldPageCount } from './product-rules';
import { isSoldByPrint } from './product-traits';
import type { Project } from './project';

/** Everything that a project's price depends on, also for another product or another number of pages. */
export const pricedChoice = (
  project: Project,
  { product, copies }: Pick<ProjectContext, 'product' | 'copies'>,
  pages: number = paidPages(project, product),
): PricedChoice => ({
  pages: soldPageCount(pages, product),
  isByPrint: isSoldByPrint(product.preview),
  copies,
  ...byOption('code', (kind) => project[kind]),
});
