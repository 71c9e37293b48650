import { withObjectsOf } from '../changes';
import type { ProductInfo, StoredForm } from '../context';
import { bleedOf, isFolded } from '../product-rules';
import { type Box, isFilled, type Page, type Photo, POINT, type Project, type Size } from '../project';
import { photoLookOf, withoutLook } from './looks';

interface Surroundings {
  readonly project: Pick<Project, 'cover'>;
  readonly product: ProductInfo;
  readonly form?: StoredForm;
}

const fills = ({ left, top, width, height }: Box, page: Size): boolean =>
  left <= 0 && top <= 0 && left + width >= page.width && top + height >= page.height;

/**
 * The width by which a border is cut off at the edges of the page if its photo fills the page, in points. It is twice
 * the bleed, because half of a border lies outside its photo, except in the simple form.
 */
function hiddenOn(page: Page, { project, product, form }: Surroundings) {
  const lost = ((form === 'simple' ? 1 : 2) * bleedOf(page, project, product)) / POINT;
  return (photo: Photo): number | undefined =>
    (photoLookOf(photo) === 'border' && fills(photo, page) && lost) || undefined;
}

const mapPhotos = (page: Page, change: (photo: Photo) => Photo): Page =>
  withObjectsOf(
    page,
    page.objects.map((object) => (object.elementType === 'image' ? change(object) : object)),
  );

/** Updates the hidden part of borders, so that the visible part always has the chosen width. */
export function withHiddenBorders(page: Page, surroundings: Surroundings): Page {
  const hiddenOf = hiddenOn(page, surroundings);
  return mapPhotos(page, (photo) => {
    const hiddenBorder = hiddenOf(photo);
    return hiddenBorder === photo.hiddenBorder ? photo : { ...photo, hiddenBorder };
  });
}

/** Separates the hidden part from stored borders. A border without a visible part is removed. */
export function readHiddenBorders(page: Page, surroundings: Surroundings): Page {
  const hiddenOf = hiddenOn(page, surroundings);
  return mapPhotos(page, (photo) => {
    const hiddenBorder = hiddenOf(photo);
    if (!hiddenBorder) return photo;
    const borderWidth = Number((photo.borderWidth! - hiddenBorder).toFixed(2));
    return borderWidth > 0 ? { ...photo, borderWidth, hiddenBorder } : withoutLook(photo);
  });
}

/** A photo whose edge is closer to that of the page reaches it, in centimetres. */
const NEAR = 0.05;

/**
 * The page as it is printed. If a photo reaches only some edges of the page, its border can't be widened, because it is
 * equally wide on all sides. These edges are therefore moved to the trim edge, so that the border isn't cut off. The
 * simple form needs this, because its editor shows no trim edges. In the others, customers see what is cut off.
 */
export function withPrintedBorders(page: Page, { project, product, form }: Surroundings): Page {
  if (form !== 'simple' || isFolded(page, project, product)) return page;
  const bleed = bleedOf(page, project, product);
  return mapPhotos(page, (photo) => {
    if (photoLookOf(photo) !== 'border' || !isFilled(photo) || photo.angle || fills(photo, page)) return photo;
    const { left, top, width, height } = photo;
    const gaps = { L: left, T: top, R: page.width - left - width, B: page.height - top - height };
    const trimmedEdges = Object.entries(gaps)
      .map(([edge, gap]) => (Math.abs(gap) < NEAR ? edge : ''))
      .join('');
    return trimmedEdges ? { ...withEdgesMoved(photo, trimmedEdges, bleed), trimmedEdges } : photo;
  });
}

/** Moves the edges of photos back that were moved for printing. */
export function readPrintedBorders(page: Page, { project, product }: Surroundings): Page {
  const bleed = bleedOf(page, project, product);
  return mapPhotos(page, (photo) =>
    photo.trimmedEdges ? { ...withEdgesMoved(photo, photo.trimmedEdges, -bleed), trimmedEdges: undefined } : photo,
  );
}

/** Moves edges of a photo towards its centre. The picture stays where it is on the page. */
function withEdgesMoved(photo: Photo, edges: string, by: number): Photo {
  const moved = (edge: string): number => (edges.includes(edge) ? by : 0);
  const [left, top, right, bottom] = [moved('L'), moved('T'), moved('R'), moved('B')];
  return {
    ...photo,
    left: photo.left + left,
    top: photo.top + top,
    width: photo.width - left - right,
    height: photo.height - top - bottom,
    cropX: (photo.cropX ?? 0) + (photo.flipX ? right : left),
    cropY: (photo.cropY ?? 0) + (photo.flipY ? bottom : top),
  };
}
