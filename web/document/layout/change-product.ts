import type { ProductInfo, ProjectContext } from '../context';
import { wayOffEndSheet } from '../pages/end-sheets';
import { addPages } from '../pages/page-changes';
import { mapObjects } from '../changes';
import { boundsOf } from '../placement/bounds';
import { coverOf, hasCover, optionOf } from '../product-rules';
import { orientationOf, type Page, type PageObject, type Project } from '../project';
import { isPrinted } from '../texts/is-printed';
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
  return withFreeEndSheets(taken, context);
}

/**
 * Pages that were printed may now be glued to the cover. A blank spread at each end keeps what the customer has put on
 * them, and empty holders go.
 */
function withFreeEndSheets(project: Project, context: ProjectContext): Project {
  const { product } = context;
  const isGlued = (object: PageObject, page: Page): boolean =>
    (object.elementType === 'image' || object.elementType === 'text') &&
    Math.abs(wayOffEndSheet(boundsOf(object), page, project, product)) > object.width / 2;
  const isOwn = (object: PageObject): boolean =>
    object.elementType === 'text' ? isPrinted(object) : 'currentImageName' in object;
  if (project.pages.some((page) => page.objects.some((object) => isGlued(object, page) && isOwn(object))))
    return addPages(addPages(project, 1, 1, context), project.pages.length + 1, 1, context);
  return mapObjects(project, (object, page) => (isGlued(object, page) ? undefined : object));
}
