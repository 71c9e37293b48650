import { mapPages } from '../changes';
import type { ProductInfo, ProjectContext } from '../context';
import { withOrderableLength } from '../pages/page-changes';
import { onPaper } from '../prints/prints';
import { coverOf, hasCover, optionOf } from '../product-rules';
import { productKind } from '../product-traits';
import { isFilled, orientationOf, type Page, type Photo, type Project } from '../project';
import { type Automatic, holdersOfDesign, layOutSide, layOutSpread } from './add-photos';
import { MOST_CUT, hidesHead, fillsPage, wholeAcross } from './automatic/planning/layout-shapes';
import { withBindingOf } from './bind-anew';
import { changeLayout } from './change-layout';
import { seenSize } from './fill-slots';
import { fitToProduct } from './fit-to-product';
import { contentOf, type Place } from './page-side';
import { sidesOf } from './sides';

/**
 * Converts a project to another product: its pages get the new size and binding and a number that can be ordered, and
 * it keeps the cover, paper and envelope that the new product has, too. `context` belongs to the new product, and
 * `automatic` has its layouts.
 */
export function convertToProduct(
  project: Project,
  former: ProductInfo,
  context: ProjectContext,
  automatic?: Automatic,
): Project {
  const { product } = context;
  const isPrint = productKind(product.preview) === 'PRINT';
  const inSize = isPrint ? mapPages(project, (page) => onPaper(page, product)) : fitToProduct(project, product, former);
  const bound = withBindingOf(inSize, former, product);
  const fitted = automatic ? withPhotosWhole(bound, project, context, automatic) : bound;
  const [page] = fitted.pages;
  const taken: Project = {
    ...fitted,
    cover: hasCover(product.preview) ? coverOf(product, project.cover)?.coverCode : undefined,
    paper: optionOf(product.papers, project.paper)?.code,
    envelope: product.envelopes.find(({ code }) => code === project.envelope)?.code,
    orientation: page ? orientationOf(page) : project.orientation,
  };
  return withOrderableLength(taken, context);
}

/** How much more of a photo may be cut off on a page of another shape, as a share of the photo. */
const MOST_LOST = 0.1;

const lossIn = ({ width, height, imageWidth = width, imageHeight = height }: Photo): number =>
  1 - (width * height) / (imageWidth * imageHeight);

/** Gives a new layout to the sides of a book whose photos would lose too much in the new size. */
function withPhotosWhole(project: Project, before: Project, context: ProjectContext, automatic: Automatic): Project {
  const { product } = context;
  const former = new Map(before.pages.flatMap(({ objects }) => objects.map((object) => [object.elementId, object])));
  const isCut = (photo: Photo) => lossIn(photo) - lossIn(former.get(photo.elementId) as Photo) > MOST_LOST;
  const isAcross = ({ left, width }: Photo, page: Page) =>
    left < page.width / 2 - 1 && left + width > page.width / 2 + 1;
  return mapPages(project, (page) => {
    if (page.kind === 'page') return page;
    const photos = page.objects.filter(isFilled);
    if (photos.some((photo) => isAcross(photo, page)))
      return photos.some((photo) => isCut(photo) && lossIn(photo) > MOST_CUT)
        ? (uncutAcross({ project, product, page, side: 'left' }, context, automatic) ?? page)
        : page;
    const sides = sidesOf(project, page, product).filter((side) => {
      const place = { project, product, page, side };
      return contentOf(place).photos.every(({ angle }) => !angle) && !holdersOfDesign(place).length;
    });
    const cut = sides.filter((side) => contentOf({ product, page, side }).photos.some(isCut));
    const isWhole = cut.length > 0 && sides.length === 2 && page.kind === 'spread' && page !== project.pages.at(-1);
    return (
      (isWhole && layOutSpread({ project, product, page }, automatic)) ||
      cut.reduce((next, side) => layOutSide({ project, product, page: next, side }, automatic), page)
    );
  });
}

/** Shows the only photo of a spread across the fold, as large as possible without cutting anything off. */
function uncutAcross(place: Place, context: ProjectContext, { layouts }: Automatic): Page | undefined {
  const { objects } = place.page;
  const [photo, other] = objects.filter(({ elementType }) => elementType === 'image' || elementType === 'text');
  const whole = layouts.withPhotos('page', 1).find(fillsPage);
  if (!photo || !isFilled(photo) || photo.angle || other || !whole) return undefined;
  const faces = context.photo(photo.currentImageName!)?.analysis?.faces ?? [];
  const layout = wholeAcross(seenSize(photo), whole).find((each) => !hidesHead(each, faces));
  return layout && changeLayout(place, layout)?.page;
}
