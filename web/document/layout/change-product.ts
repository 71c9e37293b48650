import { ProductInfo, ProjectContext } from '../context';
import { fitSpineText } from '../pages/spine';
import { coverOf, hasCover, optionOf } from '../product-rules';
import { orientationOf, Project } from '../project';
import { fitToProduct } from './fit-to-product';

/**
 * The project as one of another product: its pages in the new size, with what there is of its cover, paper and envelope.
 * `context` is that of the new product.
 */
export function takeOver(project: Project, former: ProductInfo, context: ProjectContext): Project {
  const { product } = context;
  const fitted = fitToProduct(project, product, former);
  const [page] = fitted.pages;
  const taken: Project = {
    ...fitted,
    cover: hasCover(product.preview) ? coverOf(product, project.cover)?.coverCode : undefined,
    paper: optionOf(product.papers, project.paper)?.code,
    envelope: product.envelopes.find(({ code }) => code === project.envelope)?.code,
    orientation: page ? orientationOf(page) : project.orientation,
  };
  return fitSpineText(taken, context);
}
