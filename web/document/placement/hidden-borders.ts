import { withObjectsOf } from '../changes';
import type { ProductInfo, StoredForm } from '../context';
import { bleedOf } from '../product-rules';
import { type Box, type Page, type Photo, POINT, type Project, type Size } from '../project';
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
